import { createHash } from "node:crypto";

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

/** Names a picture; the command or record that holds it knows the folder. */
export interface Graphic<Name extends string = string> {
  readonly name: Name;
}

export const graphic = <Name extends string>(name: Name): Graphic<Name> => ({ name });

/** A text that a translation may replace: it is looked up by its id. */
export interface LocalizableText {
  readonly lcId: string;
  readonly defaultText: string;
}

/** The same words get the same id wherever they stand, so they are translated once. */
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

/** How something comes into sight or leaves it. */
export interface AppearAnimation {
  readonly type: number;
  readonly movement: number;
  readonly mask: { readonly graphic: Graphic | null; readonly vague: number };
}

const mask = { graphic: null, vague: 30 };
export const fade: AppearAnimation = { type: 1, movement: 0, mask };
/** Slides in from below the screen, or out to there. */
export const slideFromBelow: AppearAnimation = { type: 0, movement: 3, mask };
