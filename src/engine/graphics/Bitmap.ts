import { ResourceManager } from "../../services";
import { ObjectCodec } from "../platform/ObjectCodec";
import type { ObjectCodecContext } from "../platform/ObjectCodecContext";
import { ConnectionError } from "../platform/readFile";
import type { Font } from "./Font";
import { Painting } from "./Painting";
import { loadPicture } from "./pictureFile";
import { findPictureSize } from "./pictureManifest";
import { type ImageSource, Texture2D } from "./Texture2D";

/**
 * Saved form of a bitmap. Painted bitmaps are not restored; after a game is loaded, the text components paint new ones.
 */
interface BitmapBundle {
  filePath?: string;
  languageCode?: string | null;
  hue?: number;
  font?: unknown;
}

/** Size in pixels of an unreadable picture that the picture manifest does not list. */
const PLACEHOLDER_SIZE: [number, number] = [32, 32];

/**
 * An image for the screen, loaded from a file or painted on a 2D canvas. Painted bitmaps usually have the resolution of
 * the screen, so that text stays sharp. Width and height are 0 until `loaded` is true.
 */
export class Bitmap extends Painting {
  /**
   * Whether the first load has ended, even if it failed. After a failure, the bitmap is empty, but usually has the size
   * of the missing picture.
   */
  loaded = true;
  error = false;
  /** Whether the load failed because of the connection or the server, so that a later request may succeed. */
  canRetry = false;
  disposed = false;
  texture: Texture2D | null = null;
  filePath?: string;
  languageCode?: string | null;
  /** Hue rotation of the file's colours in degrees. */
  hue = 0;
  private pendingReload: Promise<void> | null = null;
  /** Whether other code also paints on the canvas. If so, `dispose` must not clear the canvas. */
  private isCanvasShared = false;
  onload: (() => void) | null = null;
  onerror: (() => void) | null = null;

  /** Loads the picture of a resource path or data URL, preferably its version for `languageCode`. */
  constructor(path: string, languageCode?: string | null);
  /** Creates an empty bitmap. `isForReading` makes its pixels fast to read but slow to show. */
  constructor(width: number, height: number, resolution?: number, isForReading?: boolean);
  /** Copies a picture; `flip` turns the copy upside down. */
  constructor(picture: ImageSource, flip?: boolean);
  /** Uses `canvas` without copying it, so that other code can continue painting on it. */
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
      console.error(path.startsWith("data:") ? "CANNOT LOAD IMAGE" : `CANNOT LOAD IMAGE: ${path}`, reason);
      this.setImage(null, ...(findPictureSize(path, languageCode) ?? PLACEHOLDER_SIZE));
      this.error = true;
      this.loaded = true;
      this.onerror?.();
    });
  }

  /** Requests the file again after a failed load. The bitmap is filled when the file arrives. */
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

  /** Replaces the image and everything painted on it. A mutable bitmap stays mutable. */
  private setImage(image: HTMLImageElement | null, width: number, height: number): void {
    const { immutable } = this;
    super.makeImmutable();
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

  /** Uses `canvas` itself as the bitmap's canvas, without copying it. */
  private createWithImage(canvas: HTMLCanvasElement): void {
    this.width = canvas.width;
    this.height = canvas.height;
    this.isCanvasShared = true;
    this.setSurface(canvas.getContext("2d")!);
  }

  /** Returns the texture with the current pixels, or null while there is nothing to show. */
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

  /** Uploads the painted pixels to `texture`, and releases the 2D context until something is painted again. */
  override makeImmutable(): void {
    this.updateTexture();
    super.makeImmutable();
  }

  dispose(): void {
    this.disposed = true;
    this.texture?.dispose();
    this.texture = null;
    // Frees the memory of the canvas now, because browsers do so late and phones may run out of memory.
    if (this.image instanceof HTMLCanvasElement && !this.isCanvasShared) this.image.width = 0;
    this.image = null;
    this.makeImmutable();
  }

  static toDataBundle(bitmap: Bitmap, context: ObjectCodecContext): BitmapBundle {
    const { filePath, languageCode, hue, font } = bitmap;
    return { filePath, languageCode, hue, font: ObjectCodec.encode(font, context) };
  }

  /** Returns the resource manager's bitmap for the saved path, or null for a painted bitmap. */
  static fromDataBundle(bundle: BitmapBundle, context: ObjectCodecContext): Bitmap | null {
    if (!bundle.filePath) return null;
    const bitmap = ResourceManager.getBitmap(bundle.filePath, bundle.hue);
    const font = ObjectCodec.decode(bundle.font, context);
    if (bitmap && font) bitmap.font = font as Font;
    return bitmap;
  }
}
