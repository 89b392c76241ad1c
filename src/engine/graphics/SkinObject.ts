import { Graphics } from "../../services";
import { Rect } from "../platform/Rect";
import type { Bitmap } from "./Bitmap";
import { PictureObject } from "./PictureObject";
import { rotateAbout, scale, translate } from "./transform";

const sourceRect = new Rect();

/** Base class of drawables that cut a skin image into pieces and stretch some of them. */
export abstract class SkinObject extends PictureObject {
  width = 100;
  height = 100;
  skin: Bitmap | null = null;

  protected abstract drawPieces(): void;

  override draw(): void {
    const { renderer } = Graphics;
    if (this.opacity <= 0 || !this.skin?.loaded || !renderer.setBitmap(this.skin)) return;
    renderer.setAppearance(this);
    this.drawPieces();
    renderer.reset();
  }

  /**
   * Draws a rectangle of the skin image. `x` and `y` are relative to the drawable's top left corner, in pixels before
   * zoom.
   */
  protected drawPiece(
    x: number,
    y: number,
    width: number,
    height: number,
    skinX: number,
    skinY: number,
    skinWidth: number,
    skinHeight: number,
  ): void {
    const { renderer } = Graphics;
    this.updateTransform(x, y, width, height);
    renderer.transform = this.transform;
    sourceRect.set(skinX, skinY, skinWidth, skinHeight);
    renderer.setSourcePart(sourceRect);
    renderer.drawTransform();
  }

  /**
   * Calculates `transform` for a piece that is zoomed and rotated together with the whole drawable. `x` and `y` are
   * relative to the drawable's top left corner.
   */
  override updateTransform(x: number, y: number, width: number, height: number): void {
    const { anchor, angle, zoomX, zoomY } = this;
    const transform = this.copyViewportTransform();
    const anchorX = this.width * anchor.x;
    const anchorY = this.height * anchor.y;
    translate(transform, Math.trunc(this.x - this.ox), Math.trunc(this.y - this.oy));
    if (angle !== 0) rotateAbout(transform, angle, anchorX, anchorY);
    translate(transform, anchorX * (1 - zoomX) + x * zoomX, anchorY * (1 - zoomY) + y * zoomY);
    scale(transform, width * zoomX, height * zoomY);
  }
}
