import { Font, type FontRecord } from "../engine/graphics/Font";
import { RecordManager, UIManager } from "../services";

const styles = new Map([
  ["U", "underline"],
  ["S", "strikeThrough"],
  ["I", "italic"],
  ["B", "bold"],
  ["C", "smallCaps"],
] as const);

/** Copies the settings of one font to another, including the shadow offset, which `Font.set` does not copy. */
export function copyFormat(target: Font, source: Font): void {
  target.set(source);
  target.shadowOffsetX = source.shadowOffsetX;
  target.shadowOffsetY = source.shadowOffsetY;
}

export function isFormatCode(code: string | null): boolean {
  return code === "SZ" || code === "C" || code === "Y";
}

/**
 * Applies a text code to a font. SZ sets the size; 0 restores `startSize`. C sets the colour by its number, starting at
 * 1; an unknown number means `Font.defaultColor`. Y sets a style: "B" is bold, "NB" not bold, and "N" resets all styles.
 */
export function applyFormatCode(font: Font, code: string, value: string, startSize: number): void {
  switch (code) {
    case "SZ":
      font.size = Math.trunc(Number(value)) || startSize;
      break;
    case "C":
      font.color.set(RecordManager.system.colors[Math.trunc(Number(value)) - 1] ?? Font.defaultColor);
      break;
    case "Y":
      applyStyle(font, value);
      break;
  }
}

function applyStyle(font: Font, name: string): void {
  for (const [letter, style] of styles) {
    if (name === letter) font[style] = true;
    if (name === "N" || name === `N${letter}`) font[style] = false;
  }
}

/** Splits the value of a link's text code, such as {SLK:target,2}, into the target and the style number. */
export function parseLinkCode(value: string | number): [target: string, styleNumber: string | undefined] {
  const [, target = "", styleNumber] = /^(.*?)(?:,\s*(\d+))?$/s.exec(String(value))!;
  return [target, styleNumber];
}

/**
 * Returns the format of a link: the font of the style "hyperlink", or "hyperlink-2" for {SLK:target,2}. Without that
 * font, the link has the format of the surrounding text.
 */
export function linkFormat(value: string | number, text: FontRecord, state: "" | ":hover" = ""): FontRecord {
  const [, number] = parseLinkCode(value);
  const style = UIManager.styles[`hyperlink${number ? `-${number}` : ""}${state}`];
  const format = style?.font?.toDataBundle();
  return format ? { ...format, size: format.size || text.size } : text;
}
