import { Color, type ColorRecord } from "../platform/Color";
import { BitmapFontFace } from "./BitmapFontFace";
import { type FontMetrics, measureMetrics, measureWidth, withSubstitutes } from "./fontMeasuring";
import { loadWebFonts } from "./webFonts";

/** The look of a text, as records and saved styles hold it. */
export interface FontRecord {
  name: string;
  size: number;
  bold: boolean;
  italic: boolean;
  underline: boolean;
  strikeThrough: boolean;
  smallCaps: boolean;
  color: ColorRecord;
  border: boolean;
  borderColor: ColorRecord;
  borderSize: number;
  shadow: boolean;
  shadowColor: ColorRecord;
}

export interface TextSize {
  width: number;
  height: number;
}

/**
 * How text looks, and how much room it takes. The face is one of the platform, one that the game ships, or a bitmap
 * font, whose glyphs are pictures of their own size. A face that is not there is replaced by a similar one.
 */
export class Font {
  static defaultName = "Courier";
  /** In pixels; start-up fits it to the screen. */
  static defaultSize = 18;
  static defaultBold = false;
  static defaultItalic = false;
  static defaultUnderline = false;
  static defaultStrikeThrough = false;
  static defaultShadow = false;
  static defaultBorder = false;
  static defaultColor: Color = new Color(255, 255, 255, 255);
  static defaultBorderColor: Color = new Color(0, 0, 0, 255);
  static defaultShadowColor: Color = new Color(0, 0, 0, 128);
  static objectCodecBlackList = ["metrics", "description", "face"];

  name_ = "";
  size_ = 0;
  bold_ = false;
  italic_ = false;
  smallCaps_ = false;
  underline = false;
  strikeThrough = false;
  color: Color = new Color(255, 255, 255, 255);
  /** An outline around the text. */
  border = false;
  borderSize = 4;
  borderColor_: Color = new Color(0, 0, 0, 255);
  shadow = false;
  shadowColor_: Color = new Color(0, 0, 0, 128);
  shadowOffsetX = 1;
  shadowOffsetY = 1;

  private metrics: FontMetrics | null = null;
  private description: string | null = null;
  private face: BitmapFontFace | null = null;

  constructor(name?: string | Partial<FontRecord> | null, size?: number) {
    if (typeof name === "string") {
      this.name_ = name;
      this.size_ = size ?? 0;
    } else if (name) {
      this.set(name);
    }
    this.face = BitmapFontFace.load(this.name_);
  }

  static createDefault(): Font {
    const font = new Font(Font.defaultName, Font.defaultSize);
    font.bold_ = Font.defaultBold;
    font.italic_ = Font.defaultItalic;
    font.underline = Font.defaultUnderline;
    font.strikeThrough = Font.defaultStrikeThrough;
    font.shadow = Font.defaultShadow;
    font.border = Font.defaultBorder;
    font.color.set(Font.defaultColor);
    font.borderColor_.set(Font.defaultBorderColor);
    font.shadowColor_.set(Font.defaultShadowColor);
    return font;
  }

  /** Makes the fonts that the game ships usable and tells whether that failed; then others stand in. */
  static loadCustomFonts(callback: (hasFailed: boolean) => void): void {
    loadWebFonts().then(
      () => callback(false),
      (error: Error) => {
        console.error(`[Font] ${error.message}; other faces stand in`);
        callback(true);
      },
    );
  }

  /** The glyphs of a bitmap font once they have loaded. */
  get glyphs(): BitmapFontFace | null {
    return this.face?.isReady ? this.face : null;
  }

  /** False while the glyphs of a bitmap font are loading; ones that cannot be read count as loaded. */
  get loaded(): boolean {
    return this.face?.loaded ?? true;
  }

  get name(): string {
    return this.name_;
  }

  set name(name: string) {
    if (name === this.name_) return;
    this.name_ = name;
    this.face = BitmapFontFace.load(name);
    this.forgetMetrics();
  }

  /** In pixels; a bitmap font has the size of its glyphs. */
  get size(): number {
    return this.glyphs?.size ?? this.size_;
  }

  set size(size: number) {
    if (size === this.size_) return;
    this.size_ = size;
    this.forgetMetrics();
  }

  get bold(): boolean {
    return this.bold_;
  }

  set bold(bold: boolean) {
    if (bold === this.bold_) return;
    this.bold_ = bold;
    this.forgetMetrics();
  }

  get italic(): boolean {
    return this.italic_;
  }

  set italic(italic: boolean) {
    if (italic === this.italic_) return;
    this.italic_ = italic;
    this.forgetMetrics();
  }

  get smallCaps(): boolean {
    return this.smallCaps_;
  }

  set smallCaps(smallCaps: boolean) {
    if (smallCaps === this.smallCaps_) return;
    this.smallCaps_ = smallCaps;
    this.forgetMetrics();
  }

  get borderColor(): Color {
    return this.borderColor_;
  }

  set borderColor(color: ColorRecord) {
    this.borderColor_.set(color);
  }

  get shadowColor(): Color {
    return this.shadowColor_;
  }

  set shadowColor(color: ColorRecord) {
    this.shadowColor_.set(color);
  }

  /** Distance from the top of a line to its baseline. */
  get ascent(): number {
    return this.measured().ascent;
  }

  get height(): number {
    return this.measured().height;
  }

  /** Distance from the baseline to the bottom of a line. */
  get descent(): number {
    return this.height - this.ascent;
  }

  /** Height of a line, its outline included. */
  get lineHeight(): number {
    const hasBorder = this.border && !this.glyphs;
    return this.height + (hasBorder ? this.borderSize : 0);
  }

  /** In whole pixels. */
  measureText(text: string): TextSize {
    const { width, height } = this.measureTextPlain(text);
    return { width: Math.round(width), height: Math.round(height) };
  }

  /** As `measureText`, not rounded. */
  measureTextPlain(text: string): TextSize {
    if (this.glyphs) return this.glyphs.measureText(text);
    return { width: measureWidth(this.toString(), text), height: this.lineHeight };
  }

  /** Room for the first character, its outline included. */
  measureChar(text: string): TextSize {
    const character = text.slice(0, 1);
    if (this.glyphs) return this.glyphs.measureChar(character);
    const outline = this.border ? 2 * (this.borderSize - 1) : 0;
    return { width: measureWidth(this.toString(), character) + outline, height: this.lineHeight };
  }

  /** Takes over the look of another font or of a record; what it lacks stays. Shadow offsets are not copied. */
  set(look: Partial<FontRecord>): void {
    this.name = look.name ?? this.name;
    this.size = look.size ?? this.size;
    this.bold = look.bold ?? this.bold;
    this.italic = look.italic ?? this.italic;
    this.smallCaps = look.smallCaps ?? this.smallCaps;
    this.underline = look.underline ?? this.underline;
    this.strikeThrough = look.strikeThrough ?? this.strikeThrough;
    this.border = look.border ?? this.border;
    this.borderSize = look.borderSize ?? this.borderSize;
    this.shadow = look.shadow ?? this.shadow;
    this.color.setFromObject(look.color ?? {});
    this.borderColor_.setFromObject(look.borderColor ?? {});
    this.shadowColor_.setFromObject(look.shadowColor ?? {});
  }

  /** The same for a record of a saved game. */
  restore(record: Partial<FontRecord>): void {
    this.set(record);
  }

  /** Whether text in the other font looks the same. */
  compare(other: Font | null | undefined): boolean {
    if (!other) return false;
    return (
      LOOK_FIELDS.every((field) => this[field] === other[field]) &&
      this.color.equals(other.color) &&
      this.borderColor_.equals(other.borderColor_) &&
      this.shadowColor_.equals(other.shadowColor_)
    );
  }

  toDataBundle(): FontRecord {
    const { name, size, bold, italic, underline, strikeThrough, smallCaps } = this;
    const { border, borderSize, shadow } = this;
    const style = {
      name,
      size,
      bold,
      italic,
      underline,
      strikeThrough,
      smallCaps,
      border,
      borderSize,
      shadow,
    };
    return {
      ...style,
      color: new Color(this.color),
      borderColor: new Color(this.borderColor_),
      shadowColor: new Color(this.shadowColor_),
    };
  }

  /** The font as a raster canvas takes it, with the faces that stand in for a missing one. */
  toString(): string {
    this.description ??= [
      this.italic_ ? "italic" : "",
      this.bold_ ? "bold" : "",
      this.smallCaps_ ? "small-caps" : "",
      `${this.size_}px`,
      withSubstitutes(this.name_),
    ].join(" ");
    return this.description;
  }

  /** A face that loaded after the font was measured has other sizes. */
  onDataBundleRestore(): void {
    this.face = BitmapFontFace.load(this.name_);
    this.forgetMetrics();
  }

  private measured(): FontMetrics {
    if (this.glyphs) return this.glyphs.metrics;
    this.metrics ??= measureMetrics(this.toString());
    return this.metrics;
  }

  private forgetMetrics(): void {
    this.metrics = this.description = null;
  }
}

const LOOK_FIELDS = [
  "name",
  "size",
  "bold",
  "italic",
  "smallCaps",
  "underline",
  "strikeThrough",
  "border",
  "borderSize",
  "shadow",
  "shadowOffsetX",
  "shadowOffsetY",
] as const;
