import type { Bitmap } from "./Bitmap";
import { Video } from "./Video";

/** Mask settings that the renderer reads. Drawables also accept plain records of this type. */
export interface MaskRecord {
  /** Offset in pixels of the mask image, used only with `MaskingType.STATIC`. */
  ox: number;
  oy: number;
  /** The mask image. Without an image, the mask has no effect. */
  source: Bitmap | Video | null;
  /** One of `MaskingType`. */
  type: number;
  /** Threshold of a dynamic mask, 0-255: the drawable is hidden where the mask image is darker. */
  value: number;
  /** Width of the soft edge above the threshold, in brightness levels (0-255). */
  vague: number;
}

export interface MaskBundle extends Omit<MaskRecord, "source"> {
  source: string | undefined;
}

/** Hides parts of a drawable by the brightness of a mask image. */
export class Mask implements MaskRecord {
  ox!: number;
  oy!: number;
  source!: Bitmap | Video | null;
  type!: number;
  value!: number;
  vague!: number;

  /** Copies all settings except the mask image, which the caller must load and set as `source`. */
  constructor(record?: Partial<Omit<MaskRecord, "source">> | null) {
    this.set(record && { ...record, source: null });
  }

  /**
   * Copies the settings and the image of another mask. Without an argument, removes the image, so that this mask has no
   * effect.
   */
  set(mask?: Partial<MaskRecord> | null): void {
    this.ox = mask?.ox ?? 0;
    this.oy = mask?.oy ?? 0;
    this.source = mask?.source ?? null;
    this.type = mask?.type ?? 0;
    this.value = mask?.value ?? 0;
    this.vague = mask?.vague ?? 0;
  }

  /** After a game is loaded, registers the mask as a viewer of its video, because a video without viewers stops. */
  onDataBundleRestore(): void {
    if (this.source instanceof Video) this.source.shownBy.add(this);
  }

  /** Returns the settings as plain data, with the file path of the mask image instead of the image. */
  toDataBundle(): MaskBundle {
    const { ox, oy, type, value, vague } = this;
    return { ox, oy, type, value, vague, source: this.source?.filePath };
  }

  static fromObject(record: Partial<Omit<MaskRecord, "source">>): Mask {
    return new Mask(record);
  }
}
