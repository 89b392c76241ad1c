import type { Bitmap } from "./Bitmap";
import { Video } from "./Video";

/** What the renderer reads of a mask; drawables also take plain records of this form. */
export interface MaskRecord {
  /** Offset of a static mask in its own pixels. */
  ox: number;
  oy: number;
  /** The mask image; without one nothing is masked. */
  source: Bitmap | Video | null;
  /** A MaskingType. */
  type: number;
  /** Threshold of a dynamic mask, 0-255: darker parts of the mask hide the drawable. */
  value: number;
  /** Width of the soft band above the threshold, 0-255. */
  vague: number;
}

export interface MaskBundle extends Omit<MaskRecord, "source"> {
  source: string | undefined;
}

/** A mask image that cuts a drawable or reveals it by a threshold. */
export class Mask implements MaskRecord {
  ox!: number;
  oy!: number;
  source!: Bitmap | Video | null;
  type!: number;
  value!: number;
  vague!: number;

  /** Takes the numbers of the record; the source is set by whoever loads it. */
  constructor(record?: Partial<Omit<MaskRecord, "source">> | null) {
    this.set(record && { ...record, source: null });
  }

  /** Becomes a copy of another mask, its source included; without one, a mask that masks nothing. */
  set(mask?: Partial<MaskRecord> | null): void {
    this.ox = mask?.ox ?? 0;
    this.oy = mask?.oy ?? 0;
    this.source = mask?.source ?? null;
    this.type = mask?.type ?? 0;
    this.value = mask?.value ?? 0;
    this.vague = mask?.vague ?? 0;
  }

  /** A movie that was saved with its mask goes on in it. */
  onDataBundleRestore(): void {
    if (this.source instanceof Video) this.source.shownBy.add(this);
  }

  /** The fields, with the path of the mask image in place of the image. */
  toDataBundle(): MaskBundle {
    const { ox, oy, type, value, vague } = this;
    return { ox, oy, type, value, vague, source: this.source?.filePath };
  }

  static fromObject(record: Partial<Omit<MaskRecord, "source">>): Mask {
    return new Mask(record);
  }
}
