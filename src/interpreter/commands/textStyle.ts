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
  /** Left, top, right, bottom. */
  padding?: number[];
  lineSpacing?: number;
}

const styles = ["bold", "italic", "smallCaps", "underline", "strikeThrough"] as const;
const sides = ["left", "top", "right", "bottom"] as const;

/**
 * Gives a text another font, padding and line spacing; locked fields stay as they are. Another face or size begins
 * without styles, and a colour that is neither given nor locked is white.
 */
export function changeTextStyle(
  interpreter: Component_CommandInterpreter,
  text: Object_Text,
  params: TextStyleParams,
): void {
  const last = text.font;
  text.font = fontWithNameAndSize(interpreter, last, params);
  for (const style of styles) {
    if (!isLocked(params, style)) text.font[style] = Boolean(params[style]);
  }
  applyFontColors(text.font, last, params);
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
  last: Font,
  params: TextStyleParams,
): Font {
  const name = isLocked(params, "font") ? "" : interpreter.stringValueOf(params.font);
  const size = isLocked(params, "size") ? 0 : interpreter.numberValueOf(params.size);
  return name || size ? new Font(name || last.name, size || last.size) : last;
}

/** Colour, outline and shadow outlive a change of face. */
function applyFontColors(font: Font, last: Font, params: TextStyleParams): void {
  const keeps = (field: keyof TextStyleParams): boolean => isLocked(params, field);
  font.color = new Color(keeps("color") ? last.color : params.color);
  font.border = keeps("outline") ? last.border : Boolean(params.outline);
  font.borderColor = new Color(keeps("outlineColor") ? last.borderColor : params.outlineColor);
  font.borderSize = (keeps("outlineSize") ? null : params.outlineSize) ?? last.borderSize;
  font.shadow = keeps("shadow") ? last.shadow : Boolean(params.shadow);
  font.shadowColor = new Color(keeps("shadowColor") ? last.shadowColor : params.shadowColor);
  font.shadowOffsetX = (keeps("shadowOffsetX") ? null : params.shadowOffsetX) ?? last.shadowOffsetX;
  font.shadowOffsetY = (keeps("shadowOffsetY") ? null : params.shadowOffsetY) ?? last.shadowOffsetY;
}
