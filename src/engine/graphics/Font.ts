import { Color, type ColorRecord } from "../platform/Color";
import { BitmapFontFace } from "./BitmapFontFace";
import {
  clearFontMetrics,
  measureLetterAscent,
  measureMetrics,
  measureWidth,
  withFallback,
} from "./fontMeasuring";
import { loadWebFonts } from "./webFonts";

/** Text style in the game's data and in saved games. */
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

/** Fields that `compare` checks, besides the colours. */
const COMPARED_FIELDS = [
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

/**
 * A text style that can also measure text. The font may be installed on the device, shipped with the game, or a bitmap
 * font of fixed size. A missing font is replaced by a similar one. Colours are copied when they are assigned.
 */
export class Font {
  static defaultName = "Courier";
  /** Default size in pixels. Start-up adapts it to the height of the screen. */
  static defaultSize = 18;
  /** Default text style of new bitmaps. A game may change the `default…` fields before it creates bitmaps. */
  static defaultBold = false;
  static defaultItalic = false;
  static defaultUnderline = false;
  static defaultStrikeThrough = false;
  static defaultBorder = false;
  static defaultShadow = false;
  static defaultColor: Color = new Color(255, 255, 255, 255);
  static defaultBorderColor: Color = new Color(0, 0, 0, 255);
  static defaultShadowColor: Color = new Color(0, 0, 0, 128);
  static objectCodecBlackList = ["face"];

  name_ = "";
  size_ = 0;
  bold = false;
  italic = false;
  smallCaps = false;
  underline = false;
  strikeThrough = false;
  /** Whether the text has an outline. */
  border = false;
  borderSize = 4;
  shadow = false;
  shadowOffsetX = 1;
  shadowOffsetY = 1;
  private readonly color_: Color = new Color(255, 255, 255, 255);
  private readonly borderColor_: Color = new Color(0, 0, 0, 255);
  private readonly shadowColor_: Color = new Color(0, 0, 0, 128);
  private face: BitmapFontFace | null = null;

  constructor(name?: string | Partial<FontRecord> | null, size = 0) {
    if (typeof name === "string") {
      this.name = name;
      this.size = size;
    } else if (name) {
      this.set(name);
    }
  }

  static createDefault(): Font {
    const font = new Font(Font.defaultName, Font.defaultSize);
    font.bold = Font.defaultBold;
    font.italic = Font.defaultItalic;
    font.underline = Font.defaultUnderline;
    font.strikeThrough = Font.defaultStrikeThrough;
    font.border = Font.defaultBorder;
    font.shadow = Font.defaultShadow;
    font.color = Font.defaultColor;
    font.borderColor = Font.defaultBorderColor;
    font.shadowColor = Font.defaultShadowColor;
    return font;
  }

  /** Always true, because a missing font is replaced by a similar one. */
  static exists(_name?: string): boolean {
    return true;
  }

  /**
   * Loads the game's fonts, then calls `callback`. Does not wait for bitmap fonts or very slow web fonts. `hasFailed`
   * means that fallback fonts are used.
   */
  static loadCustomFonts(callback: (hasFailed: boolean) => void): void {
    const finish = (error?: Error): void => {
      if (error) console.error(`[Font] ${error.message}; fallback fonts are used`);
      clearFontMetrics();
      callback(error !== undefined);
    };
    BitmapFontFace.loadAll();
    loadWebFonts().then(() => finish(), finish);
  }

  /**
   * Glyphs of a bitmap font. Null for other fonts, and for a bitmap font that is still loading or has failed to load.
   */
  get glyphs(): BitmapFontFace | null {
    return this.face?.isReady ? this.face : null;
  }

  /** False only while a bitmap font is loading. After a failed load, a fallback font is used. */
  get loaded(): boolean {
    return this.face?.loaded ?? true;
  }

  get name(): string {
    return this.name_;
  }

  set name(name: string) {
    this.name_ = name;
    this.update();
  }

  /** Looks up whether `name` is a bitmap font. Call it again if the game's list of fonts has changed. */
  update(): void {
    this.face = BitmapFontFace.load(this.name_);
  }

  /** Size in pixels. A loaded bitmap font has the size of its glyphs. */
  get size(): number {
    return this.glyphs?.size ?? this.size_;
  }

  set size(size: number) {
    this.size_ = size;
  }

  get color(): Color {
    return this.color_;
  }

  set color(color: ColorRecord) {
    this.color_.set(color);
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

  /** Distance from the top of a line to its baseline, in pixels. */
  get ascent(): number {
    return (this.glyphs?.metrics ?? measureMetrics(this.toString())).ascent;
  }

  get height(): number {
    return (this.glyphs?.metrics ?? measureMetrics(this.toString())).height;
  }

  /** Distance from the baseline to the bottom of a line, in pixels. */
  get descent(): number {
    return this.height - this.ascent;
  }

  /** Distance in pixels from the em square's top, the y position of a drawn text, to the baseline. */
  get letterAscent(): number {
    if (this.glyphs) return this.ascent;
    return measureLetterAscent(this.name_, this.size_, measureMetrics(this.toString()));
  }

  /** Height of a line including its outline. */
  get lineHeight(): number {
    const hasOutline = this.border && !this.glyphs;
    return this.height + (hasOutline ? this.borderSize : 0);
  }

  /** Measures a text in whole pixels. */
  measureText(text: string): TextSize {
    const { width, height } = this.measureTextPlain(text);
    return { width: Math.round(width), height: Math.round(height) };
  }

  /** Like `measureText`, but not rounded. */
  measureTextPlain(text: string): TextSize {
    if (this.glyphs) return this.glyphs.measureText(text);
    return { width: measureWidth(this.toString(), text), height: this.lineHeight };
  }

  /** Measures the first character of `text`, including its outline. */
  measureChar(text: string): TextSize {
    const [character = ""] = text;
    if (this.glyphs) return this.glyphs.measureChar(character);
    const outline = this.border ? 2 * (this.borderSize - 1) : 0;
    return { width: measureWidth(this.toString(), character) + outline, height: this.lineHeight };
  }

  /** Copies the style of another font or a record. Missing fields and the shadow offsets stay unchanged. */
  set(style: Partial<FontRecord>): void {
    this.name = style.name ?? this.name;
    this.size = style.size ?? this.size_;
    this.bold = style.bold ?? this.bold;
    this.italic = style.italic ?? this.italic;
    this.smallCaps = style.smallCaps ?? this.smallCaps;
    this.underline = style.underline ?? this.underline;
    this.strikeThrough = style.strikeThrough ?? this.strikeThrough;
    this.border = style.border ?? this.border;
    this.borderSize = style.borderSize ?? this.borderSize;
    this.shadow = style.shadow ?? this.shadow;
    if (style.color) this.color_.setFromObject(style.color);
    if (style.borderColor) this.borderColor_.setFromObject(style.borderColor);
    if (style.shadowColor) this.shadowColor_.setFromObject(style.shadowColor);
  }

  /** Alias of `set`, for records of saved games. */
  restore(record: Partial<FontRecord>): void {
    this.set(record);
  }

  /** Whether both fonts have the same style. */
  compare(other: Font | null | undefined): boolean {
    if (!other) return false;
    return (
      COMPARED_FIELDS.every((field) => this[field] === other[field]) &&
      this.color.equals(other.color) &&
      this.borderColor.equals(other.borderColor) &&
      this.shadowColor.equals(other.shadowColor)
    );
  }

  toDataBundle(): FontRecord {
    const { name, size, bold, italic, underline, strikeThrough, smallCaps, border, borderSize, shadow } =
      this;
    return {
      ...{ name, size, bold, italic, underline, strikeThrough, smallCaps, border, borderSize, shadow },
      color: new Color(this.color),
      borderColor: new Color(this.borderColor),
      shadowColor: new Color(this.shadowColor),
    };
  }

  /** CSS font value for a 2D canvas, including fallback fonts. */
  toString(): string {
    const style = `${this.italic ? "italic" : ""} ${this.bold ? "bold" : ""} ${this.smallCaps ? "small-caps" : ""}`;
    return `${style} ${this.size_}px ${withFallback(this.name_)}`;
  }

  onDataBundleRestore(): void {
    this.update();
  }
}
