import { Graphics } from "../../../services";
import { Rect } from "../../platform/Rect";
import { Tone } from "../../platform/Tone";
import type { Bitmap } from "../Bitmap";
import { GraphicObject } from "../GraphicObject";
import type { Viewport } from "../Viewport";
import { drawBackground, drawBorder, drawCursor } from "./windowPieces";
import { type WindowSkin, windowSkin } from "./windowSkin";

const FULLY_OPEN = 255;
const BLINK_STEP = 0.025;
const FRAMES_PER_PAUSE_SIGN = 16;
const ARROW_INSET = 4;
const ARROW_OUTSET = 11;

/**
 * A window drawn from a skin: background, border, blinking cursor, pause sign and scroll arrows, and through its
 * inside a part of its contents. Its owner sets what it shows and calls `update` once a frame. Everything about a
 * partly open window but its background and border is hidden.
 */
export class Window extends GraphicObject {
  /** A subclass may lay its skin out differently. */
  readonly skin: WindowSkin = windowSkin;
  x = 0;
  y = 0;
  width = 100;
  height = 100;
  windowSkin: Bitmap | null = null;
  contents: Bitmap | null = null;
  /** The point of the contents that stands at the inside's corner. */
  cx = 0;
  cy = 0;
  /** Something that is disposed with the window. */
  window: { dispose(): void } | null = null;
  /** In pixels of the contents; there is no cursor while it is empty. */
  cursorRect: Rect = new Rect();
  /** The cursor blinks. */
  active = true;
  arrowsVisible = true;
  pause = false;
  /** Between the border and the contents. */
  padding = 12;
  /** Of the background and the border. */
  opacity = 255;
  contentsOpacity = 255;
  /** 0 closed, 255 open. */
  openness = FULLY_OPEN;
  /** Of the background. */
  tone: Tone = new Tone();
  cursorOpacity = 1;
  animationIncrement = -BLINK_STEP;
  /** Picture of the pause sign, 0 to 3, and the updates since it changed. */
  pauseArrowPattern = 0;
  pauseAnimationCount = 0;

  constructor(viewport?: Viewport | null) {
    super(viewport);
    this.cursorRect.set(0, 0, 0, 0);
  }

  override dispose(): void {
    super.dispose();
    this.window?.dispose();
    this.contents?.dispose();
  }

  override update(): void {
    if (this.active) {
      if (this.cursorOpacity >= 1) this.animationIncrement = -BLINK_STEP;
      if (this.cursorOpacity <= 0.5) this.animationIncrement = BLINK_STEP;
      this.cursorOpacity += this.animationIncrement;
    }
    if (this.pause && ++this.pauseAnimationCount === FRAMES_PER_PAUSE_SIGN) {
      this.pauseAnimationCount = 0;
      this.pauseArrowPattern = (this.pauseArrowPattern + 1) % 4;
    }
  }

  override draw(): void {
    if (this.openness === 0) return;
    const { renderer, viewport } = Graphics;
    renderer.reset();
    renderer.clipRect(viewport.rect);
    renderer.ox = renderer.oy = 0;
    renderer.size = { width: 0, height: 0 };
    renderer.zoom = { x: 1, y: 1 };
    if (this.opacity > 0) this.drawWindow();
    if (this.openness === FULLY_OPEN || this.opacity === 0) this.drawInside();
    renderer.reset();
  }

  private drawWindow(): void {
    if (!this.windowSkin?.loaded) return;
    const { renderer } = Graphics;
    drawBackground(renderer, this.windowSkin, this.skin, this, this.tone);
    renderer.opacity = this.opacity;
    drawBorder(renderer, this.windowSkin, this.skin, this);
    renderer.opacity = 255;
  }

  private drawInside(): void {
    const left = Math.floor(this.x) - this.ox;
    const top = Math.floor(this.y) - this.oy;
    if (this.windowSkin?.loaded) {
      this.drawCursor(this.windowSkin, left + this.padding - this.cx, top + this.padding - this.cy);
      if (this.pause) this.drawPauseSign(left, top);
      if (this.arrowsVisible && this.contents) this.drawArrows(this.contents, left, top);
    }
    if (this.contents) this.drawContents(this.contents, left + this.padding, top + this.padding);
  }

  private drawCursor(bitmap: Bitmap, x: number, y: number): void {
    const { width, height } = this.cursorRect;
    if (width <= 0 || height <= 0) return;
    const { renderer } = Graphics;
    renderer.opacity = 255 * this.cursorOpacity;
    drawCursor(renderer, bitmap, this.skin, {
      x: x + this.cursorRect.x,
      y: y + this.cursorRect.y,
      width,
      height,
    });
    renderer.opacity = 255;
  }

  private drawPauseSign(left: number, top: number): void {
    const { pause, pauseSize } = this.skin;
    const column = this.pauseArrowPattern % 2;
    const row = Math.floor(this.pauseArrowPattern / 2);
    const picture = new Rect(pause.x + column * pauseSize, pause.y + row * pauseSize, pauseSize, pauseSize);
    const x = Math.floor(left + (this.width - pauseSize) / 2);
    this.drawPiece(picture, x, Math.floor(top + this.height - pauseSize));
  }

  private drawArrows({ width, height }: Bitmap, left: number, top: number): void {
    const { leftArrow, topArrow, rightArrow, bottomArrow } = this.skin;
    const middleX = left + (this.width - topArrow.width) / 2;
    const middleY = top + (this.height - leftArrow.height) / 2;
    if (this.cx > 0) this.drawPiece(leftArrow, left + ARROW_INSET, middleY);
    if (this.cy > 0) this.drawPiece(topArrow, middleX, top + ARROW_INSET);
    if (width - this.cx > this.width - this.padding) {
      this.drawPiece(rightArrow, left + this.width - ARROW_OUTSET, middleY);
    }
    if (height - this.cy > this.height - this.padding) {
      this.drawPiece(bottomArrow, middleX, top + this.height - ARROW_OUTSET);
    }
  }

  private drawPiece(source: Rect, x: number, y: number): void {
    Graphics.renderer.drawBitmap(this.windowSkin!, x, y, source);
  }

  private drawContents(contents: Bitmap, x: number, y: number): void {
    const width = Math.min(contents.width - this.cx, this.width - 2 * this.padding, contents.width);
    const height = Math.min(contents.height - this.cy, this.height - 2 * this.padding, contents.height);
    if (width <= 0 || height <= 0) return;
    Graphics.renderer.opacity = this.contentsOpacity;
    Graphics.renderer.drawBitmap(
      contents,
      x,
      y,
      new Rect(Math.max(this.cx, 0), Math.max(this.cy, 0), width, height),
    );
  }
}
