import type { Points } from "../../lib/curves";
import { area, ink } from "../../lib/svg";
import { clothInks, drawInked, hairInks, type Ink, skins } from "./inks";
import type { Pupil } from "./Pupil";

export const lashColour = "#3A2830";
export const lipColour = "#8A4A40";

/** A head in two layers: what hangs behind the neck and shoulders, and the rest. */
export interface Head {
  readonly fall: string;
  readonly front: string;
}

/** The colours of somebody's skin and hair. */
export const skinAndHairInks = ({ skin = "tan", hairInk = "ink" }: Pupil) => ({
  skin: skins[skin],
  hair: hairInks[hairInk],
});

/** Hair in two tones and a soft light on the crown. */
export function drawHair(points: Points, hair: Ink, light: string): string {
  const shadow = area(points, hair.shade, 'transform="translate(0 74)" opacity=".8"');
  return drawInked(points, hair, shadow + area(light, "#C9B4C4", 'opacity=".22"'));
}

/** The shadow of the fringe on the skin. */
export const drawFringeShadow = (fringe: Points, skin: Ink): string =>
  area(fringe, skin.shade, 'transform="translate(2 10)"');

/** A white veil down to the shoulders with its folds. */
export function drawVeil(points: Points, folds: readonly Points[]): string {
  const { shirt } = clothInks;
  const shadows = folds.map((fold) => ink(fold, 10, shirt.shade, { start: 0.6, end: 0, peak: 0.2 }));
  return drawInked(points, shirt, shadows.join(""));
}
