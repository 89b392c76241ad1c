import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect, type RectRecord } from "../platform/Rect";
import { drawText } from "./bitmapText";
import { Font, type TextSize } from "./Font";
import { withGeometricPrecision } from "./fontMeasuring";
import { maxTextureSize } from "./gpu";
import { rotateHue } from "./rotateHue";
import type { ImageSource } from "./Texture2D";

/**
 * The 2D context of a painting. Code that draws on it directly must increase `bitmap.sequenceNumber`, otherwise the
 * change may not be shown.
 */
export interface Surface extends CanvasRenderingContext2D {
  bitmap?: Painting;
}

type Area = [rect: RectRecord] | [x: number, y: number, width: number, height: number];
/** Area of a text: four numbers, or a rectangle followed by three empty arguments. */
type Box =
  | [x: number, y: number, width: number, height: number]
  | [box: RectRecord, y: null | undefined, width: null | undefined, height: null | undefined];
type TextArguments = [...box: Box, text: string, align?: number, valign?: number];

/**
 * Painting and pixel access for bitmaps. Positions and sizes are in game pixels, each of which is stored as
 * `resolution` by `resolution` pixels.
 */
export class Painting {
  width = 0;
  height = 0;
  /** Font for `drawText`. */
  font: Font = Font.createDefault();
  /** Stored pixels per game pixel, across and down. */
  resolution = 1;
  /** The decoded file, or the canvas that is painted on. */
  image: Exclude<ImageSource, HTMLVideoElement> | null = null;
  /** 2D context of the canvas; null while the picture is immutable. */
  context: Surface | null = null;
  /** Increases when something is painted. */
  sequenceNumber = 1;

  /** Cached pixels, which are valid while `pixelsSequenceNumber` equals `sequenceNumber`. */
  private pixels: ImageData | null = null;
  private pixelsSequenceNumber = 0;

  protected createWithSize(
    width: number,
    height: number,
    resolution = Graphics.pixelRatio,
    isForReading = false,
  ): void {
    this.width = width;
    this.height = height;
    this.resolution = limitResolution(resolution, width, height);
    this.setSurface(createSurface(width, height, this.resolution, isForReading));
  }

  protected setSurface(surface: Surface): void {
    surface.bitmap = this;
    this.context = surface;
    this.image = surface.canvas;
  }

  /** Whether the picture has the best resolution for the current screen. */
  get isSharp(): boolean {
    return this.resolution === limitResolution(Graphics.pixelRatio, this.width, this.height);
  }

  /** Whether the picture has no 2D context. Loaded files have none until something is painted on them. */
  get immutable(): boolean {
    return this.context === null;
  }

  /** Creates the 2D context. All methods that paint call this automatically. */
  makeMutable(): void {
    if (!this.context) this.setSurface(this.getOrCreateSurface());
  }

  /** Releases the 2D context and the cached pixels until something is painted again. */
  makeImmutable(): void {
    this.context = this.pixels = null;
  }

  private getOrCreateSurface(): Surface {
    if (this.context) return this.context;
    if (this.image instanceof HTMLCanvasElement) return this.image.getContext("2d")!;
    const surface = createSurface(this.width, this.height, 1);
    if (this.image) surface.drawImage(this.image, 0, 0);
    return surface;
  }

  /** Calls `painting` with the 2D context, then restores the context's settings and increases `sequenceNumber`. */
  protected paint(painting: (surface: Surface) => void): void {
    this.makeMutable();
    const surface = this.context!;
    surface.save();
    painting(surface);
    surface.restore();
    this.sequenceNumber++;
  }

  /**
   * Writes text in the current `font`. `align` and `valign` are `TextAlignment` values. Text that is wider than the box
   * is squeezed, except in bitmap fonts.
   */
  drawText(...[x, y, width, height, text, align = 0, valign = 1]: TextArguments): void {
    const box = typeof x === "object" ? x : ({ x, y, width, height } as RectRecord);
    this.paint((surface) => drawText(surface, this.font, box, text, align, valign));
  }

  /** Alias of `drawText`. */
  drawTextF(...text: TextArguments): void {
    this.drawText(...text);
  }

  /** Alias of `drawText`, which supports bitmap fonts as well. */
  drawBitmapFontText(...text: TextArguments): void {
    this.drawText(...text);
  }

  textSize(text: string): TextSize {
    return this.font.measureText(text);
  }

  fillRect(...args: [...area: Area, color: Color]): void {
    const [{ x, y, width, height }, color] = normalizeArea<[Color]>(args);
    this.paint((surface) => {
      surface.fillStyle = color.toString();
      surface.fillRect(x, y, width, height);
    });
  }

  /** Fills an area with a gradient from left to right, or from top to bottom if `vertical`. */
  gradientFillRect(...args: [...area: Area, first: Color, second: Color, vertical?: boolean]): void {
    const [{ x, y, width, height }, first, second, vertical] = normalizeArea<[Color, Color, boolean?]>(args);
    const [right, bottom] = vertical ? [x, y + height] : [x + width, y];
    this.paint((surface) => {
      const gradient = surface.createLinearGradient(x, y, right, bottom);
      gradient.addColorStop(0, first.toString());
      gradient.addColorStop(1, second.toString());
      surface.fillStyle = gradient;
      surface.fillRect(x, y, width, height);
    });
  }

  clearRect(...area: Area): void {
    const [{ x, y, width, height }] = normalizeArea<[]>(area);
    this.paint((surface) => surface.clearRect(x, y, width, height));
  }

  clear(): void {
    this.clearRect(0, 0, this.width, this.height);
  }

  /** Copies a part of another picture; `opacity` is 0-255. */
  blt(x: number, y: number, source: Painting, sourceRect: RectRecord, opacity = 255): void {
    const { width, height } = sourceRect;
    this.stretchBlt({ x, y, width, height }, source, sourceRect, opacity);
  }

  /** Copies a part of another picture into an area of any size, without smoothing. `opacity` is 0-255. */
  stretchBlt(target: RectRecord, source: Painting, sourceRect: RectRecord, opacity = 255): void {
    const { image, resolution } = source;
    if (!image) return;
    const width = Math.min(sourceRect.width, source.width) * resolution;
    const height = Math.min(sourceRect.height, source.height) * resolution;
    this.paint((surface) => {
      surface.globalAlpha = opacity / 255;
      const [x, y] = [sourceRect.x * resolution, sourceRect.y * resolution];
      surface.drawImage(image, x, y, width, height, target.x, target.y, target.width, target.height);
    });
  }

  /** Changes the colour of all pixels but keeps their transparency. */
  changeColor(color: Color): void {
    this.paint((surface) => {
      surface.globalCompositeOperation = "source-atop";
      surface.fillStyle = color.toString();
      surface.fillRect(0, 0, this.width, this.height);
    });
  }

  changeHue(degrees: number): void {
    const block = this.readPixels();
    rotateHue(block.data, degrees);
    this.paint((surface) => surface.putImageData(block, 0, 0));
  }

  /** Resizes a painted picture with its content, without smoothing. Does nothing to an immutable picture. */
  scale(factor: number): void {
    const { image } = this;
    if (this.immutable || !image) return;
    this.createWithSize(Math.floor(this.width * factor), Math.floor(this.height * factor), this.resolution);
    this.paint((surface) => surface.drawImage(image, 0, 0, this.width, this.height));
  }

  /** Returns the colour of a pixel inside the picture. */
  getPixel(x: number, y: number): Color {
    const { data, width } = this.readPixels();
    const index = 4 * (Math.floor(y * this.resolution) * width + Math.floor(x * this.resolution));
    return new Color(data[index], data[index + 1], data[index + 2], data[index + 3]);
  }

  /** Whether the pixel is at least partly opaque. Always false outside the picture. */
  isPixelSet(x: number, y: number): boolean {
    return Rect.contains(0, 0, this.width, this.height, x, y) && this.getPixel(x, y).alpha !== 0;
  }

  /** Returns the pixels of an area, scaled to one pixel per game pixel. */
  getImageData(x: number, y: number, width: number, height: number): ImageData {
    const copy = createSurface(width, height, 1);
    const { canvas } = this.getOrCreateSurface();
    copy.drawImage(canvas, ...this.toStoredPixels(x, y, width, height), 0, 0, width, height);
    return copy.getImageData(0, 0, width, height);
  }

  /** Replaces an area with pixels from `getImageData`. */
  setImageData(block: ImageData, x: number, y: number): void {
    const copy = createSurface(block.width, block.height, 1);
    copy.putImageData(block, 0, 0);
    const area = this.toStoredPixels(x, y, block.width, block.height);
    this.paint((surface) => {
      surface.resetTransform();
      surface.clearRect(...area);
      surface.drawImage(copy.canvas, ...area);
    });
  }

  /** Converts an area from game pixels to whole stored pixels, without gaps between adjacent areas. */
  private toStoredPixels(
    x: number,
    y: number,
    width: number,
    height: number,
  ): [x: number, y: number, width: number, height: number] {
    const toStored = (length: number): number => Math.floor(length * this.resolution);
    const [left, top] = [toStored(x), toStored(y)];
    return [left, top, toStored(x + width) - left, toStored(y + height) - top];
  }

  /** Returns all stored pixels. Reads the canvas only after a change. */
  private readPixels(): ImageData {
    if (!this.pixels || this.pixelsSequenceNumber !== this.sequenceNumber) {
      const surface = this.getOrCreateSurface();
      this.pixels = surface.getImageData(0, 0, surface.canvas.width, surface.canvas.height);
      this.pixelsSequenceNumber = this.sequenceNumber;
    }
    return this.pixels;
  }

  /** Returns the picture as a PNG data URL, or null if it has no image. */
  toDataURL(): string | null {
    return this.image && this.getOrCreateSurface().canvas.toDataURL("image/png");
  }
}

/** Returns the arguments with the area as a rectangle, even if it was given as four numbers. */
function normalizeArea<Rest extends unknown[]>(args: [...Area, ...Rest]): [RectRecord, ...Rest] {
  if (typeof args[0] === "object") return args as [RectRecord, ...Rest];
  const [x, y, width, height, ...rest] = args as [number, number, number, number, ...Rest];
  return [{ x, y, width, height }, ...rest];
}

/** Returns `resolution`, or less for a picture that would exceed the GPU's maximum texture size. */
function limitResolution(resolution: number, width: number, height: number): number {
  // The maximum is reduced by 1, because canvas sizes are rounded up.
  return Math.min(resolution, (maxTextureSize - 1) / Math.max(width, height, 1));
}

/**
 * Creates a transparent canvas and scales its 2D context to game pixels. `isForReading` keeps the canvas in main memory
 * instead of on the GPU.
 */
function createSurface(width: number, height: number, resolution: number, isForReading = false): Surface {
  const canvas = document.createElement("canvas");
  canvas.width = Math.max(Math.ceil(width * resolution), 1);
  canvas.height = Math.max(Math.ceil(height * resolution), 1);
  const surface = withGeometricPrecision(canvas.getContext("2d", { willReadFrequently: isForReading })!);
  surface.scale(resolution, resolution);
  surface.imageSmoothingEnabled = false;
  return surface;
}
