import { createHash } from "node:crypto";
import { AnimationTypes } from "../../src/engine/platform/enumerations";

export interface Colour {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
  readonly alpha: number;
}

export const colour = (red: number, green: number, blue: number, alpha = 255): Colour => ({
  red,
  green,
  blue,
  alpha,
});

export const white = colour(255, 255, 255);
export const black = colour(0, 0, 0);

/** Name of a picture file. The file's folder depends on the command or record that contains the name. */
export interface Graphic<Name extends string = string> {
  readonly name: Name;
}

export const graphic = <Name extends string>(name: Name): Graphic<Name> => ({ name });

/** A text that translations can replace. Translations refer to the text by `lcId`. */
export interface LocalizableText {
  readonly lcId: string;
  readonly defaultText: string;
}

/** Creates a translatable text. The default id is a hash of the text, so that equal texts share one translation. */
export function localizable(
  defaultText: string,
  lcId = createHash("sha256").update(defaultText).digest("hex").slice(0, 16).toUpperCase(),
): LocalizableText {
  return { lcId, defaultText };
}

export interface Easing {
  readonly type: number;
  readonly inOut: number;
}

export const linear: Easing = { type: 0, inOut: 1 };
export const quadraticOut: Easing = { type: 1, inOut: 0 };
export const quadraticInOut: Easing = { type: 1, inOut: 2 };
export const quarticOut: Easing = { type: 3, inOut: 0 };
export const quarticInOut: Easing = { type: 3, inOut: 2 };

/** Animation with which an object appears or disappears. */
export interface AppearAnimation {
  readonly type: number;
  readonly movement: number;
  readonly mask: { readonly graphic: Graphic | null; readonly vague: number };
}

const mask = { graphic: null, vague: 30 };
export const fade: AppearAnimation = { type: AnimationTypes.BLENDING, movement: 0, mask };
/** Slides an object in from below the screen, or back down. */
export const slideFromBelow: AppearAnimation = { type: AnimationTypes.MOVEMENT, movement: 3, mask };
