import { Font, type FontRecord } from "../engine/graphics/Font";

/** A part of a laid-out line: text in one format, or a text code. */
export class RendererToken {
  static objectCodecBlackList = ["height", "descent"];

  /** Name of the text code; null for plain text. */
  code: string | null;
  value: string | number;
  /** Parameters of the common event that the text code CE calls. */
  values?: (string | number)[];
  /** Format of the text. Tokens between two changes of format share the record. */
  format: FontRecord | null;
  /** Width on the line, in pixels. */
  width = 0;
  /** Height in pixels, including the descent. Used only while the line is being filled. */
  height = 0;
  /** Height below the baseline, in pixels. */
  descent = 0;
  /** Data that extensions attach to the token. */
  customData: Record<string, unknown> = {};

  constructor(
    code: string | null = null,
    value: string | number = "",
    format: Font | FontRecord | null = null,
  ) {
    this.code = code;
    this.value = value;
    this.format = format instanceof Font ? format.toDataBundle() : format;
  }

  /** Copies the format of `font` to the token. */
  takeFormat(font: Font): void {
    this.format = font.toDataBundle();
  }

  /** Copies the token's format, if it has one, to `font`. */
  applyFormat(font: Font): void {
    if (this.format) font.set(this.format);
  }
}
