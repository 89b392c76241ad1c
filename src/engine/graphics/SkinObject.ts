import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import type { Bitmap } from "./Bitmap";
import { GraphicObject } from "./GraphicObject";
import { copyTransform, resetTransform, rotateAbout, scale, translate } from "./transform";
import type { Viewport } from "./Viewport";

const part = new Rect();

/** What drawables that cut a skin into pieces and stretch some of them have in common. */
export abstract class SkinObject extends GraphicObject {
  x = 0;
  y = 0;
  width = 100;
  height = 100;
  skin: Bitmap | null = null;
  opacity = 255;
  tone: Tone = new Tone();
  /** Mixed into the skin as strongly as its alpha says. */
  color: Color = new Color(255, 255, 255, 0);
  override zoomX: number = 1;
  override zoomY: number = 1;
  /** Degrees, clockwise, about the anchor of the whole image. */
  override angle: number = 0;
  /** A BlendMode. */
  blendingMode = 0;
  /** In pixels of the screen; null is the whole screen. */
  clipRect: Rect | null = null;

  constructor(viewport?: Viewport | null) {
    super(viewport);
  }

  protected abstract drawPieces(): void;

  override draw(): void {
    const { renderer } = Graphics;
    if (this.opacity <= 0 || !this.skin?.loaded || !renderer.setBitmap(this.skin)) return;
    renderer.setAppearance(this);
    this.drawPieces();
    renderer.reset();
  }

  /** Draws a rectangle of the skin at a place relative to the image's corner, in pixels before the zoom. */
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
    part.set(skinX, skinY, skinWidth, skinHeight);
    renderer.setPart(part);
    renderer.drawTransform();
  }

  /** The image zooms and turns as a whole about its anchor; the place is relative to its corner. */
  override updateTransform(x: number, y: number, width: number, height: number): void {
    const { transform, anchor, angle, zoomX, zoomY } = this;
    const parent = this.viewport_?.transform;
    if (parent) copyTransform(transform, parent);
    else resetTransform(transform);
    const anchorX = this.width * anchor.x;
    const anchorY = this.height * anchor.y;
    translate(transform, Math.trunc(this.x - this.ox), Math.trunc(this.y - this.oy));
    if (angle !== 0) rotateAbout(transform, angle, anchorX, anchorY);
    translate(transform, anchorX * (1 - zoomX) + x * zoomX, anchorY * (1 - zoomY) + y * zoomY);
    scale(transform, width * zoomX, height * zoomY);
  }
}
