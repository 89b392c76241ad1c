/*
 * Copies style values from a descriptor into an existing font, which is changed in place. `border`
 * and `outline` write the same three border fields, and `outline` comes last, so it wins if both
 * are given.
 */
import type { Font } from "../../engine/graphics/Font";
import type { FontDescriptor } from "./descriptors";

const DEFAULT_BORDER_SIZE = 4;

/** Applies a descriptor to a font, except name and size. Omitted values stay unchanged, except for a new border. */
export function applyFontDescriptor(font: Font, descriptor: FontDescriptor): void {
  const { bold, border, borderSize, color, italic, outline, smallCaps, strikeThrough, underline } =
    descriptor;
  font.bold = bold ?? font.bold;
  font.italic = italic ?? font.italic;
  font.smallCaps = smallCaps ?? font.smallCaps;
  font.underline = underline ?? font.underline;
  font.strikeThrough = strikeThrough ?? font.strikeThrough;
  if (color) font.color.set(color[0], color[1], color[2], color[3] ?? 255);
  // `borderSize` has no effect without `border`. Without a size, the border gets size 4, and its
  // colour is reset to black.
  if (border !== undefined) setBorder(font, border, borderSize);
  if (outline) setBorder(font, true, outline.size, outline.color);
}

function setBorder(font: Font, isOn: boolean, size = DEFAULT_BORDER_SIZE, color = [0, 0, 0]): void {
  font.border = isOn;
  font.borderSize = size;
  font.borderColor.set(color[0], color[1], color[2], color[3] ?? 255);
}
