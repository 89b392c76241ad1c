import { Graphics } from "../../../services";
import { Rect } from "../../platform/Rect";
import { Tone } from "../../platform/Tone";
import type { Bitmap } from "../Bitmap";
import { GraphicObject } from "../GraphicObject";
import type { Viewport } from "../Viewport";
import { drawBackground, drawBorder, drawCursor } from "./windowPieces";

const FULLY_OPEN = 255;
const BLINK_STEP = 0.025;
const FRAMES_PER_PAUSE_SIGN = 16;
const ARROW_INSET = 4;
const ARROW_OUTSET = 11;

/**
 * A window with scrollable contents. Its skin provides background, border, cursor, pause sign and scroll arrows. The
 * owner sets the fields and calls `update` once per frame. A partly open window usually shows only background and
 * border.
 */
export class Window extends GraphicObject {
  // Positions and sizes of the pieces on the skin, in pixels. Subclasses may override them for other skins.

  /** Background, stretched over the window. `backRect2` is then tiled over it. */
  static backRect = new Rect(0, 0, 64, 64);
  static backRect2 = new Rect(0, 64, 64, 64);
  /** The border: its four corners and the edges between them. */
  static frameRect = new Rect(64, 0, 64, 64);
  static frameThickness = 16;
  static cornerSize = 16;
  /** Distance of the background from the window's edge, in pixels. */
  static framePadding = 2;
  static leftArrowRect = new Rect(80, 24, 16, 16);
  static topArrowRect = new Rect(88, 16, 16, 16);
  static rightArrowRect = new Rect(104, 24, 16, 16);
  static bottomArrowRect = new Rect(88, 40, 16, 16);
  static cursorRect = new Rect(64, 64, 32, 32);
  static cursorBorder = 2;
  /** Four animation frames of the pause sign, in two rows. */
  static pauseRect = new Rect(96, 64, 32, 32);
  static pauseIconSize = new Rect(0, 0, 16, 16);
  /** Palette of text colours, in cells of `textColorSize`. The window does not use it, but drawing code may. */
  static textColorRect = new Rect(64, 96, 64, 32);
  static textColorSize = new Rect(0, 0, 8, 8);
  /** Default distance of the contents from the window's edge, in pixels. */
  static padding = 12;

  x = 0;
  y = 0;
  width = 100;
  height = 100;
  windowSkin: Bitmap | null = null;
  contents: Bitmap | null = null;
  /** Horizontal scroll position of the contents, in pixels. */
  cx = 0;
  cy = 0;
  /** Another object that is disposed together with this window. */
  window: { dispose(): void } | null = null;
  /** Area of the cursor, relative to the contents. An empty rectangle hides the cursor. */
  cursorRect: Rect = new Rect();
  /** Whether the cursor blinks. */
  active = true;
  arrowsVisible = true;
  pause = false;
  padding = Window.padding;
  /** Opacity of the border, 0-255; 0 also hides the background, which is otherwise opaque. */
  opacity = 255;
  /** Opacity of the background for subclasses that support it. This class always draws an opaque background. */
  backOpacity = 192;
  contentsOpacity = 255;
  /** How far the window is open: 0 is closed, 255 is fully open. */
  openness = FULLY_OPEN;
  /** Tone of the background. */
  tone: Tone = new Tone();
  cursorOpacity = 1;
  /** Change of `cursorOpacity` per frame. The first `update` of an active window replaces the initial value. */
  animationIncrement = 0.1;
  /** Index of the pause sign's animation frame, 0 to 3. */
  pauseArrowPattern = 0;
  pauseAnimationCount = 0;

  constructor(viewport?: Viewport | null) {
    super(viewport);
    this.cursorRect.set(0, 0, 0, 0);
  }

  private get windowClass(): typeof Window {
    return this.constructor as typeof Window;
  }

  override dispose(): void {
    super.dispose();
    this.window?.dispose();
    this.contents?.dispose();
  }

  /** Animates the cursor and the pause sign. */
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
    renderer.ox = renderer.oy = renderer.angle = 0;
    renderer.size = { width: 0, height: 0 };
    renderer.zoom = { x: 1, y: 1 };
    if (this.opacity > 0) this._drawWindow();
    if (this.openness === FULLY_OPEN || this.opacity === 0) this.drawInside();
    renderer.reset();
  }

  /** Draws background and border. Subclasses may override it. */
  protected _drawWindow(): void {
    if (!this.windowSkin?.loaded) return;
    const { renderer } = Graphics;
    drawBackground(renderer, this.windowSkin, this.windowClass, this, this.tone);
    renderer.opacity = this.opacity;
    drawBorder(renderer, this.windowSkin, this.windowClass, this);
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
    drawCursor(renderer, bitmap, this.windowClass, {
      x: x + this.cursorRect.x,
      y: y + this.cursorRect.y,
      width,
      height,
    });
    renderer.opacity = 255;
  }

  private drawPauseSign(left: number, top: number): void {
    const { pauseRect, pauseIconSize } = this.windowClass;
    const { width, height } = pauseIconSize;
    const column = this.pauseArrowPattern % 2;
    const row = Math.floor(this.pauseArrowPattern / 2);
    const picture = new Rect(pauseRect.x + column * width, pauseRect.y + row * height, width, height);
    this.drawPiece(
      picture,
      Math.floor(left + (this.width - width) / 2),
      Math.floor(top + this.height - height),
    );
  }

  private drawArrows({ width, height }: Bitmap, left: number, top: number): void {
    const { leftArrowRect, topArrowRect, rightArrowRect, bottomArrowRect } = this.windowClass;
    const middleX = left + (this.width - topArrowRect.width) / 2;
    const middleY = top + (this.height - leftArrowRect.height) / 2;
    if (this.cx > 0) this.drawPiece(leftArrowRect, left + ARROW_INSET, middleY);
    if (this.cy > 0) this.drawPiece(topArrowRect, middleX, top + ARROW_INSET);
    if (width - this.cx > this.width - this.padding) {
      this.drawPiece(rightArrowRect, left + this.width - ARROW_OUTSET, middleY);
    }
    if (height - this.cy > this.height - this.padding) {
      this.drawPiece(bottomArrowRect, middleX, top + this.height - ARROW_OUTSET);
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
