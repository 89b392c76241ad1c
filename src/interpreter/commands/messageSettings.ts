/*
 * Changes how message texts look and behave. "gs.MessageSettings" works on the interpreter's
 * current message control and touches a setting only if the command gives it and has not locked
 * it. Switches and distances go to the control's settings, two of the distances also to its text
 * renderer, and font values to a new font. "gs.MessageFading" does not depend on a control: it
 * stores its values in the game's temporary settings.
 */
import type { AppearAnimation } from "../../animation/AppearAnimation";
import { Font } from "../../engine/graphics/Font";
import { Color, type ColorRecord } from "../../engine/platform/Color";
import { GameManager } from "../../services";
import { copyFormat } from "../../text/formatting";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Value } from "../Component_CommandValues";
import { type EasingParams, easingOf } from "./transitions";

/** Font settings of a command. For a locked field, the text keeps its current setting. */
export interface FontParams {
  font?: string;
  size?: number;
  bold?: Flag;
  italic?: Flag;
  smallCaps?: Flag;
  underline?: Flag;
  strikeThrough?: Flag;
  color?: ColorRecord;
  outline?: Flag;
  outlineColor?: ColorRecord;
  outlineSize?: number;
  shadow?: Flag;
  shadowColor?: ColorRecord;
  shadowOffsetX?: number;
  shadowOffsetY?: number;
  fieldFlags?: FieldFlags;
}

interface MessageSettingsParams extends FontParams {
  autoErase?: Flag;
  waitAtEnd?: Flag;
  backlog?: Flag;
  useCharacterColor?: Flag;
  /** Minimum height of each line's bitmap, in pixels. Does not move the lines apart. */
  lineHeight?: number;
  lineSpacing?: number;
  linePadding?: number;
  paragraphSpacing?: number;
}

/**
 * The names must exist both in the command and in the control's settings, because the loops below
 * copy by name.
 */
const switches = ["autoErase", "waitAtEnd", "backlog", "useCharacterColor"] as const;
const distances = ["lineHeight", "lineSpacing", "linePadding", "paragraphSpacing"] as const;

/** Changes the settings of the current message control. Ignores the command's locked fields. */
function commandMessageSettings(this: Command<MessageSettingsParams>): void {
  const { interpreter, params } = this;
  const control = interpreter.targetMessage();
  if (!control) return;
  const { settings, textRenderer } = control;
  for (const name of switches) {
    if (isGivenAndUnlocked(params, name)) settings[name] = Boolean(params[name]);
  }
  for (const name of distances) {
    if (isGivenAndUnlocked(params, name)) settings[name] = Number(params[name]);
  }
  // Copy unchanged settings, too, since the renderer's own defaults differ.
  textRenderer.lineSpacing = settings.lineSpacing;
  // The renderer's name for `linePadding` is `padding`.
  textRenderer.padding = settings.linePadding;
  // Assigns a new font instead of changing the old one, so anything that still holds the old
  // object keeps its look.
  control.font = changedFont(control.font, params);
}

/**
 * `outline` is missing here because the font calls it `border`. `changedFont` handles it
 * separately.
 */
const styles = ["bold", "italic", "smallCaps", "underline", "strikeThrough", "shadow"] as const;
const numbers = ["shadowOffsetX", "shadowOffsetY"] as const;

/** Returns a copy of `font` with the values that `params` sets. */
function changedFont(font: Font, params: FontParams): Font {
  const changed = new Font();
  // Must come first, so that fields the command leaves out keep the values of `font`.
  copyFormat(changed, font);
  if (isGivenAndUnlocked(params, "font")) changed.name = params.font ?? font.name;
  // A size of 0 keeps the current size.
  if (isGivenAndUnlocked(params, "size")) changed.size = params.size || font.size;
  for (const name of styles) {
    if (isGivenAndUnlocked(params, name)) changed[name] = Boolean(params[name]);
  }
  for (const name of numbers) {
    if (isGivenAndUnlocked(params, name)) changed[name] = Number(params[name]);
  }
  if (isGivenAndUnlocked(params, "outline")) changed.border = Boolean(params.outline);
  if (isGivenAndUnlocked(params, "outlineSize")) changed.borderSize = Number(params.outlineSize);
  // The command holds plain color records, while the font needs `Color` objects.
  if (isGivenAndUnlocked(params, "color")) changed.color = new Color(params.color);
  if (isGivenAndUnlocked(params, "outlineColor")) changed.borderColor = new Color(params.outlineColor);
  if (isGivenAndUnlocked(params, "shadowColor")) changed.shadowColor = new Color(params.shadowColor);
  return changed;
}

/**
 * Tells whether a command should change a field. Values such as 0 and "" count as given: `bold: 0`
 * turns bold off, while a missing or null `bold` leaves it as it is.
 */
function isGivenAndUnlocked<P extends { fieldFlags?: FieldFlags }>(
  params: P,
  name: keyof P & string,
): boolean {
  return params[name] !== undefined && params[name] !== null && !isLocked(params, name);
}

interface MessageFadingParams {
  duration?: Value<number>;
  animation: AppearAnimation;
  easing?: EasingParams | null;
}

/** Sets how later messages fade out. */
function commandMessageFading(this: Command<MessageFadingParams>): void {
  const { interpreter, params } = this;
  // Replaces the previous fading as a whole. Duration and easing are evaluated now, so variables
  // that change later have no effect on them.
  GameManager.tempSettings.messageFading = {
    duration: interpreter.durationValueOf(params.duration),
    animation: params.animation,
    easing: easingOf(interpreter, params.easing),
  };
}

export const messageSettingsCommands = {
  "gs.MessageSettings": commandMessageSettings,
  "gs.MessageFading": commandMessageFading,
};
