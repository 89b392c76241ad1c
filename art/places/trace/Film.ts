/** What the tracer knows of every pixel; the names are places in a record of `SIZE` numbers. */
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

/** Depth that the backdrop is given, in metres. */
export const BACKDROP_DEPTH = 60;

/** A traced, undeveloped picture. Its memory can be shared by several threads, each writing rows of its own. */
export class Film {
  readonly data: Float32Array;
  /** Its size as a share of the finished picture's: brushes, glow and rain shrink with a draft. */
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

  /** Three numbers of every pixel, beginning at `channel`, as a picture of their own. */
  rgbLayer(channel: number): Float32Array {
    const pixels = this.width * this.height;
    const layer = new Float32Array(pixels * 3);
    for (let i = 0; i < pixels; i++) {
      for (let c = 0; c < 3; c++) layer[i * 3 + c] = this.data[i * Channel.SIZE + channel + c];
    }
    return layer;
  }

  /** One number of every pixel. */
  channelPlane(channel: number): Float32Array {
    return Float32Array.from(
      { length: this.width * this.height },
      (_, i) => this.data[i * Channel.SIZE + channel],
    );
  }
}
