import type { Point } from "../geometry";
import { gameDomain, type NumberValue, type Variable } from "../names/variables";
import { type Command, command, lockAllExcept, lockFields, toFlag } from "./command";
import {
  type AppearAnimation,
  type Colour,
  type Easing,
  fade,
  type LocalizableText,
  linear,
  localizable,
  slideFromBelow,
} from "./primitives";

interface TextStyle {
  readonly font: string;
  readonly size?: number;
  readonly color?: Colour;
  readonly outline?: 0 | 1;
  readonly outlineColor?: Colour;
  readonly shadow?: 0 | 1;
  readonly shadowColor?: Colour;
}

const styleFields = [
  ...["font", "size", "bold", "italic", "smallCaps", "underline", "strikeThrough", "color", "lineSpacing"],
  ...["outline", "outlineColor", "outlineSize", "shadow", "shadowColor", "shadowOffsetX", "shadowOffsetY"],
  ...["padding.0", "padding.1", "padding.2", "padding.3"],
];

/** Sets the style of the text with this number. Omitted properties keep their values. */
export const setTextStyle = (number: NumberValue, style: TextStyle): Command =>
  command("gs.ChangeTextSettings", {
    number,
    numberDomain: gameDomain,
    ...style,
    fieldFlags: lockAllExcept(style, styleFields),
  });

/** Tints a visible text without a transition. */
export const tintText = (number: number, color: Colour): Command =>
  command("gs.ColorText", {
    number,
    numberDomain: gameDomain,
    color,
    duration: 0,
    easing: linear,
    waitForCompletion: 0,
  });

/** Values of `positionOrigin`: the point of the text that is at its `position`. */
const anchors = { topLeft: 0, top: 1, topRight: 2, right: 3 } as const;

/** Omitted options take the game's defaults for texts. */
interface ShowTextOptions {
  readonly at: Point | { readonly x: NumberValue; readonly y: NumberValue };
  readonly anchor?: keyof typeof anchors;
  readonly zOrder?: number;
  readonly entrance?: { readonly animation: AppearAnimation; readonly easing: Easing };
  readonly atOnce?: boolean;
}

/**
 * Shows a text. Text codes in it, such as variables, are replaced by their values. The scene continues during the fade.
 */
export function showText(
  number: NumberValue,
  text: string | LocalizableText,
  { at, anchor, zOrder, entrance, atOnce = false }: ShowTextOptions,
): Command {
  return command("gs.ShowText", {
    number,
    numberDomain: gameDomain,
    text: typeof text === "string" ? localizable(text) : text,
    positionType: 1,
    position: { x: at.x, y: at.y },
    positionOrigin: anchors[anchor ?? "topLeft"],
    origin: 0,
    zOrder: zOrder ?? 0,
    blendMode: 0,
    viewport: { type: "ui" },
    duration: atOnce ? 0 : 30,
    easing: entrance?.easing ?? linear,
    animation: entrance?.animation ?? fade,
    waitForCompletion: 0,
    fieldFlags: lockFields(
      "origin",
      !anchor && "positionOrigin",
      zOrder === undefined && "zOrder",
      !entrance && "easing.type",
      !entrance && !atOnce && "animation.type",
      !atOnce && "duration",
    ),
  });
}

/** Redraws a text with the current values of its variables. */
export const refreshText = (number: NumberValue): Command =>
  command("gs.RefreshText", { number, numberDomain: gameDomain });

interface ErasingOptions {
  /** If omitted, the game's default easing for texts. */
  readonly easing?: Easing;
  readonly wait?: boolean;
  readonly atOnce?: boolean;
}

const eraseText = (
  number: NumberValue,
  animation: AppearAnimation,
  { easing, wait = false, atOnce = false }: ErasingOptions,
) =>
  command("gs.EraseText", {
    number,
    numberDomain: gameDomain,
    duration: atOnce ? 0 : 30,
    easing: easing ?? linear,
    animation,
    waitForCompletion: toFlag(wait),
    fieldFlags: lockFields(!atOnce && "duration", !easing && "easing.type"),
  });

/** Removes a text without an animation. Does nothing if there is no text with this number. */
export const removeText = (number: NumberValue): Command => eraseText(number, fade, { atOnce: true });

export const fadeTextOut = (number: NumberValue): Command => eraseText(number, fade, { easing: linear });

/** Slides a text down, out of the screen. */
export const slideTextOut = (number: NumberValue, options: ErasingOptions = {}): Command =>
  eraseText(number, slideFromBelow, options);

export const setTextContent = (number: number, textValue: Variable<"text">): Command =>
  command("vn.SetObjectData", { objectType: 2, number, numberDomain: gameDomain, field: 0, textValue });
