/** Offsets of the values that the tracer stores for each pixel. A pixel has `SIZE` numbers. */
export const Channel = {
  color: 0,
  light: 3,
  normal: 6,
  depth: 9,
  glow: 10,
  air: 13,
  crisp: 14,
  leaf: 15,
  outside: 16,
  SIZE: 17,
} as const;

/** Distance from the camera to the backdrop, in metres. */
export const BACKDROP_DEPTH = 60;

/**
 * Image buffer of the tracer: all pixels before the postprocessing. Several threads can share the memory and write
 * different rows.
 */
export class Film {
  readonly data: Float32Array;
  /** Width relative to a full picture, below 1 in drafts. Brush strokes, glow and rain are scaled by this factor. */
  readonly scale: number;

  constructor(
    readonly width: number,
    readonly height: number,
    memory: ArrayBufferLike = new ArrayBuffer(Film.byteSize(width, height)),
  ) {
    this.data = new Float32Array(memory);
    this.scale = width / 1280;
  }

  static byteSize(width: number, height: number): number {
    return width * height * Channel.SIZE * Float32Array.BYTES_PER_ELEMENT;
  }

  /** Returns three numbers of each pixel, starting at the offset `channel`. */
  rgbLayer(channel: number): Float32Array {
    const pixels = this.width * this.height;
    const layer = new Float32Array(pixels * 3);
    for (let i = 0; i < pixels; i++) {
      for (let c = 0; c < 3; c++) layer[i * 3 + c] = this.data[i * Channel.SIZE + channel + c];
    }
    return layer;
  }

  /** Returns the number at the offset `channel` of each pixel. */
  channelPlane(channel: number): Float32Array {
    return Float32Array.from(
      { length: this.width * this.height },
      (_, i) => this.data[i * Channel.SIZE + channel],
    );
  }
}
