import type { RendererToken } from "./RendererToken";

/** A laid-out line, in pixels. Its baseline lies `descent` above the bottom. */
export class RendererTextLine {
  width = 0;
  height = 0;
  descent = 0;
  content: RendererToken[] = [];
}
