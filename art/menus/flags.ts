/*
 * Turns three flags, each written as plain SVG for a field of 48 by 32, into icon jobs that clip
 * the cloth to a round-cornered frame and draw the frame's edge over it.
 */
import type { PictureJob } from "../PictureJob";
import { smallPictureJob } from "./smallPictureJob";

const size = { width: 48, height: 32 };

/**
 * The stripes start at 0, 10.6 and 21.3 but are 11 high, so each overlaps the one before and no
 * gap shows between them.
 */
const germany = `<rect width="48" height="11" fill="#2B2530"/><rect y="10.6" width="48" height="11" fill="#D0342C"/>
  <rect y="21.3" width="48" height="11" fill="#F2C14E"/>`;

const japan = '<rect width="48" height="32" fill="#FFFDF6"/><circle cx="24" cy="16" r="9.6" fill="#C8323C"/>';

/**
 * Order matters: the upright cross covers the diagonals. Its white is 10.6 wide and its red 6.4,
 * which leaves a white border of 2.1 on each side.
 */
const unitedKingdom = `<rect width="48" height="32" fill="#2C3F7C"/>
  <path d="M0 0L48 32M48 0L0 32" stroke="#FFFDF6" stroke-width="6.4"/>
  <path d="M0 0L24 16M48 32L24 16M48 0L24 16M0 32L24 16" stroke="#C8323C" stroke-width="2.2"/>
  <path d="M24 0V32M0 16H48" stroke="#FFFDF6" stroke-width="10.6"/>
  <path d="M24 0V32M0 16H48" stroke="#C8323C" stroke-width="6.4"/>`;

/** Creates the job for a flag icon with round corners. */
const flagJob = (name: string, cloth: string): PictureJob =>
  smallPictureJob(
    "art/menus/flags.ts",
    `Icons/${name}`,
    size,
    () => `<clipPath id="cloth"><rect x="1" y="1" width="46" height="30" rx="5"/></clipPath>
      <g clip-path="url(#cloth)">${cloth}</g>
      <rect x="1" y="1" width="46" height="30" rx="5" fill="none" stroke="#7A4B35" stroke-width="1.4"/>`,
  );

export const flagJobs: readonly PictureJob[] = [
  flagJob("Germany", germany),
  flagJob("Japan", japan),
  flagJob("United-Kingdom", unitedKingdom),
];
