import { Font } from "../../engine/graphics/Font";
import { Color } from "../../engine/platform/Color";
import type { Object_Text } from "../../objects/Object_Text";
import { isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import type { FontParams } from "./messageSettings";

export interface TextStyleParams extends Omit<FontParams, "font" | "size"> {
  font?: Value<string>;
  size?: Value<number>;
  /** Pixels at the left, top, right and bottom. */
  padding?: number[];
  lineSpacing?: number;
}

const styles = ["bold", "italic", "smallCaps", "underline", "strikeThrough"] as const;
const sides = ["left", "top", "right", "bottom"] as const;

/**
 * Changes the font, padding and line spacing of a text, except locked fields. A new font name or size also resets
 * locked styles, such as bold. A missing colour becomes white.
 */
export function changeTextStyle(
  interpreter: Component_CommandInterpreter,
  text: Object_Text,
  params: TextStyleParams,
): void {
  const previous = text.font;
  text.font = fontWithNameAndSize(interpreter, previous, params);
  for (const style of styles) {
    if (!isLocked(params, style)) text.font[style] = Boolean(params[style]);
  }
  applyFontColors(text.font, previous, params);
  if (!isLocked(params, "lineSpacing")) {
    text.textRenderer.lineSpacing = params.lineSpacing ?? text.textRenderer.lineSpacing;
  }
  sides.forEach((side, index) => {
    const { padding } = text.behavior;
    if (!isLocked(params, `padding.${index}`)) padding[side] = params.padding?.[index] ?? padding[side];
  });
}

function fontWithNameAndSize(
  interpreter: Component_CommandInterpreter,
  previous: Font,
  params: TextStyleParams,
): Font {
  const name = isLocked(params, "font") ? "" : interpreter.stringValueOf(params.font);
  const size = isLocked(params, "size") ? 0 : interpreter.numberValueOf(params.size);
  return name || size ? new Font(name || previous.name, size || previous.size) : previous;
}

/**
 * Sets colour, outline and shadow of a font. For the command's locked fields, copies the values of the `previous` font.
 */
function applyFontColors(font: Font, previous: Font, params: TextStyleParams): void {
  const isKept = (field: keyof TextStyleParams): boolean => isLocked(params, field);
  font.color = new Color(isKept("color") ? previous.color : params.color);
  font.border = isKept("outline") ? previous.border : Boolean(params.outline);
  font.borderColor = new Color(isKept("outlineColor") ? previous.borderColor : params.outlineColor);
  font.borderSize = (isKept("outlineSize") ? null : params.outlineSize) ?? previous.borderSize;
  font.shadow = isKept("shadow") ? previous.shadow : Boolean(params.shadow);
  font.shadowColor = new Color(isKept("shadowColor") ? previous.shadowColor : params.shadowColor);
  font.shadowOffsetX = (isKept("shadowOffsetX") ? null : params.shadowOffsetX) ?? previous.shadowOffsetX;
  font.shadowOffsetY = (isKept("shadowOffsetY") ? null : params.shadowOffsetY) ?? previous.shadowOffsetY;
}
