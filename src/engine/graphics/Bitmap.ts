import { Graphics, ResourceManager } from "../../services";
import { Color } from "../platform/Color";
import { ObjectCodec } from "../platform/ObjectCodec";
import type { ObjectCodecContext } from "../platform/ObjectCodecContext";
import { Rect, type RectRecord } from "../platform/Rect";
import { drawText } from "./bitmapText";
import { Font, type TextSize } from "./Font";
import { loadPicture } from "./pictureFile";
import { type Picture, Texture2D } from "./Texture2D";
import { turnHue } from "./turnHue";

type Surface = CanvasRenderingContext2D;

/** A bitmap without a file is not saved: its owner makes it again. */
interface BitmapBundle {
  filePath?: string;
  languageCode?: string | null;
  hue?: number;
  font?: unknown;
}

/** Side of the empty picture that stands in for one that cannot be read. */
const PLACEHOLDER_SIZE = 32;

/**
 * A picture: read from a file, or painted on. Positions and sizes are in pixels of the game; a painted bitmap stores
 * as many pixels for each as the screen shows (`resolution`), so that text is sharp. The GPU gets new pixels only when
 * something changed.
 */
export class Bitmap {
  /** 0 until a file has loaded. */
  width = 0;
  height = 0;
  /** A file that cannot be read counts as loaded too. */
  loaded = true;
  error = false;
  disposed = false;
  /** What `drawText` writes with. */
  font: Font = Font.createDefault();
  /** Stored pixels for each pixel of the game. */
  resolution = 1;
  /** The decoded file, or the canvas that is painted on. */
  image: Exclude<Picture, HTMLVideoElement> | null = null;
  /** The surface of the canvas; null while nobody has painted on the bitmap. */
  context: Surface | null = null;
  texture: Texture2D | null = null;
  /** Counts the changes. Whoever paints on `context` itself raises it. */
  sequenceNumber = 1;
  filePath?: string;
  languageCode?: string | null;
  /** Degrees that the colours of the file were turned by. */
  hue = 0;
  onload: (() => void) | null = null;
  onerror: (() => void) | null = null;

  /** The pixels as last read, and the number of the change they were read after. */
  private pixels: ImageData | null = null;
  private pixelsNumber = 0;

  /** Reads a resource path or data URL; the variant for the language goes first. */
  constructor(path: string, languageCode?: string | null);
  /** An empty bitmap. */
  constructor(width: number, height: number, resolution?: number);
  /** A copy of a picture, upside down if asked for. */
  constructor(picture: Picture, flip?: boolean);
  constructor(
    first: string | number | Picture,
    second?: string | number | boolean | null,
    resolution?: number,
  ) {
    if (typeof first === "string") this.createFromFile(first, second as string | null | undefined);
    else if (typeof first === "number") this.createWithSize(first, second as number, resolution);
    else this.createFromImage(first, Boolean(second));
  }

  private createFromFile(path: string, languageCode?: string | null): void {
    this.filePath = path;
    this.languageCode = languageCode;
    this.loaded = false;
    loadPicture(path, languageCode).then(
      (picture) => this.finishLoading(picture),
      () => this.failLoading(path),
    );
  }

  private finishLoading(picture: HTMLImageElement): void {
    if (this.disposed) return;
    this.image = picture;
    this.width = picture.naturalWidth;
    this.height = picture.naturalHeight;
    this.updateTexture();
    this.loaded = true;
    this.onload?.();
  }

  private failLoading(path: string): void {
    console.error(path.startsWith("data:") ? "CANNOT LOAD IMAGE" : `CANNOT LOAD IMAGE: ${path}`);
    this.createWithSize(PLACEHOLDER_SIZE, PLACEHOLDER_SIZE, 1);
    this.error = true;
    this.loaded = true;
    this.onerror?.();
  }

  private createWithSize(width: number, height: number, resolution = Graphics.pixelRatio): void {
    this.width = width;
    this.height = height;
    this.resolution = resolution;
    this.context = createSurface(width, height, resolution);
    this.image = this.context.canvas;
  }

  private createFromImage(picture: Picture, flip: boolean): void {
    this.createWithSize(picture.width, picture.height, 1);
    const surface = this.surface();
    if (flip) surface.setTransform(1, 0, 0, -1, 0, this.height);
    surface.drawImage(picture, 0, 0);
    surface.setTransform(1, 0, 0, 1, 0, 0);
  }

  /** Whether what is painted is as fine as the screen can show it now. */
  get isSharp(): boolean {
    return this.resolution === Graphics.pixelRatio;
  }

  /** Whether the bitmap is still as its file. */
  get immutable(): boolean {
    return this.context === null;
  }

  /** Lets the bitmap be painted on. Every operation that paints does this by itself. */
  makeMutable(): void {
    this.context ??= this.copyPicture();
    this.image = this.context.canvas;
  }

  private surface(): Surface {
    this.makeMutable();
    return this.context!;
  }

  private copyPicture(): Surface {
    const surface = createSurface(this.width, this.height, 1);
    if (this.image) surface.drawImage(this.image, 0, 0);
    return surface;
  }

  /** Paints with a surface whose settings are put back afterwards, and notes the change. */
  private paint(painting: (surface: Surface) => void): void {
    const surface = this.surface();
    surface.save();
    painting(surface);
    surface.restore();
    this.sequenceNumber++;
  }

  /** The texture with the newest pixels; null while there is nothing to show. */
  updateTexture(): Texture2D | null {
    const { image, texture } = this;
    if (!image || this.width === 0 || this.disposed) return null;
    if (texture?.sequenceNumber === this.sequenceNumber) return texture;
    if (texture) texture.setImageData(this);
    else this.texture = new Texture2D(image, this.resolution);
    this.texture!.sequenceNumber = this.sequenceNumber;
    return this.texture;
  }

  /**
   * Writes a text in the bitmap's font. `align` and `valign` are TextAlignments; a text wider than the box is
   * squeezed into it.
   */
  drawText(x: number, y: number, width: number, height: number, text: string, align = 0, valign = 1): void {
    this.paint((surface) => drawText(surface, this.font, { x, y, width, height }, text, align, valign));
  }

  textSize(text: string): TextSize {
    return this.font.measureText(text);
  }

  fillRect(x: number, y: number, width: number, height: number, color: Color): void {
    this.paint((surface) => {
      surface.fillStyle = color.toString();
      surface.fillRect(x, y, width, height);
    });
  }

  /** From the first colour at the left to the second at the right, or from the top down. */
  gradientFillRect(rect: RectRecord, first: Color, second: Color, vertical = false): void {
    const { x, y, width, height } = rect;
    this.paint((surface) => {
      const gradient = surface.createLinearGradient(
        x,
        y,
        vertical ? x : x + width,
        vertical ? y + height : y,
      );
      gradient.addColorStop(0, first.toString());
      gradient.addColorStop(1, second.toString());
      surface.fillStyle = gradient;
      surface.fillRect(x, y, width, height);
    });
  }

  clearRect(x: number, y: number, width: number, height: number): void {
    this.paint((surface) => surface.clearRect(x, y, width, height));
  }

  clear(): void {
    this.clearRect(0, 0, this.width, this.height);
  }

  /** Copies a part of another bitmap; the opacity is 0-255. */
  blt(x: number, y: number, source: Bitmap, sourceRect: RectRecord, opacity = 255): void {
    this.stretchBlt(
      { x, y, width: sourceRect.width, height: sourceRect.height },
      source,
      sourceRect,
      opacity,
    );
  }

  /** Copies a part of another bitmap into an area of any size, without smoothing. */
  stretchBlt(target: RectRecord, source: Bitmap, sourceRect: RectRecord, opacity = 255): void {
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
    turnHue(block.data, degrees);
    this.setImageData(block, 0, 0);
  }

  /** The colour of a pixel inside the bitmap. */
  getPixel(x: number, y: number): Color {
    const { data, width } = this.readPixels();
    const at = 4 * (Math.floor(y * this.resolution) * width + Math.floor(x * this.resolution));
    return new Color(data[at], data[at + 1], data[at + 2], data[at + 3]);
  }

  /** Whether there is something at the place. Outside the bitmap there is nothing. */
  isPixelSet(x: number, y: number): boolean {
    return Rect.contains(0, 0, this.width, this.height, x, y) && this.getPixel(x, y).alpha !== 0;
  }

  /** A block of stored pixels. */
  getImageData(x: number, y: number, width: number, height: number): ImageData {
    return this.surface().getImageData(x, y, width, height);
  }

  setImageData(block: ImageData, x: number, y: number): void {
    this.paint((surface) => surface.putImageData(block, x, y));
  }

  /** All stored pixels, read once after each change. */
  private readPixels(): ImageData {
    if (!this.pixels || this.pixelsNumber !== this.sequenceNumber) {
      const surface = this.context ?? this.copyPicture();
      this.pixels = surface.getImageData(0, 0, surface.canvas.width, surface.canvas.height);
      this.pixelsNumber = this.sequenceNumber;
    }
    return this.pixels;
  }

  /** The picture as PNG; null while there is none. */
  toDataURL(): string | null {
    return this.image && (this.context ?? this.copyPicture()).canvas.toDataURL("image/png");
  }

  dispose(): void {
    this.disposed = true;
    this.texture?.dispose();
    this.texture = null;
    this.image = this.context = this.pixels = null;
  }

  static toDataBundle(bitmap: Bitmap, context: ObjectCodecContext): BitmapBundle {
    const { filePath, languageCode, hue, font } = bitmap;
    return { filePath, languageCode, hue, font: ObjectCodec.encode(font, context) };
  }

  /** The bitmap of the path as the resource cache holds it. */
  static fromDataBundle(bundle: BitmapBundle, context: ObjectCodecContext): Bitmap | null {
    if (!bundle.filePath) return null;
    const bitmap = ResourceManager.getBitmap(bundle.filePath, bundle.hue);
    const font = ObjectCodec.decode(bundle.font, context);
    if (bitmap && font) bitmap.font = font as Font;
    return bitmap;
  }
}

/** A transparent canvas that is painted on in pixels of the game. */
function createSurface(width: number, height: number, resolution: number): Surface {
  const canvas = document.createElement("canvas");
  canvas.width = Math.max(Math.ceil(width * resolution), 1);
  canvas.height = Math.max(Math.ceil(height * resolution), 1);
  const surface = canvas.getContext("2d")!;
  surface.scale(resolution, resolution);
  surface.imageSmoothingEnabled = false;
  return surface;
}
