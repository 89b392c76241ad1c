/*
 * Turns one set of eye settings into the SVG of both eyes. Closed eyes are two strokes at fixed
 * points that use only `lashes`; open ones are a clipped eyeball with the lid lines on top. The
 * eyeball and the lid lines compute their points separately from the same position, so a change of
 * shape must be made in both. Y grows downward.
 */
import { mix } from "../lib/colour";
import { type CurvePoint, curvePath, round } from "../lib/curves";
import { area, ink, uniqueId } from "../lib/svg";
import type { Eyes } from "./Person";

const lashColour = "#2B1B22";

/**
 * Position and size of an eye. `outward` is -1 if the outer corner of the eye is on the left, and 1 if it is on the
 * right.
 */
interface EyePosition {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly outward: -1 | 1;
}

/** Draws both eyes. They look at the player, although the head is turned slightly to the right. */
export function drawEyes(eyes: Eyes, lidColour: string): string {
  if (eyes.closed) return drawClosedEyes(eyes);
  const height = eyes.height ?? 25;
  const scale = eyes.width ?? 1;
  return (
    drawEye({ x: -20, y: 127, width: 38 * scale, height, outward: -1 }, eyes, lidColour) +
    drawEye({ x: 48, y: 125, width: 28 * scale, height: height - 1, outward: 1 }, eyes, lidColour)
  );
}

function drawClosedEyes({ lashes = 4.2 }: Eyes): string {
  const swell = { start: 0.2, end: 0.3, peak: 0.45 };
  return (
    ink("-41,136 -32,126 -19,122 -7,126 0,134", lashes, lashColour, swell) +
    ink("34,133 40,124 49,120.5 57,124 62,131", lashes * 0.95, lashColour, swell)
  );
}

function drawEye(place: EyePosition, eyes: Eyes, lidColour: string): string {
  const { x, y, width, height, outward } = place;
  const { lid = 0.42, tilt = -1 } = eyes;
  // Mirrors by `outward`, so that -0.5 is the inner corner and 0.5 the outer corner of either eye.
  // At a scale of 1 the outer corners are at -20 - 19 = -39 and 48 + 14 = 62.
  const across = (share: number) => x + outward * width * share;
  // A larger `lid` opens the eye, and a larger `tilt` raises the outer corner. With the defaults,
  // the eye at y 127 has that corner at 127 - 1 + 1 = 127.
  const white: CurvePoint[] = [
    { x: across(-0.5), y: y + height * 0.2, corner: true },
    { x: across(-0.24), y: y - height * (lid - 0.06) },
    { x: across(0.18), y: y - height * lid - tilt * 0.4 },
    { x: across(0.5), y: y - height * 0.04 - tilt, corner: true },
    { x: across(0.34), y: y + height * 0.34 - tilt * 0.4 },
    { x: across(0.02), y: y + height * 0.47 },
    { x: across(-0.3), y: y + height * 0.4 },
  ];
  return drawEyeball(place, white, eyes.iris, lid) + drawLids(place, eyes, lidColour);
}

function drawEyeball(
  { x, y, width, height }: EyePosition,
  white: CurvePoint[],
  iris: string,
  lid: number,
): string {
  // Ids count for the whole SVG document, so each eyeball needs its own; with a shared id, one eye
  // could be clipped by the other's outline.
  const clip = uniqueId();
  const colours = uniqueId();
  // Shift the irises to the left of the eye's centre, so that the eyes look at the player.
  const ix = x - 1.5;
  const rx = width * (width < 32 ? 0.33 : 0.3);
  // Higher than the default opening, so both lids cut the iris: at a height of 25 it reaches 13.75
  // up and down.
  const ry = height * 0.55;
  const oval = (cx: number, cy: number, a: number, b: number, fill: string) =>
    `<ellipse cx="${round(cx)}" cy="${round(cy)}" rx="${round(a)}" ry="${round(b)}" fill="${fill}"/>`;
  // The lower edge moves with the lid, at y + height * (0.2 - lid), and bends upward in the
  // middle. The shape is twice as wide as the eye and needs the clip to trim it.
  const lidShadow = `M${x - width} ${y - height}h${2 * width}v${height * (1.2 - lid)}q${-width} ${-height * 0.22} ${-2 * width} 0z`;
  return `
    <clipPath id="${clip}"><path d="${curvePath(white)}"/></clipPath>
    <linearGradient id="${colours}" x1="0" y1="0" x2="0" y2="1">
      <stop offset=".05" stop-color="${mix(iris, "#1A1020", 0.7)}"/>
      <stop offset=".55" stop-color="${iris}"/>
      <stop offset="1" stop-color="${mix(iris, "#FFDCA8", 0.55)}"/>
    </linearGradient>
    ${area(white, "#FFF8F1")}
    <g clip-path="url(#${clip})">
      ${oval(ix, y + 0.5, rx, ry, mix(iris, "#1A1020", 0.75))}
      ${oval(ix, y + 0.9, rx - 1.2, ry - 1.2, `url(#${colours})`)}
      ${oval(ix, y, rx * 0.42, ry * 0.42, "#1B1220")}
      <path d="${lidShadow}" fill="#4D3656" opacity=".36"/>
    </g>
    ${oval(ix - rx * 0.42, y + 0.5 - ry * 0.36, rx * 0.34, ry * 0.25, "#FFFFFF")}
    <circle cx="${round(ix + rx * 0.42)}" cy="${round(y + 0.5 + ry * 0.42)}" r="${round(rx * 0.16)}" fill="#FFFFFF" opacity=".85"/>`;
}

function drawLids({ x, y, width, height, outward }: EyePosition, eyes: Eyes, lidColour: string): string {
  // The defaults of `lid` and `tilt` must equal those in `drawEye`, or the lashes no longer follow
  // the edge of the white.
  const { lid = 0.42, tilt = -1, lashes = 4.2, flick = 0 } = eyes;
  const across = (share: number, more = 0) => x + outward * (width * share + more);
  const corner = y - height * 0.04 - tilt;
  // The stroke ends past the outer corner. A `flick` of 2 moves its last point from 3 to 5.2 units
  // outward, and from 1 below the corner to 1.2 above it.
  const upper = [
    { x: across(-0.5, -1), y: y + height * 0.18 },
    { x: across(-0.26), y: y - height * (lid - 0.05) },
    { x: across(0.18), y: y - height * (lid + 0.03) - tilt * 0.4 },
    { x: across(0.5, 1), y: corner - 1 },
    { x: across(0.5, 3 + flick * 1.1), y: corner + 1 - flick * 1.1 },
  ];
  const lower = [
    { x: across(-0.12), y: y + height * 0.49 },
    { x: across(0.16), y: y + height * 0.47 },
    { x: across(0.42), y: y + height * 0.22 - tilt * 0.4 },
  ];
  const crease = [
    { x: across(-0.5, 5), y: y - height * (lid - 0.02) },
    { x: across(0, 1), y: y - height * (lid + 0.32) - tilt * 0.3 },
    { x: across(0.5, -1), y: y - height * lid - tilt + 1 },
  ];
  return (
    ink(upper, lashes, lashColour, { start: 0.2, end: flick ? 0.05 : 0.4, peak: 0.6 }) +
    ink(lower, 1.4, lidColour) +
    ink(crease, 1.2, lidColour, {}, 'opacity=".8"')
  );
}
