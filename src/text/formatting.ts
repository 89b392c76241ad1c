import type { Font, FontRecord } from "../engine/graphics/Font";
import { Color } from "../engine/platform/Color";
import { RecordManager, UIManager } from "../services";

const styles = new Map([
  ["U", "underline"],
  ["S", "strikeThrough"],
  ["I", "italic"],
  ["B", "bold"],
  ["C", "smallCaps"],
] as const);

/** Gives a font the look of another one, also how far its shadow falls, which `set` leaves alone. */
export function copyFormat(font: Font, other: Font): void {
  font.set(other);
  font.shadowOffsetX = other.shadowOffsetX;
  font.shadowOffsetY = other.shadowOffsetY;
}

export function isFormatCode(code: string | null): boolean {
  return code === "SZ" || code === "C" || code === "Y";
}

/**
 * Lets a code change a font: SZ its size (0 goes back to `startSize`), C its colour (from 1; white when there is no
 * such colour), Y a style ("B" on, "NB" off, "N" all off). Others change nothing.
 */
export function applyFormatCode(font: Font, code: string, value: string, startSize: number): void {
  switch (code) {
    case "SZ":
      font.size = Math.trunc(Number(value)) || startSize;
      break;
    case "C":
      font.color.set(RecordManager.system.colors[Math.trunc(Number(value)) - 1] ?? Color.WHITE);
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

/** The target of a link with a look of its own, and the number of its style if it names one: {SLK:target,2}. */
export function parseLinkCode(value: string | number): [target: string, styleNumber: string | undefined] {
  const [, target = "", styleNumber] = /^(.*?)(?:,\s*(\d+))?$/s.exec(String(value))!;
  return [target, styleNumber];
}

/**
 * How a link looks in the middle of a text: as the style "hyperlink" says, or "hyperlink-2" for a code like
 * {SLK:target,2}. Without that style, or a font in it, it looks like the text.
 */
export function linkFormat(value: string | number, text: FontRecord, state: "" | ":hover" = ""): FontRecord {
  const [, number] = parseLinkCode(value);
  const style = UIManager.styles[`hyperlink${number ? `-${number}` : ""}${state}`];
  const look = style?.font?.toDataBundle();
  return look ? { ...look, size: look.size || text.size } : text;
}
