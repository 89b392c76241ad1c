import { Graphics } from "../../services";
import { mod } from "../platform/numbers";
import { Rect } from "../platform/Rect";
import { TilingObject } from "./TilingObject";
import { rotateAbout, scale, translate } from "./transform";

const area = new Rect();

/**
 * Fills `rect` with copies of a part of the picture, `srcRect`, shifted by `x` and `y`. `horizontal` and `vertical`
 * decide along which axes the copies repeat. Zoom and `mirror` apply to each copy, `angle` rotates the whole area about
 * its anchor.
 */
export class TilingSprite extends TilingObject {
  mirror = false;
  /** Has no effect; `rect` is the covered area. */
  width = 0;
  height = 0;

  protected override drawTiles(): void {
    const { rect, zoomX, zoomY, mirror } = this;
    const bitmap = this.bitmap!;
    const { x, y, width, height } = this.srcRect ?? new Rect(0, 0, bitmap.width, bitmap.height);
    if (width <= 0 || height <= 0) return;
    area.set(rect);
    if (!this.horizontal) area.shrink(rect.x + this.x, rect.y, width * zoomX, rect.height);
    if (!this.vertical) area.shrink(area.x, rect.y + this.y, area.width, height * zoomY);
    if (area.width === 0 || area.height === 0) return;
    const { renderer } = Graphics;
    this.updateTransform(area.x - this.ox, area.y - this.oy, area.width, area.height);
    renderer.transform = this.transform;
    const isWhole = x === 0 && y === 0 && width === bitmap.width && height === bitmap.height;
    renderer.tiledPart = isWhole ? null : this.srcRect;
    const left = mod((area.x - rect.x - this.x) / zoomX, width);
    const top = mod((area.y - rect.y - this.y) / zoomY, height);
    const across = area.width / zoomX;
    const [start, length] = mirror ? [x + width - left, -across] : [x + left, across];
    renderer.setSourceRectangle(start, y + top, length, area.height / zoomY);
    renderer.drawTransform(true);
  }

  override updateTransform(x: number, y: number, width: number, height: number): void {
    const { anchor, angle } = this;
    const transform = this.copyViewportTransform();
    translate(transform, x, y);
    if (angle !== 0) rotateAbout(transform, angle, width * anchor.x, height * anchor.y);
    scale(transform, width, height);
  }
}
