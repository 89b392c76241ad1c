import { Graphics } from "../../services";
import { Rect } from "../platform/Rect";
import { TilingObject } from "./TilingObject";
import { invertTransform, rotateAbout, scale, translate } from "./transform";

/** Fills `rect` with copies of the whole picture, which scroll, zoom and rotate inside `rect`. */
export class TilingPlane extends TilingObject {
  protected override drawTiles(): void {
    const { rect } = this;
    const { width, height } = this.bitmap!;
    // Sets `srcRect` only for host pages that read it. A plane always repeats the whole picture.
    this.srcRect ??= new Rect(0, 0, width, height);
    this.updateTransform(Math.trunc(-this.x), Math.trunc(this.y), rect.width, rect.height);
    Graphics.renderer.transform = this.transform;
    Graphics.renderer.drawTextureTransform(rect);
  }

  /** Sets `transform` to map positions in `rect`, from 0 to 1, to pixels of the picture. */
  override updateTransform(x: number, y: number, width: number, height: number): void {
    const { anchor, zoomX, zoomY, angle } = this;
    const transform = this.copyViewportTransform();
    invertTransform(transform, transform);
    if (angle === 0 && zoomX === 1 && zoomY === 1) {
      translate(transform, x, y);
      scale(transform, width, height);
      return;
    }
    const anchorX = width * anchor.x;
    const anchorY = height * anchor.y;
    translate(transform, x - anchorX * (zoomX - 1), y - anchorY * (zoomY - 1));
    if (angle !== 0) rotateAbout(transform, angle, anchorX, anchorY);
    scale(transform, width * zoomX, height * zoomY);
  }
}
