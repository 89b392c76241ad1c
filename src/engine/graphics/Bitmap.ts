import { ResourceManager } from "../../services";
import { ObjectCodec } from "../platform/ObjectCodec";
import type { ObjectCodecContext } from "../platform/ObjectCodecContext";
import { ConnectionError } from "../platform/readFile";
import type { Font } from "./Font";
import { Painting } from "./Painting";
import { loadPicture } from "./pictureFile";
import { findPictureSize } from "./pictureManifest";
import { type ImageSource, Texture2D } from "./Texture2D";

/** A bitmap without a file is not saved: its owner makes it again. */
interface BitmapBundle {
  filePath?: string;
  languageCode?: string | null;
  hue?: number;
  font?: unknown;
}

/** Stands in for a size that nobody knows. */
const PLACEHOLDER_SIZE: [number, number] = [32, 32];

/**
 * A picture for the screen: read from a file, or painted on. A painted bitmap stores as many pixels as the screen
 * shows, so that text is sharp. The GPU gets new pixels only when something changed. Until a file has loaded, its
 * width and height are 0.
 */
export class Bitmap extends Painting {
  /** A file that did not come counts as loaded too: the bitmap is empty then, in the size of its picture. */
  loaded = true;
  error = false;
  /** The file did not come because of the line. */
  canRetry = false;
  disposed = false;
  texture: Texture2D | null = null;
  filePath?: string;
  languageCode?: string | null;
  /** Degrees that the colours of the file were turned by. */
  hue = 0;
  private pendingReload: Promise<void> | null = null;
  /** Others paint on the canvas, and may go on when the bitmap is gone. */
  private isCanvasShared = false;
  onload: (() => void) | null = null;
  onerror: (() => void) | null = null;

  /** Reads a resource path or data URL; the variant for the language goes first. */
  constructor(path: string, languageCode?: string | null);
  /** An empty bitmap; one for reading gives its pixels at once, and takes longer to show. */
  constructor(width: number, height: number, resolution?: number, isForReading?: boolean);
  /** A copy of a picture, upside down if asked for. */
  constructor(picture: ImageSource, flip?: boolean);
  /** A canvas itself, which others may go on painting on. */
  constructor(canvas: HTMLCanvasElement, flip: unknown, wrap: true);
  constructor(
    first: string | number | ImageSource,
    second?: unknown,
    third?: number | true,
    fourth?: boolean,
  ) {
    super();
    if (typeof first === "string") this.createFromFile(first, second as string | null | undefined);
    else if (typeof first === "number") this.createWithSize(first, second as number, third as number, fourth);
    else if (third) this.createWithImage(first as HTMLCanvasElement);
    else this.createFromImage(first, Boolean(second));
  }

  private createFromFile(path: string, languageCode?: string | null): void {
    this.filePath = path;
    this.languageCode = languageCode;
    this.loaded = false;
    this.loadFile(path).catch((reason) => {
      this.canRetry = reason instanceof ConnectionError;
      console.error(path.startsWith("data:") ? "CANNOT LOAD IMAGE" : `CANNOT LOAD IMAGE: ${path}`);
      this.setImage(null, ...(findPictureSize(path, languageCode) ?? PLACEHOLDER_SIZE));
      this.error = true;
      this.loaded = true;
      this.onerror?.();
    });
  }

  /** Asks again for a file that did not come. The bitmap stays what it is, and fills itself when the file is there. */
  reload(): Promise<void> {
    this.pendingReload ??= this.loadFile(this.filePath!)
      .catch((reason) => {
        this.canRetry = reason instanceof ConnectionError;
      })
      .finally(() => {
        this.pendingReload = null;
      });
    return this.pendingReload;
  }

  private async loadFile(path: string): Promise<void> {
    const { image, pixels } = await loadPicture(path, this.languageCode);
    if (!this.disposed) {
      this.texture = new Texture2D();
      if (pixels) await this.texture.createFromDecoded(image, pixels);
      else this.texture.createFromImage(image);
    }
    pixels?.close();
    if (!this.disposed) this.finishLoading(image);
  }

  private finishLoading(image: HTMLImageElement): void {
    this.setImage(image, image.naturalWidth, image.naturalHeight);
    this.texture!.sequenceNumber = this.sequenceNumber;
    this.error = this.canRetry = false;
    this.loaded = true;
    this.onload?.();
  }

  /** Whoever wanted to paint on it before goes on with this; what he had then is no more. */
  private setImage(image: HTMLImageElement | null, width: number, height: number): void {
    const { immutable } = this;
    this.makeImmutable();
    this.image = image;
    this.width = width;
    this.height = height;
    if (!immutable) this.makeMutable();
  }

  private createFromImage(picture: ImageSource, flip: boolean): void {
    this.createWithSize(picture.width, picture.height, 1);
    this.paint((surface) => {
      if (flip) surface.transform(1, 0, 0, -1, 0, this.height);
      surface.drawImage(picture, 0, 0);
    });
  }

  private createWithImage(canvas: HTMLCanvasElement): void {
    this.width = canvas.width;
    this.height = canvas.height;
    this.isCanvasShared = true;
    this.setSurface(canvas.getContext("2d")!);
  }

  /** The texture with the newest pixels; null while there is nothing to show. */
  updateTexture(): Texture2D | null {
    const { image, texture } = this;
    if (!image || this.width === 0 || this.disposed) return null;
    if (texture?.sequenceNumber === this.sequenceNumber) return texture;
    if (texture) {
      texture.setImageData(this);
    } else {
      this.texture = new Texture2D();
      this.texture.createFromImage(image, false, this.resolution);
    }
    this.texture!.sequenceNumber = this.sequenceNumber;
    return this.texture;
  }

  dispose(): void {
    this.disposed = true;
    this.texture?.dispose();
    this.texture = null;
    // Browsers free the pixels of a canvas late, and phones may run out of memory before.
    if (this.image instanceof HTMLCanvasElement && !this.isCanvasShared) this.image.width = 0;
    this.image = null;
    this.makeImmutable();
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
