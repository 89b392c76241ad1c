import type { FontRecord } from "../engine/graphics/Font";

/** A piece of a laid-out line: text in one look, or a text code. */
export class RendererToken {
  /** The code's name; null for text. */
  code: string | null;
  value: string | number;
  /** How the text looks. Neighbours of the same look share the record. */
  format: FontRecord | null;
  /** The room that it takes on its line, in pixels. */
  width = 0;

  constructor(code: string | null = null, value: string | number = "", format: FontRecord | null = null) {
    this.code = code;
    this.value = value;
    this.format = format;
  }
}
