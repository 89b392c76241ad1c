export interface ToneRecord {
  red: number;
  green: number;
  blue: number;
  grey: number;
}

/**
 * Shifts the colour channels of a picture (-255 to 255) and takes colour out of it (`grey` 0 to 255). What a record
 * leaves out is 0.
 */
export class Tone {
  /** Changes nothing. Shared, never to be changed. */
  static readonly NORMAL = new Tone();

  red = 0;
  green = 0;
  blue = 0;
  grey = 0;

  /** Neutral, or as `set` with the same arguments. */
  constructor(red?: number | Partial<ToneRecord> | null, green?: number, blue?: number, grey?: number) {
    if (typeof red === "number") this.set(red, green ?? 0, blue ?? 0, grey ?? 0);
    else if (red) this.set(red, green);
  }

  static compare(a: ToneRecord, b: ToneRecord): boolean {
    return a.red === b.red && a.green === b.green && a.blue === b.blue && a.grey === b.grey;
  }

  static fromArray([red, green, blue, grey]: number[]): Tone {
    return new Tone(red, green, blue, grey);
  }

  static fromObject(tone: Partial<ToneRecord>): Tone {
    return new Tone(tone);
  }

  /** Takes four values, or another tone whose grey a second argument may replace. */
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
