import type { Points } from "../../lib/curves";
import { area, ink } from "../../lib/svg";
import { clothInks, drawInked, hairInks, type Ink, skins } from "./inks";
import type { Pupil } from "./Pupil";

export const lashColour = "#3A2830";
export const lipColour = "#8A4A40";

/** SVG of a head in two layers: `fall`, the hair behind the neck and the shoulders, and `front`, everything else. */
export interface Head {
  readonly fall: string;
  readonly front: string;
}

/** Returns the colours of a person's skin and hair. */
export const skinAndHairInks = ({ skin = "tan", hairInk = "ink" }: Pupil) => ({
  skin: skins[skin],
  hair: hairInks[hairInk],
});

/** Draws hair in two tones with a soft highlight. */
export function drawHair(points: Points, hair: Ink, light: string): string {
  const shadow = area(points, hair.shade, 'transform="translate(0 74)" opacity=".8"');
  return drawInked(points, hair, shadow + area(light, "#C9B4C4", 'opacity=".22"'));
}

/** Draws the shadow of the fringe on the skin. */
export const drawFringeShadow = (fringe: Points, skin: Ink): string =>
  area(fringe, skin.shade, 'transform="translate(2 10)"');

/** Draws a white veil down to the shoulders. */
export function drawVeil(points: Points, folds: readonly Points[]): string {
  const { shirt } = clothInks;
  const shadows = folds.map((fold) => ink(fold, 10, shirt.shade, { start: 0.6, end: 0, peak: 0.2 }));
  return drawInked(points, shirt, shadows.join(""));
}
