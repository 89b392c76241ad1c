import type { RendererToken } from "./RendererToken";

/** A line of text after the layout. All sizes are in pixels. */
export class RendererTextLine {
  static objectCodecBlackList = ["startWidth", "wordStart"];

  width = 0;
  height = 0;
  /** Distance from the top of the line to its baseline; null in saved games of earlier builds. */
  baseline: number | null = null;
  /** Height below the baseline. */
  descent = 0;
  content: RendererToken[] = [];
  /** Width of earlier text on the same line. */
  startWidth = 0;
  /** While the line is being filled, index of the first token of its last word. A word can have several tokens. */
  wordStart = 0;
}
