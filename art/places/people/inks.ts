import type { Points } from "../../lib/curves";
import { shape } from "../../lib/svg";

/** A colour with the colours of its shadow and its contour. All are paler than those of the characters on the stage. */
export interface Ink {
  readonly base: string;
  readonly shade: string;
  readonly line: string;
}

/** Width of the contours of background people, in units of the drawing. */
export const LINE = 2.6;

export const skins = {
  light: { base: "#F6D2B4", shade: "#E4B092", line: "#8E5846" },
  tan: { base: "#EFC09B", shade: "#D79E7C", line: "#7C4A38" },
  deep: { base: "#DDAC86", shade: "#C38C6A", line: "#6E4030" },
} satisfies Record<string, Ink>;

export const hairInks = {
  ink: { base: "#4E4656", shade: "#3B3443", line: "#2C2534" },
  black: { base: "#414252", shade: "#313240", line: "#23242F" },
  brown: { base: "#664A3F", shade: "#4D3630", line: "#382523" },
  auburn: { base: "#7E5040", shade: "#613B32", line: "#432722" },
} satisfies Record<string, Ink>;

export const clothInks = {
  shirt: { base: "#FBF8F3", shade: "#D3D2E2", line: "#7F7D98" },
  grey: { base: "#8D92A6", shade: "#70758C", line: "#4A4E64" },
  navy: { base: "#4A5A84", shade: "#374669", line: "#242F4E" },
  teal: { base: "#3F9F9A", shade: "#2C7F7E", line: "#1D565C" },
  red: { base: "#C96450", shade: "#A64B3C", line: "#6A2C26" },
  plum: { base: "#A5798E", shade: "#825A70", line: "#563A4E" },
} satisfies Record<string, Ink>;

/** Draws a shape with its contour. `inside` is the SVG of details, which are clipped at the edge of the shape. */
export const drawInked = (points: Points, { base, line }: Ink, inside = ""): string =>
  shape(points, { fill: base, line, lineWidth: LINE, inside });
