import { nextPow2 } from "../platform/numbers";
import { TextureFilter } from "./enumerations";
import { type GpuContext, gl, gpuGeneration } from "./gpu";
import { queueUploads } from "./uploadQueue";

/** Source of a texture's pixels: a decoded picture, a canvas or a video. */
export type ImageSource =
  HTMLImageElement | HTMLCanvasElement | OffscreenCanvas | HTMLVideoElement | ImageBitmap;

/** RGBA bytes. An `ImageData` provides them as a `Uint8ClampedArray`. */
type Bytes = Uint8Array | Uint8ClampedArray;

/** Number of pixels per strip when a large picture is uploaded to the GPU in strips. */
const STRIP_PIXELS = 1 << 16;

const isPowerOfTwo = (size: number): boolean => nextPow2(size) === size;

/**
 * A texture on the GPU. Its size is in game pixels; `resolution` is the number of stored pixels per game pixel. After a
 * lost GPU context, the texture uploads its source again. A texture that was drawn on the GPU has no source, so it is
 * then empty.
 */
export class Texture2D {
  /** Default filter of new textures, a `TextureFilter`. */
  static filter: number = TextureFilter.LINEAR;
  /** Total number of texture uploads. After a change, the screen must be redrawn. */
  static uploads = 0;

  id: WebGLTexture | null = null;
  width = 0;
  height = 0;
  /** Width in game pixels; texture coordinates are fractions of it. */
  realWidth = 0;
  realHeight = 0;
  resolution = 1;
  /** Factors that scale the wobble effect along x and y. */
  sway: [x: number, y: number] = [1, 1];
  /** Whether width and height are powers of two. WebGL 1 can repeat only such textures. */
  isPowerOf2 = true;
  filter: number = Texture2D.filter;
  /** False until the picture file is decoded; always true without a file. */
  isLoaded = true;
  filePath: string | null = null;
  /** `sequenceNumber` that the bitmap had at its last upload. */
  sequenceNumber = 0;

  /**
   * Disposed textures that are still on the GPU, because the last frame may be drawn again. The next frame deletes
   * them.
   */
  private static released: Texture2D[] = [];

  private storedWidth = 0;
  private storedHeight = 0;
  private source: ImageSource | Uint8Array | null = null;
  private generation = 0;
  private repeats = false;
  /** Switches `repeatsBeyondEdges` off. */
  private clamps = false;
  /** Whether the texture has up-to-date mipmaps, which the blur effect needs. */
  hasMipmaps = false;
  /** Whether the source begins with its bottom row. */
  isUpsideDown = false;

  /** Loads a picture file. Without `path` the texture has no pixels until a `create…` method is called. */
  constructor(path?: string);
  constructor(width: number, height: number, format?: number, clamps?: boolean, mipmap?: boolean);
  constructor(pixels: Bytes, width: number, height: number, mipmap?: boolean, flip?: boolean);
  constructor(picture: ImageSource);
  constructor(
    first?: string | number | Bytes | ImageSource,
    second = 1,
    third = 1,
    fourth = false,
    fifth = false,
  ) {
    if (typeof first === "string") this.createFromFile(first);
    else if (typeof first === "number") this.createTexture(first, second, third, fourth, fifth);
    else if (ArrayBuffer.isView(first)) this.createFromPixels(first, second, third, fourth, fifth);
    else if (first) this.createFromImage(first);
  }

  /** Allocates an empty RGBA texture to draw into. `clamps` switches `repeatsBeyondEdges` off. */
  createTexture(width: number, height: number, _format?: number, clamps = false, mipmap = false): void {
    this.source = null;
    this.clamps = clamps;
    this.setSize(width, height, this.resolution);
    this.createOnGpu();
    // With the filter NEAREST, a clamped texture samples no mipmaps.
    if (mipmap && !(clamps && this.filter === TextureFilter.NEAREST)) this.makeMipmaps();
  }

  /** Uploads RGBA pixels. Their first row is the top one, or the bottom one with `flip`. */
  createFromPixels(pixels: Bytes, width: number, height: number, mipmap = false, flip = false): void {
    this.source = new Uint8Array(pixels.buffer, pixels.byteOffset, pixels.byteLength);
    this.isUpsideDown = flip;
    this.setSize(width || 1, height || 1, 1);
    this.createOnGpu();
    if (mipmap) this.makeMipmaps();
  }

  /** Uploads a picture that has `resolution` pixels per game pixel. */
  createFromImage(picture: ImageSource, mipmap = false, resolution = 1): void {
    const { width, height } = sizeOf(picture);
    this.source = picture;
    this.setSize((width || 1) / resolution, (height || 1) / resolution, resolution);
    this.createOnGpu();
    if (mipmap) this.makeMipmaps();
  }

  /**
   * Uploads `decoded`, the decoded pixels of `picture`. With WebGL 2, a large picture is uploaded in strips over
   * several frames, so that it delays no frame. The texture keeps only `picture`; the caller may close `decoded`
   * afterwards.
   */
  async createFromDecoded(picture: ImageSource, decoded: ImageBitmap): Promise<void> {
    const { width, height } = decoded;
    this.createTexture(width, height);
    // Set `source` first: if the GPU context is lost, `bind` uploads it again.
    this.source = picture;
    const rows = isWebGL2(gl) ? Math.ceil(STRIP_PIXELS / width) : height;
    const strips = Array.from({ length: Math.ceil(height / rows) }, (_, strip) => () => {
      const isDisposed = this.source === null;
      if (!isDisposed) this.uploadRows(decoded, strip * rows, Math.min(rows, height - strip * rows));
    });
    await queueUploads(strips);
    Texture2D.uploads++;
  }

  /** Loads and uploads a picture file. If the file cannot be read, `isLoaded` stays false. */
  createFromFile(path: string): void {
    this.filePath = path;
    this.isLoaded = false;
    const image = new Image();
    image.onload = () => {
      this.createFromImage(image);
      this.isLoaded = true;
    };
    image.src = path;
  }

  /** Uploads the current pixels of `source.image` and adopts its size. */
  setImageData(source: { image: ImageSource | null }): void {
    const picture = source.image;
    if (!picture) return;
    const { width, height } = sizeOf(picture);
    if (width !== this.storedWidth || height !== this.storedHeight) {
      this.createFromImage(picture, false, this.resolution);
      return;
    }
    this.source = picture;
    this.bind();
    gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, gl.RGBA, gl.UNSIGNED_BYTE, picture);
    this.disableMipmaps();
    Texture2D.uploads++;
  }

  /** Copies the current render target into the texture. Both must have the same size. */
  copyRenderTarget(): void {
    this.bind();
    gl.copyTexSubImage2D(gl.TEXTURE_2D, 0, 0, 0, 0, 0, this.storedWidth, this.storedHeight);
    this.disableMipmaps();
  }

  /** Whether the GPU still has the texture's pixels. A lost context deletes them. */
  get isOnGpu(): boolean {
    return this.generation === gpuGeneration && !gl.isContextLost();
  }

  /** Binds the texture to the active texture unit. Uploads it again if the GPU context was lost. */
  bind(): void {
    if (this.generation !== gpuGeneration) this.createOnGpu();
    else gl.bindTexture(gl.TEXTURE_2D, this.id);
  }

  unbind(): void {
    gl.bindTexture(gl.TEXTURE_2D, null);
  }

  /** Sets one of `TextureFilter`, and whether to sample mipmaps. Does nothing if the filter is already set. */
  setFilter(filter: number, mipmap: boolean = this.hasMipmaps): void {
    if (filter === this.filter) return;
    this.filter = filter;
    this.bind();
    this.setSamplingParameters();
    if (mipmap) this.makeMipmaps();
    else this.disableMipmaps();
  }

  /** Whether the GPU can repeat the texture; WebGL 1 requires sides that are powers of two. */
  get canRepeat(): boolean {
    return this.isPowerOf2 || isWebGL2(gl);
  }

  /**
   * Default for source rectangles that extend beyond the picture: true repeats the picture, false stretches its edge
   * pixels.
   */
  get repeatsBeyondEdges(): boolean {
    return !this.clamps && this.isPowerOf2 && this.filter === TextureFilter.LINEAR;
  }

  /** Sets whether the bound texture repeats beyond its edges or is clamped. */
  setRepeating(repeats: boolean): void {
    if (repeats === this.repeats) return;
    this.repeats = repeats;
    this.setSamplingParameters();
  }

  /** Generates the bound texture's mipmaps, if they are supported and not up to date. */
  makeMipmaps(): void {
    if (this.hasMipmaps || !(this.isPowerOf2 || isWebGL2(gl))) return;
    this.hasMipmaps = true;
    gl.generateMipmap(gl.TEXTURE_2D);
    this.setSamplingParameters();
  }

  /** Stops sampling the bound texture's mipmaps, for instance because its pixels have changed. */
  disableMipmaps(): void {
    if (!this.hasMipmaps) return;
    this.hasMipmaps = false;
    this.setSamplingParameters();
  }

  /** Deletes the texture from the GPU after the next frame, because the last frame may be drawn again until then. */
  dispose(): void {
    this.source = null;
    if (this.id) Texture2D.released.push(this);
  }

  /** Frees the GPU memory of all disposed textures. */
  static deleteReleased(): void {
    for (const texture of Texture2D.released) {
      if (texture.generation === gpuGeneration) gl.deleteTexture(texture.id);
      texture.id = null;
    }
    Texture2D.released = [];
  }

  private setSize(width: number, height: number, resolution: number): void {
    this.width = this.realWidth = width;
    this.height = this.realHeight = height;
    this.resolution = resolution;
    this.storedWidth = Math.round(width * resolution);
    this.storedHeight = Math.round(height * resolution);
    this.isPowerOf2 = isPowerOfTwo(this.storedWidth) && isPowerOfTwo(this.storedHeight);
  }

  /** Creates the GPU texture, uploads the source and leaves the texture bound. */
  private createOnGpu(): void {
    if (this.generation !== gpuGeneration || !this.id) this.id = gl.createTexture();
    this.generation = gpuGeneration;
    this.hasMipmaps = this.repeats = false;
    gl.bindTexture(gl.TEXTURE_2D, this.id);
    Texture2D.uploads++;
    const { source, isUpsideDown } = this;
    if (isUpsideDown) gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, 1);
    if (source && !(source instanceof Uint8Array)) {
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, source);
    } else {
      const { storedWidth: width, storedHeight: height } = this;
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, width, height, 0, gl.RGBA, gl.UNSIGNED_BYTE, source);
    }
    if (isUpsideDown) gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, 0);
    this.setSamplingParameters();
  }

  /** Uploads `rows` rows of a picture, starting at row `top`. WebGL 1 can only upload the whole picture. */
  private uploadRows(picture: ImageBitmap, top: number, rows: number): void {
    this.bind();
    if (isWebGL2(gl)) {
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, top);
      gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, top, picture.width, rows, gl.RGBA, gl.UNSIGNED_BYTE, picture);
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
      // Sends the strip to the GPU now, which frees the browser's transfer buffer for the next strip.
      gl.flush();
    } else {
      gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, gl.RGBA, gl.UNSIGNED_BYTE, picture);
    }
  }

  private setSamplingParameters(): void {
    const linear = this.filter === TextureFilter.LINEAR;
    const magnification = linear ? gl.LINEAR : gl.NEAREST;
    const mipmapped = linear ? gl.LINEAR_MIPMAP_LINEAR : gl.NEAREST_MIPMAP_NEAREST;
    const wrap = this.repeats ? gl.REPEAT : gl.CLAMP_TO_EDGE;
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, magnification);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, this.hasMipmaps ? mipmapped : magnification);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, wrap);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, wrap);
  }
}

function sizeOf(picture: ImageSource): { width: number; height: number } {
  if (picture instanceof HTMLImageElement)
    return { width: picture.naturalWidth, height: picture.naturalHeight };
  if (picture instanceof HTMLVideoElement) return { width: picture.videoWidth, height: picture.videoHeight };
  return picture;
}

function isWebGL2(context: GpuContext): context is WebGL2RenderingContext {
  return "texStorage2D" in context;
}
