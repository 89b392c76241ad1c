import type { Rect } from "../../game/geometry";
import { type LetteringOptions, textPath } from "../lib/lettering";
import { blur, linearGradient, uniqueId } from "../lib/svg";

/** Common colours of the menus and dialogs. */
export const paper = {
  light: "#FFF9EC",
  low: "#F7E8CF",
  white: "#FFFDF6",
  edge: "#C99A6B",
  text: "#7A4B35",
  heading: "#5B3347",
  coral: "#E2603F",
  sun: "#F2A541",
  shadow: "#3A2030",
  groove: "#EBD9BC",
} as const;

/** State of a painted button. "touched" means under the mouse or a finger, "on" means selected. */
export type ButtonState = "idle" | "touched" | "on";

export const buttonColours: Record<ButtonState, { fill: string; edge: string; text: string }> = {
  idle: { fill: paper.white, edge: paper.edge, text: paper.text },
  touched: { fill: paper.sun, edge: "#C9741F", text: "#4A2410" },
  on: { fill: "#2E8F8A", edge: "#1D6A68", text: "#FFFFFF" },
};

/**
 * Creates a kawung, a batik pattern with four petals in each square. `paint` is a value for a `fill` attribute;
 * `definition` must be part of the same drawing.
 */
export function kawung(size: number, colour: string, opacity: number): { paint: string; definition: string } {
  const id = uniqueId();
  const middle = size / 2;
  const petal = (turn: number) =>
    `<ellipse cx="${middle}" cy="${middle - size * 0.29}" rx="${size * 0.13}" ry="${size * 0.24}" transform="rotate(${turn} ${middle} ${middle})"/>`;
  const petals = [45, 135, 225, 315].map(petal).join("");
  return {
    paint: `url(#${id})`,
    definition: `<pattern id="${id}" width="${size}" height="${size}" patternUnits="userSpaceOnUse"><g fill="${colour}" opacity="${opacity}">${petals}</g></pattern>`,
  };
}

export const rectangle = ({ x, y, width, height }: Rect, radius: number, look: string): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${look}/>`;

/** Returns the rectangle reduced by `margin` on every side. */
export const inset = ({ x, y, width, height }: Rect, margin: number): Rect => ({
  x: x + margin,
  y: y + margin,
  width: width - 2 * margin,
  height: height - 2 * margin,
});

/** Draws the empty track of a slider. */
export const drawSliderTrack = (place: Rect): string =>
  rectangle(place, 7, `fill="${paper.groove}" stroke="${paper.edge}" stroke-width="1.4"`);

interface SheetLook {
  readonly radius?: number;
  /** Colours at the top and at the bottom of the sheet. */
  readonly colours?: readonly [string, string];
  readonly edge?: string;
  readonly edgeWidth?: number;
  readonly opacity?: number;
  readonly pattern?: { readonly size: number; readonly opacity: number; readonly colour?: string };
  /**
   * SVG mask of the pattern, which is visible where the mask is white. Without a mask, the pattern covers the whole
   * sheet.
   */
  readonly patternMask?: string;
  readonly shadow?: number;
}

/** Draws a sheet of cream paper with a shadow, an optional pattern and a double edge. */
export function drawSheet(place: Rect, look: SheetLook = {}): string {
  const {
    radius = 28,
    colours = [paper.light, paper.low],
    edge = paper.edge,
    edgeWidth = 2.4,
    opacity = 1,
  } = look;
  const run = linearGradient(
    [
      { at: 0, colour: colours[0] },
      { at: 1, colour: colours[1] },
    ],
    0,
    place.y,
    0,
    place.y + place.height,
  );
  const soft = blur(look.shadow ?? 7);
  const shadowPlace = { ...inset(place, 3), y: place.y + 7 };
  return `${run.definition}${soft.definition}
    ${rectangle(shadowPlace, radius, `fill="${paper.shadow}" opacity=".38" ${soft.use}`)}
    <g opacity="${opacity}">${rectangle(place, radius, `fill="${run.paint}"`)}${drawPattern(place, radius, look)}</g>
    ${rectangle(place, radius, `fill="none" stroke="${edge}" stroke-width="${edgeWidth}"`)}
    ${rectangle(inset(place, 5.5), radius - 5, 'fill="none" stroke="#FFFFFF" stroke-width="1.4" opacity=".8"')}`;
}

function drawPattern(place: Rect, radius: number, { pattern, patternMask }: SheetLook): string {
  if (!pattern) return "";
  const petals = kawung(pattern.size, pattern.colour ?? paper.edge, pattern.opacity);
  const clip = uniqueId();
  const mask = uniqueId();
  const masked = patternMask ? `mask="url(#${mask})"` : "";
  return `${petals.definition}<clipPath id="${clip}">${rectangle(place, radius, "")}</clipPath>
    ${patternMask ? `<mask id="${mask}">${patternMask}</mask>` : ""}
    <g clip-path="url(#${clip})" ${masked}>${rectangle(place, 0, `fill="${petals.paint}"`)}</g>`;
}

export function drawPillButton(place: Rect, state: ButtonState, edgeWidth = 1.8): string {
  const { fill, edge } = buttonColours[state];
  return rectangle(place, place.height / 2, `fill="${fill}" stroke="${edge}" stroke-width="${edgeWidth}"`);
}

/** Draws a text with a light outline, so that it is readable on any picture. */
export function drawHeading(
  words: string,
  x: number,
  y: number,
  size: number,
  { colour = paper.heading as string, ...options }: LetteringOptions & { readonly colour?: string } = {},
): string {
  const seam = `stroke="#FFF6E4" stroke-width="${Math.max(4, size / 12)}" stroke-linejoin="round" paint-order="stroke"`;
  return `<path d="${textPath(words, x, y, size, { face: "title", ...options })}" fill="${colour}" ${seam}/>`;
}
