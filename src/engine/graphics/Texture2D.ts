import { nextPow2 } from "../platform/numbers";
import { TextureFilter } from "./enumerations";
import { type GpuContext, gl, gpuGeneration } from "./gpu";
import { queueUploads } from "./uploadQueue";

/** What a texture can be filled from: a decoded picture, a raster canvas, a playing video. */
export type ImageSource =
  HTMLImageElement | HTMLCanvasElement | OffscreenCanvas | HTMLVideoElement | ImageBitmap;

/** Those of an `ImageData` are clamped. */
type Bytes = Uint8Array | Uint8ClampedArray;

/** So many pixels are handed to the GPU at once where a picture may come bit by bit. */
const STRIP_PIXELS = 1 << 16;

const isPowerOfTwo = (size: number): boolean => nextPow2(size) === size;

/**
 * A picture on the GPU. Sizes are in the pixels of the game; `resolution` says how many stored pixels one of them
 * has. The texture remembers what it was filled from and fills itself again after the GPU lost everything;
 * pictures that were drawn on the GPU itself come back black.
 */
export class Texture2D {
  /** The filter of new textures, a TextureFilter. */
  static filter: number = TextureFilter.LINEAR;
  /** Counts the uploads of pixels, which tell that a picture may look different now. */
  static uploads = 0;

  id: WebGLTexture | null = null;
  width = 0;
  height = 0;
  /** Size of the storage; texture coordinates are positions divided by it. */
  realWidth = 0;
  realHeight = 0;
  resolution = 1;
  /** How much further than others it is moved across and down where it wobbles. */
  sway: [x: number, y: number] = [1, 1];
  /** Whether both sides are powers of two, which old devices need for repeating. */
  isPowerOf2 = true;
  filter: number = Texture2D.filter;
  /** False only while a picture file is being decoded. */
  isLoaded = true;
  filePath: string | null = null;
  /** The change counter of the bitmap or video whose pixels the texture holds; its owner writes it. */
  sequenceNumber = 0;

  /** Textures that nobody needs any more, except the picture that was drawn last. */
  private static released: Texture2D[] = [];

  /** Size of the storage in pixels of its own. */
  private storedWidth = 0;
  private storedHeight = 0;
  private source: ImageSource | Uint8Array | null = null;
  private generation = 0;
  private repeats = false;
  /** Whether there are smaller copies, which a blur reads. */
  hasMipmaps = false;
  /** The source's lowest row comes first. */
  isUpsideDown = false;

  /** A texture of a picture file, empty of a size, of RGBA rows, or of a picture; without arguments nothing yet. */
  constructor(path?: string);
  constructor(width: number, height: number);
  constructor(pixels: Bytes, width: number, height: number, mipmap?: boolean, flip?: boolean);
  constructor(picture: ImageSource);
  constructor(
    first?: string | number | Bytes | ImageSource,
    second = 1,
    third = 1,
    mipmap = false,
    flip = false,
  ) {
    if (typeof first === "string") this.createFromFile(first);
    else if (typeof first === "number") this.createTexture(first, second);
    else if (ArrayBuffer.isView(first)) this.createFromPixels(first, second, third, mipmap, flip);
    else if (first) this.createFromImage(first);
  }

  /** Empty storage, to be drawn into. Its pixels are always RGBA, and it ends at its edges. */
  createTexture(width: number, height: number, _format?: number, _clamps?: boolean, mipmap = false): void {
    this.source = null;
    this.setSize(width, height, this.resolution);
    this.createOnGpu();
    if (mipmap) this.makeMipmaps();
  }

  /** RGBA rows from the top down, or from the bottom up with `flip`. */
  createFromPixels(pixels: Bytes, width: number, height: number, mipmap = false, flip = false): void {
    this.source = new Uint8Array(pixels.buffer, pixels.byteOffset, pixels.byteLength);
    this.isUpsideDown = flip;
    this.setSize(width || 1, height || 1, 1);
    this.createOnGpu();
    if (mipmap) this.makeMipmaps();
  }

  /** `resolution` is how many of the picture's pixels make one pixel of the game. */
  createFromImage(picture: ImageSource, mipmap = false, resolution = 1): void {
    const { width, height } = sizeOf(picture);
    this.source = picture;
    this.setSize((width || 1) / resolution, (height || 1) / resolution, resolution);
    this.createOnGpu();
    if (mipmap) this.makeMipmaps();
  }

  /**
   * Takes the pixels from a decoded copy of the picture, in strips and over as many frames as it needs, so that a large
   * one holds no frame up. The copy is not kept.
   */
  async createFromDecoded(picture: ImageSource, decoded: ImageBitmap): Promise<void> {
    const { width, height } = decoded;
    this.createTexture(width, height);
    // Should the GPU lose what it has of the picture, it gets all of it when the next strip comes.
    this.source = picture;
    const rows = isWebGL2(gl) ? Math.ceil(STRIP_PIXELS / width) : height;
    const strips = Array.from({ length: Math.ceil(height / rows) }, (_, strip) => () => {
      const isDisposed = this.source === null;
      if (!isDisposed) this.uploadRows(decoded, strip * rows, Math.min(rows, height - strip * rows));
    });
    await queueUploads(strips);
    Texture2D.uploads++;
  }

  /** Fills the texture when the file has been decoded; one that cannot be read leaves it not loaded. */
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

  /** Takes over all pixels of a picture, growing or shrinking to its size. */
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

  /** Takes over what has been drawn into the current target, which has the same size. */
  copyRenderTarget(): void {
    this.bind();
    gl.copyTexSubImage2D(gl.TEXTURE_2D, 0, 0, 0, 0, 0, this.storedWidth, this.storedHeight);
    this.disableMipmaps();
  }

  /** Whether the GPU still has what was drawn into the texture. */
  get isOnGpu(): boolean {
    return this.generation === gpuGeneration && !gl.isContextLost();
  }

  /** Binds the texture to the active texture unit. */
  bind(): void {
    if (this.generation !== gpuGeneration) this.createOnGpu();
    else gl.bindTexture(gl.TEXTURE_2D, this.id);
  }

  unbind(): void {
    gl.bindTexture(gl.TEXTURE_2D, null);
  }

  /** Changes how the texture is sampled. */
  setFilter(filter: number): void {
    if (filter === this.filter) return;
    this.filter = filter;
    this.bind();
    this.setSamplingParameters();
  }

  /** Whether the device can repeat the texture by itself. */
  get canRepeat(): boolean {
    return this.isPowerOf2 || isWebGL2(gl);
  }

  /** Whether the picture begins again where more of it is shown than there is. Others end in their last pixels. */
  get repeatsBeyondEdges(): boolean {
    return this.isPowerOf2 && this.filter === TextureFilter.LINEAR;
  }

  /** Lets the bound texture repeat beyond its edges, or end there. */
  setRepeating(repeats: boolean): void {
    if (repeats === this.repeats) return;
    this.repeats = repeats;
    this.setSamplingParameters();
  }

  /** Makes the smaller copies of the bound texture that a blur reads, unless they are there. */
  makeMipmaps(): void {
    if (this.hasMipmaps || !(this.isPowerOf2 || isWebGL2(gl))) return;
    this.hasMipmaps = true;
    gl.generateMipmap(gl.TEXTURE_2D);
    this.setSamplingParameters();
  }

  /** The smaller copies show what was in the bound texture before, or nobody wants them. */
  disableMipmaps(): void {
    if (!this.hasMipmaps) return;
    this.hasMipmaps = false;
    this.setSamplingParameters();
  }

  /** Its pixels stay until the next picture is drawn, since the last one may be asked for again. */
  dispose(): void {
    this.source = null;
    if (this.id) Texture2D.released.push(this);
  }

  /** Frees the room of all disposed textures. */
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

  /** Makes the GPU object, fills it from the source and leaves it bound. */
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

  /** The first WebGL knows no parts of a picture: there they are all of its rows. */
  private uploadRows(picture: ImageBitmap, top: number, rows: number): void {
    this.bind();
    if (isWebGL2(gl)) {
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, top);
      gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, top, picture.width, rows, gl.RGBA, gl.UNSIGNED_BYTE, picture);
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
      // What it came through is free for the next strip, which else would take new memory.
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
