import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect, type RectRecord } from "../platform/Rect";
import { drawText } from "./bitmapText";
import { Font, type TextSize } from "./Font";
import { withGeometricPrecision } from "./fontMeasuring";
import { maxTextureSize } from "./gpu";
import { rotateHue } from "./rotateHue";
import type { ImageSource } from "./Texture2D";

/** The surface of a painting. Whoever draws on it himself raises the `sequenceNumber` of its `bitmap`. */
export interface Surface extends CanvasRenderingContext2D {
  bitmap?: Painting;
}

type Area = [rect: RectRecord] | [x: number, y: number, width: number, height: number];
/** A rectangle for the box leaves the three numbers after it empty. */
type Box =
  | [x: number, y: number, width: number, height: number]
  | [box: RectRecord, y: null | undefined, width: null | undefined, height: null | undefined];
type TextArguments = [...box: Box, text: string, align?: number, valign?: number];

/**
 * What can be painted on a picture, and read from it. Positions and sizes are in pixels of the game; for each of them
 * `resolution` pixels are stored.
 */
export class Painting {
  width = 0;
  height = 0;
  /** What `drawText` writes with. */
  font: Font = Font.createDefault();
  /** Stored pixels for each pixel of the game. */
  resolution = 1;
  /** The decoded file, or the canvas that is painted on. */
  image: Exclude<ImageSource, HTMLVideoElement> | null = null;
  /** The surface of the canvas; null while nobody paints on the picture. */
  context: Surface | null = null;
  /** Counts the changes. */
  sequenceNumber = 1;

  /** The pixels as last read, and the number of the change they were read after. */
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

  /** Whether what is painted is as fine as the screen can show it now. */
  get isSharp(): boolean {
    return this.resolution === limitResolution(Graphics.pixelRatio, this.width, this.height);
  }

  /** Whether the picture is not meant to be painted on: one from a file, until somebody does. */
  get immutable(): boolean {
    return this.context === null;
  }

  /** Lets the picture be painted on. Every operation that paints does this by itself. */
  makeMutable(): void {
    if (!this.context) this.setSurface(this.getOrCreateSurface());
  }

  /** Says that nobody paints on the picture for now, so that what only painters need is let go. */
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

  /** Paints with a surface whose settings are put back afterwards, and notes the change. */
  protected paint(painting: (surface: Surface) => void): void {
    this.makeMutable();
    const surface = this.context!;
    surface.save();
    painting(surface);
    surface.restore();
    this.sequenceNumber++;
  }

  /**
   * Writes a text in the picture's font. `align` and `valign` are TextAlignments; a text wider than the box is
   * squeezed into it.
   */
  drawText(...[x, y, width, height, text, align = 0, valign = 1]: TextArguments): void {
    const box = typeof x === "object" ? x : ({ x, y, width, height } as RectRecord);
    this.paint((surface) => drawText(surface, this.font, box, text, align, valign));
  }

  /** The same: `drawText` sees by itself what kind of font it writes in. */
  drawTextF(...text: TextArguments): void {
    this.drawText(...text);
  }

  /** The same again, as code for bitmap fonts calls it. */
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

  /** From the first colour at the left to the second at the right, or from the top down. */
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

  /** Copies a part of another picture; the opacity is 0-255. */
  blt(x: number, y: number, source: Painting, sourceRect: RectRecord, opacity = 255): void {
    const { width, height } = sourceRect;
    this.stretchBlt({ x, y, width, height }, source, sourceRect, opacity);
  }

  /** Copies a part of another picture into an area of any size, without smoothing. */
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

  /** Gives every pixel the colour; transparency stays. */
  changeColor(color: Color): void {
    this.paint((surface) => {
      surface.globalCompositeOperation = "source-atop";
      surface.fillStyle = color.toString();
      surface.fillRect(0, 0, this.width, this.height);
    });
  }

  /** Turns the hue of every pixel by degrees. */
  changeHue(degrees: number): void {
    const block = this.readPixels();
    rotateHue(block.data, degrees);
    this.paint((surface) => surface.putImageData(block, 0, 0));
  }

  /** Makes a picture that is painted on larger or smaller, with all that is on it and without smoothing. */
  scale(factor: number): void {
    const { image } = this;
    if (this.immutable || !image) return;
    this.createWithSize(Math.floor(this.width * factor), Math.floor(this.height * factor), this.resolution);
    this.paint((surface) => surface.drawImage(image, 0, 0, this.width, this.height));
  }

  /** The colour of a pixel inside the picture. */
  getPixel(x: number, y: number): Color {
    const { data, width } = this.readPixels();
    const at = 4 * (Math.floor(y * this.resolution) * width + Math.floor(x * this.resolution));
    return new Color(data[at], data[at + 1], data[at + 2], data[at + 3]);
  }

  /** Whether there is something at the place. Outside the picture there is nothing. */
  isPixelSet(x: number, y: number): boolean {
    return Rect.contains(0, 0, this.width, this.height, x, y) && this.getPixel(x, y).alpha !== 0;
  }

  /** A block of pixels of the game, however many are stored for each of them. */
  getImageData(x: number, y: number, width: number, height: number): ImageData {
    const copy = createSurface(width, height, 1);
    const { canvas } = this.getOrCreateSurface();
    copy.drawImage(canvas, ...this.toStoredPixels(x, y, width, height), 0, 0, width, height);
    return copy.getImageData(0, 0, width, height);
  }

  /** Puts such a block in the place of what is there. */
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

  /** Whole stored pixels, so that blocks beside each other meet without a seam. */
  private toStoredPixels(
    x: number,
    y: number,
    width: number,
    height: number,
  ): [x: number, y: number, width: number, height: number] {
    const stored = (place: number): number => Math.floor(place * this.resolution);
    const [left, top] = [stored(x), stored(y)];
    return [left, top, stored(x + width) - left, stored(y + height) - top];
  }

  /** All stored pixels, read once after each change. */
  private readPixels(): ImageData {
    if (!this.pixels || this.pixelsSequenceNumber !== this.sequenceNumber) {
      const surface = this.getOrCreateSurface();
      this.pixels = surface.getImageData(0, 0, surface.canvas.width, surface.canvas.height);
      this.pixelsSequenceNumber = this.sequenceNumber;
    }
    return this.pixels;
  }

  /** The picture as PNG; null while there is none. */
  toDataURL(): string | null {
    return this.image && this.getOrCreateSurface().canvas.toDataURL("image/png");
  }
}

/** Brings an area that is given by its four numbers into the form of a rectangle; what follows it stays. */
function normalizeArea<Rest extends unknown[]>(args: [...Area, ...Rest]): [RectRecord, ...Rest] {
  if (typeof args[0] === "object") return args as [RectRecord, ...Rest];
  const [x, y, width, height, ...rest] = args as [number, number, number, number, ...Rest];
  return [{ x, y, width, height }, ...rest];
}

/** What is longer than a texture can be gets fewer pixels: the GPU would show none of it. */
function limitResolution(resolution: number, width: number, height: number): number {
  // One less, since the sides of a canvas are rounded up.
  return Math.min(resolution, (maxTextureSize - 1) / Math.max(width, height, 1));
}

/** A transparent canvas that is painted on in pixels of the game. One for reading is kept away from the GPU. */
function createSurface(width: number, height: number, resolution: number, isForReading = false): Surface {
  const canvas = document.createElement("canvas");
  canvas.width = Math.max(Math.ceil(width * resolution), 1);
  canvas.height = Math.max(Math.ceil(height * resolution), 1);
  const surface = withGeometricPrecision(canvas.getContext("2d", { willReadFrequently: isForReading })!);
  surface.scale(resolution, resolution);
  surface.imageSmoothingEnabled = false;
  return surface;
}
