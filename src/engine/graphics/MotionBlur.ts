import { Color } from "../platform/Color";

export interface MotionBlurRecord {
  enabled?: boolean;
  dissolveSpeed?: number;
  delay?: number;
  opacity?: number;
}

/** Settings of the fading copies that a moving sprite leaves behind. */
export class MotionBlur {
  enabled!: boolean;
  /** Opacity that a copy loses in each frame. */
  dissolveSpeed!: number;
  /** Frames between two copies. */
  delay!: number;
  /** Opacity of a new copy, 0-255. */
  opacity!: number;
  /** Colour that is blended over the copies. */
  color: Color = new Color(0, 0, 0, 0);

  constructor(record?: MotionBlurRecord | null) {
    this.set(record);
  }

  /** Copies the record. Missing fields get their default values. */
  set(record?: MotionBlurRecord | null): void {
    this.enabled = record?.enabled ?? false;
    this.dissolveSpeed = record?.dissolveSpeed ?? 3;
    this.delay = record?.delay ?? 2;
    this.opacity = record?.opacity ?? 100;
    this.color.set(0, 0, 0, 0);
  }

  toDataBundle(): Required<MotionBlurRecord> & { color: Color } {
    const { enabled, dissolveSpeed, delay, opacity, color } = this;
    return { enabled, dissolveSpeed, delay, opacity, color };
  }

  static fromObject(record: MotionBlurRecord): MotionBlur {
    return new MotionBlur(record);
  }
}
