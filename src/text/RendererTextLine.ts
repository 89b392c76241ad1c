import type { RendererToken } from "./RendererToken";

/** A laid-out line, in pixels. */
export class RendererTextLine {
  width = 0;
  height = 0;
  /** How far below the top its letters stand. Games of earlier builds do not tell. */
  baseline: number | null = null;
  content: RendererToken[] = [];
}
