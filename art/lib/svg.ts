import { Resvg } from "@resvg/resvg-js";
import { curvePath, type InkShape, inkStrokePath, type Points } from "./curves";

let lastId = 0;

/** Returns a new id for a gradient, clip path or mask. */
export function uniqueId(): string {
  lastId += 1;
  return `i${lastId.toString(36)}`;
}

/** Draws a filled shape without a contour. `more` contains additional SVG attributes. */
export function area(points: Points, fill: string, more = ""): string {
  return `<path d="${curvePath(points)}" fill="${fill}" ${more}/>`;
}

/** Draws a brush stroke. `more` contains additional SVG attributes. */
export function ink(points: Points, width: number, colour: string, swell?: InkShape, more = ""): string {
  return `<path d="${inkStrokePath(points, width, swell)}" fill="${colour}" ${more}/>`;
}

export interface ShapeLook {
  readonly fill: string;
  /** Colour of the contour. If omitted, the shape has no contour. */
  readonly line?: string;
  readonly lineWidth?: number;
  /** SVG of shadows and folds, which are clipped at the shape's edge. */
  readonly inside?: string;
}

/** Draws a filled shape with its inner details and its contour. */
export function shape(points: Points, { fill, line, lineWidth = 1.8, inside }: ShapeLook): string {
  const path = curvePath(points);
  let drawing = `<path d="${path}" fill="${fill}"/>`;
  if (inside) {
    const clip = uniqueId();
    drawing += `<clipPath id="${clip}"><path d="${path}"/></clipPath><g clip-path="url(#${clip})">${inside}</g>`;
  }
  if (line) {
    drawing += `<path d="${path}" fill="none" stroke="${line}" stroke-width="${lineWidth}" stroke-linejoin="round"/>`;
  }
  return drawing;
}

export interface UnionLook extends ShapeLook {
  /** Shadow along one edge of the shape. The lit part is drawn over the shadow, moved by `x` and `y`. */
  readonly shade?: { readonly colour: string; readonly x: number; readonly y: number };
}

/** Draws several overlapping shapes as one, with a single contour around all of them. */
export function union(pieces: readonly Points[], look: UnionLook): string {
  const { fill, line, lineWidth = 1.8, inside = "", shade } = look;
  const clip = uniqueId();
  const paths = pieces.map((points) => `<path d="${curvePath(points)}"/>`).join("");
  const contour = `stroke="${line}" stroke-width="${lineWidth * 2}" stroke-linejoin="round"`;
  const lit = shade ? `<g fill="${fill}" transform="translate(${shade.x} ${shade.y})">${paths}</g>` : "";
  return `
    ${line ? `<g fill="${line}" ${contour}>${paths}</g>` : ""}<g fill="${shade?.colour ?? fill}">${paths}</g>
    <clipPath id="${clip}">${paths}</clipPath><g clip-path="url(#${clip})">${lit}${inside}</g>`;
}

export interface ColourStop {
  readonly at: number;
  readonly colour: string;
  readonly opacity?: number;
}

/** A gradient. `paint` is a value for a `fill` attribute; `definition` must be part of the same drawing. */
interface Gradient {
  readonly paint: string;
  readonly definition: string;
}

const stopList = (stops: readonly ColourStop[]): string =>
  stops
    .map(
      ({ at, colour, opacity = 1 }) =>
        `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`,
    )
    .join("");

/** Creates a gradient between two points of the drawing. */
export function linearGradient(
  stops: readonly ColourStop[],
  x1: number,
  y1: number,
  x2: number,
  y2: number,
): Gradient {
  const id = uniqueId();
  const ends = `x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"`;
  return {
    paint: `url(#${id})`,
    definition: `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" ${ends}>${stopList(stops)}</linearGradient>`,
  };
}

/** Creates a gradient from a point of the drawing outward to the radius `r`. */
export function radialGradient(stops: readonly ColourStop[], cx: number, cy: number, r: number): Gradient {
  const id = uniqueId();
  const place = `cx="${cx}" cy="${cy}" r="${r}"`;
  return {
    paint: `url(#${id})`,
    definition: `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" ${place}>${stopList(stops)}</radialGradient>`,
  };
}

/** Creates a blur filter. `use` is an SVG attribute; `definition` must be part of the same drawing. */
export function blur(radius: number): { readonly use: string; readonly definition: string } {
  const id = uniqueId();
  return {
    use: `filter="url(#${id})"`,
    definition: `<filter id="${id}" x="-.5" y="-.5" width="2" height="2"><feGaussianBlur stdDeviation="${radius}"/></filter>`,
  };
}

/** Wraps a drawing in an SVG document. */
export function svgDocument(width: number, height: number, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}">${content}</svg>`;
}

/**
 * Renders an SVG document to pixels. Draw text with `text`, not with `<text>` elements, because no fonts are loaded.
 */
export const render = (svg: string, scale = 1) =>
  new Resvg(svg, { fitTo: { mode: "zoom", value: scale }, font: { loadSystemFonts: false } }).render();

export const renderPng = (svg: string): Uint8Array => render(svg).asPng();
