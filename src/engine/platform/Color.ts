export interface ColorRecord {
  red: number;
  green: number;
  blue: number;
  alpha: number;
}

type Channels = [red: number, green: number, blue: number];

/** Factor that converts an alpha from 0-255 to 0-1, as in CSS. */
const UNIT = 0.00392156862745;

/** Colour with four channels from 0 to 255. An alpha of 255 is opaque. Values are neither rounded nor limited. */
export class Color {
  /** Constants that all callers share. Do not change them. */
  static readonly TRANSPARENT = new Color(0, 0, 0, 0);
  static readonly BLACK = new Color(0, 0, 0, 255);
  static readonly WHITE = new Color(255, 255, 255, 255);

  red = 255;
  green = 255;
  blue = 255;
  alpha = 255;

  /** Creates opaque white, a copy of another colour, or a colour with the given channels. */
  constructor(red?: number | Partial<ColorRecord> | null, green?: number, blue?: number, alpha?: number) {
    if (red !== undefined) this.set(red, green, blue, alpha);
  }

  /** Whether two colours are equal. False if one is missing. */
  static compare(a: ColorRecord | null | undefined, b: ColorRecord | null | undefined): boolean {
    if (!a || !b) return false;
    return a.red === b.red && a.green === b.green && a.blue === b.blue && a.alpha === b.alpha;
  }

  static fromArray([red, green, blue, alpha]: number[]): Color {
    return new Color(red, green, blue, alpha);
  }

  /** Creates a colour. An omitted alpha is 255, and other omitted channels are 0. */
  static fromObject(color: Partial<ColorRecord>): Color {
    return new Color(color);
  }

  /** Sets all channels. Null means opaque white. An omitted alpha is unchanged, and other omitted channels become 0. */
  set(red: number | Partial<ColorRecord> | null = null, green = 0, blue = 0, alpha = this.alpha): void {
    if (typeof red === "object") {
      const color = red ?? Color.WHITE;
      this.set(color.red ?? 0, color.green, color.blue, color.alpha);
      return;
    }
    this.red = red;
    this.green = green;
    this.blue = blue;
    this.alpha = alpha;
  }

  setFromArray([red, green, blue, alpha]: number[]): void {
    this.set(red, green, blue, alpha);
  }

  /** Sets the given channels. Omitted channels are unchanged. */
  setFromObject({ red, green, blue, alpha }: Partial<ColorRecord>): void {
    this.set(red ?? this.red, green ?? this.green, blue ?? this.blue, alpha ?? this.alpha);
  }

  equals(other: ColorRecord): boolean {
    return Color.compare(this, other);
  }

  toString(): string {
    return `rgba(${this.red}, ${this.green}, ${this.blue}, ${this.alpha})`;
  }

  /** Returns the colour as CSS, for a 2D canvas. */
  toFillStyle(): string {
    return `rgba(${this.red}, ${this.green}, ${this.blue}, ${this.alpha * UNIT})`;
  }

  /** Returns the hue in degrees, from 0 to below 360, and saturation and lightness from 0 to 1. */
  static rgbToHsl(red: number, green: number, blue: number): { h: number; s: number; l: number } {
    const [r, g, b] = [red / 255, green / 255, blue / 255];
    const max = Math.max(r, g, b);
    const min = Math.min(r, g, b);
    const range = max - min;
    const l = (max + min) / 2;
    if (range === 0) return { h: 0, s: 0, l };
    let h: number;
    if (max === r) h = (((g - b) / range) * 60 + 360) % 360;
    else if (max === g) h = 60 * ((b - r) / range + 2);
    else h = 60 * ((r - g) / range + 4);
    return { h, s: range / (1 - Math.abs(2 * l - 1)), l };
  }

  /** Returns the channels as integers from 0 to 255. */
  static hslToRgb(h: number, s: number, l: number): { r: number; g: number; b: number } {
    const chroma = (1 - Math.abs(2 * l - 1)) * s;
    const second = chroma * (1 - Math.abs(((h / 60) % 2) - 1));
    const last: Channels = [chroma, 0, second];
    const sectors: Channels[] = [
      [chroma, second, 0],
      [second, chroma, 0],
      [0, chroma, second],
      [0, second, chroma],
      [second, 0, chroma],
    ];
    const [r, g, b] = sectors[Math.floor(h / 60)] ?? last;
    const offset = l - chroma / 2;
    const channel = (value: number): number => Math.max(0, Math.floor(255 * (value + offset)));
    return { r: channel(r), g: channel(g), b: channel(b) };
  }
}
