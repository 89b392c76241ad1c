import { Color } from "../platform/Color";

export interface MotionBlurRecord {
  enabled?: boolean;
  dissolveSpeed?: number;
  delay?: number;
  opacity?: number;
}

/** Settings of a sprite's trail of fading copies. */
export class MotionBlur {
  enabled!: boolean;
  /** Opacity that a copy loses each frame. */
  dissolveSpeed!: number;
  /** Frames between two copies. */
  delay!: number;
  /** Opacity of a new copy, 0-255. */
  opacity!: number;
  /** Colour mixed into the copies. */
  color: Color = new Color(0, 0, 0, 0);

  constructor(record?: MotionBlurRecord | null) {
    this.set(record);
  }

  /** Takes over the record; what it lacks gets its default. */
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
