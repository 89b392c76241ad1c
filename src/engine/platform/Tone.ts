export interface ToneRecord {
  red: number;
  green: number;
  blue: number;
  grey: number;
}

/**
 * Shifts the colour channels of a picture (-255 to 255) and removes colour (`grey`, 0 to 255). Omitted fields of a
 * record are 0.
 */
export class Tone {
  /** Tone without any effect. Shared by all callers: do not change it. */
  static readonly NORMAL = new Tone();

  red = 0;
  green = 0;
  blue = 0;
  grey = 0;

  /** Creates a tone from the same arguments as `set`. Without arguments, the tone has no effect. */
  constructor(red?: number | Partial<ToneRecord> | null, green?: number, blue?: number, grey?: number) {
    if (typeof red === "number") this.set(red, green ?? 0, blue ?? 0, grey ?? 0);
    else if (red) this.set(red, green);
  }

  /** Whether two tones are equal. */
  static compare(a: ToneRecord, b: ToneRecord): boolean {
    return a.red === b.red && a.green === b.green && a.blue === b.blue && a.grey === b.grey;
  }

  static fromArray([red, green, blue, grey]: number[]): Tone {
    return new Tone(red, green, blue, grey);
  }

  static fromObject(tone: Partial<ToneRecord>): Tone {
    return new Tone(tone);
  }

  /** Sets all four values, or copies them from `tone`. If given, `grey` replaces the grey of `tone`. */
  set(tone: Partial<ToneRecord>, grey?: number): void;
  set(red: number, green: number, blue: number, grey: number): void;
  set(first: number | Partial<ToneRecord>, second?: number, blue = 0, grey = 0): void {
    if (typeof first === "object") {
      this.set(first.red ?? 0, first.green ?? 0, first.blue ?? 0, second ?? first.grey ?? 0);
      return;
    }
    this.red = first;
    this.green = second ?? 0;
    this.blue = blue;
    this.grey = grey;
  }

  setFromObject(tone: Partial<ToneRecord>): void {
    this.set(tone);
  }
}
