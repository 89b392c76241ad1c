import { Color } from "../../platform/Color";
import { Rect, type RectRecord } from "../../platform/Rect";
import { Tone } from "../../platform/Tone";
import type { Bitmap } from "../Bitmap";
import type { Surface } from "../Painting";
import { applyTone } from "./applyTone";
import type { LegacyRenderer, Placement } from "./LegacyRenderer";
import { drawTiling } from "./tiledBitmap";

/** Composite operation of each `BlendMode`. */
const COMPOSITE_MODES: GlobalCompositeOperation[] = ["source-over", "lighter", "darken"];

/** Draws bitmaps on a 2D canvas, which may belong to another bitmap. */
export class Renderer_Canvas implements LegacyRenderer {
  ox = 0;
  oy = 0;
  zoom: { x: number; y: number } = { x: 1, y: 1 };
  size: { width: number; height: number } = { width: 0, height: 0 };
  /** Angle in radians by which `drawBitmap` rotates clockwise about the centre, or counterclockwise if mirrored. */
  angle = 0;
  mirror = false;
  color: Color = new Color(255, 255, 255, 0);
  opacity = 255;
  tone: Tone = Tone.NORMAL;
  blendType = 0;
  readonly clip: Rect;
  /** Temporary canvas on which tone and colour are applied to a picture. */
  private readonly scratch: Surface = document.createElement("canvas").getContext("2d")!;

  constructor(readonly context: Surface) {
    context.save();
    this.clip = new Rect(0, 0, context.canvas.width, context.canvas.height);
  }

  get canvas(): HTMLCanvasElement {
    return this.context.canvas;
  }

  reset(): void {
    this.blendType = 0;
    this.opacity = 255;
    this.mirror = false;
    this.color = new Color(255, 255, 255, 0);
    this.tone = Tone.NORMAL;
    this.context.globalAlpha = 1;
    this.context.globalCompositeOperation = "source-over";
  }

  /** Fills a rectangle with the current colour. */
  drawRect({ x, y, width, height }: RectRecord): void {
    this.prepareDrawing();
    this.context.fillStyle = this.color.toFillStyle();
    this.context.fillRect(x, y, width, height);
  }

  clipRect(rect: Rect): void {
    const { clip, context } = this;
    const { x, y, width, height } = rect;
    if (clip.x === x && clip.y === y && clip.width === width && clip.height === height) return;
    clip.set(rect);
    // A canvas can only shrink its clip, so the state without a clip is restored first.
    context.restore();
    context.save();
    context.beginPath();
    context.rect(x, y, width, height);
    context.clip();
  }

  /** Applies the current tone to what is already drawn in an area. */
  changeTone({ x, y, width, height }: RectRecord): void {
    const { context } = this;
    const resolution = context.bitmap?.resolution ?? 1;
    const stored = (position: number): number => Math.round(position * resolution);
    const [left, top] = [stored(x), stored(y)];
    const block = context.getImageData(left, top, stored(x + width) - left, stored(y + height) - top);
    applyTone(block.data, this.tone);
    this.prepareDrawing();
    context.putImageData(block, left, top);
  }

  drawBitmap(bitmap: Bitmap, x: number, y: number, source: RectRecord, anchorX = 0, anchorY = 0): void {
    if (!bitmap.loaded || !bitmap.image) return;
    const { zoom, size, context } = this;
    const sourceWidth = Math.min(Math.floor(source.width), bitmap.width);
    const sourceHeight = Math.min(Math.floor(source.height), bitmap.height);
    const width = size.width || sourceWidth * zoom.x;
    const height = size.height || sourceHeight * zoom.y;
    this.prepareDrawing();
    context.save();
    context.translate(
      x - this.ox - anchorX * zoom.x + width / 2,
      y - this.oy - anchorY * zoom.y + height / 2,
    );
    if (this.mirror) context.scale(-1, 1);
    context.rotate(this.angle);
    const part = { x: source.x, y: source.y, width: sourceWidth, height: sourceHeight };
    const [image, from] = this.withToneAndColor(bitmap, part);
    context.drawImage(image, from.x, from.y, from.width, from.height, -width / 2, -height / 2, width, height);
    context.restore();
  }

  drawBitmapSimple(...[bitmap, x, y, width, height, ...source]: Placement): void {
    if (!bitmap.image) return;
    this.prepareDrawing();
    const from = toStoredPixels(bitmap, new Rect(...source));
    const [left, top] = [x - this.ox, y - this.oy];
    this.context.drawImage(bitmap.image, from.x, from.y, from.width, from.height, left, top, width, height);
  }

  drawTiledBitmap(...placement: Placement): void {
    drawTiling(this, ...placement);
  }

  private prepareDrawing(): void {
    if (this.context.bitmap) this.context.bitmap.sequenceNumber++;
    this.context.globalAlpha = this.opacity / 255;
    this.context.globalCompositeOperation = COMPOSITE_MODES[this.blendType] ?? "source-over";
  }

  /**
   * Applies tone and colour to a part of a bitmap. Returns an image that contains the result, and the result's
   * rectangle in that image.
   */
  private withToneAndColor(bitmap: Bitmap, part: RectRecord): [CanvasImageSource, RectRecord] {
    const from = toStoredPixels(bitmap, part);
    const { tone, color, scratch: preparation } = this;
    const isToned = !Tone.compare(tone, Tone.NORMAL);
    if (!isToned && color.alpha === 0) return [bitmap.image!, from];
    const { canvas } = preparation;
    canvas.width = from.width;
    canvas.height = from.height;
    preparation.drawImage(bitmap.image!, -from.x, -from.y);
    if (isToned) {
      const block = preparation.getImageData(0, 0, from.width, from.height);
      applyTone(block.data, tone);
      preparation.putImageData(block, 0, 0);
    }
    preparation.globalCompositeOperation = "source-atop";
    preparation.fillStyle = color.toFillStyle();
    preparation.fillRect(0, 0, from.width, from.height);
    return [canvas, { x: 0, y: 0, width: from.width, height: from.height }];
  }
}

/** Converts a rectangle of a bitmap from game pixels to stored pixels. */
function toStoredPixels({ resolution }: Bitmap, { x, y, width, height }: RectRecord): RectRecord {
  return { x: x * resolution, y: y * resolution, width: width * resolution, height: height * resolution };
}
