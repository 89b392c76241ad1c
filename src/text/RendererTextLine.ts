import type { RendererToken } from "./RendererToken";

/** A laid-out line, in pixels. */
export class RendererTextLine {
  static objectCodecBlackList = ["startWidth", "wordStart"];

  width = 0;
  height = 0;
  /** How far below the top its letters stand. Games of earlier builds do not tell. */
  baseline: number | null = null;
  content: RendererToken[] = [];
  /** The room that an earlier text takes on it. */
  startWidth = 0;
  /** Where the last word begins while the line is being filled; its tokens may differ in look. */
  wordStart = 0;
}
