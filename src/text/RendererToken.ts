import { Font, type FontRecord } from "../engine/graphics/Font";

/** A piece of a laid-out line: text in one look, or a text code. */
export class RendererToken {
  static objectCodecBlackList = ["height", "descent"];

  /** The code's name; null for text. */
  code: string | null;
  value: string | number;
  /** How the text looks. Neighbours of the same look share the record. */
  format: FontRecord | null;
  /** The room that it takes on its line, in pixels. */
  width = 0;
  /** Needed until its line is full. What reaches below the baseline belongs to the height. */
  height = 0;
  descent = 0;

  constructor(
    code: string | null = null,
    value: string | number = "",
    format: Font | FontRecord | null = null,
  ) {
    this.code = code;
    this.value = value;
    this.format = format instanceof Font ? format.toDataBundle() : format;
  }
}
