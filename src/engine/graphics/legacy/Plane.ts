import { Graphics } from "../../../services";
import { Color } from "../../platform/Color";
import { mod } from "../../platform/numbers";
import { Rect } from "../../platform/Rect";
import { Tone } from "../../platform/Tone";
import type { Bitmap } from "../Bitmap";
import { GraphicObject } from "../GraphicObject";

/**
 * Fills the screen with copies of a bitmap, scrolled by `ox` and `oy`. Unlike most drawables, a plane does not move
 * with its viewport.
 */
export class Plane extends GraphicObject {
  bitmap: Bitmap | null = null;
  /** The part of the bitmap that is repeated. If it is null, `draw` sets it to the whole bitmap. */
  srcRect: Rect | null = null;
  color: Color = new Color(255, 255, 255, 0);
  opacity = 255;
  tone: Tone = new Tone();
  /** One of `BlendMode`. */
  blendType = 0;
  /** Whether the copies repeat horizontally; otherwise there is one column. */
  loopHorizontal = true;
  loopVertical = true;

  override draw(): void {
    const { bitmap, zoomX, zoomY } = this;
    if (!bitmap?.loaded) return;
    this.srcRect ??= new Rect(0, 0, bitmap.width, bitmap.height);
    const width = this.srcRect.width * zoomX;
    const height = this.srcRect.height * zoomY;
    if (width <= 0 || height <= 0) return;
    this.setRendererState();
    const columns = tileStarts(this.ox, width, Graphics.width, this.loopHorizontal);
    const rows = tileStarts(this.oy, height, Graphics.height, this.loopVertical);
    for (const x of columns) {
      for (const y of rows) Graphics.renderer.drawBitmap(bitmap, x, y, this.srcRect);
    }
    Graphics.renderer.reset();
  }

  private setRendererState(): void {
    const { renderer, viewport } = Graphics;
    renderer.reset();
    renderer.clipRect(viewport.rect);
    renderer.zoom = { x: this.zoomX, y: this.zoomY };
    renderer.angle = 0;
    renderer.color = this.color;
    renderer.opacity = this.opacity;
    renderer.tone = this.tone;
    renderer.blendType = this.blendType;
  }
}

/** Returns the start positions of all visible copies along one axis. */
function tileStarts(offset: number, length: number, screenLength: number, repeats: boolean): number[] {
  if (!repeats) return [-offset];
  const first = -mod(offset, length);
  return Array.from(
    { length: Math.ceil((screenLength - first) / length) },
    (_, index) => first + index * length,
  );
}
