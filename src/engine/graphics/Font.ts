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

/** What has to be equal, beside the colours, for two texts to look the same. */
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
 * How text looks, and how much room it takes. The face is one of the platform, one that the game ships, or a bitmap
 * font, whose glyphs are pictures of their own size. A face that is not there is replaced by a similar one. A colour
 * that is assigned is copied.
 */
export class Font {
  static defaultName = "Courier";
  /** In pixels; start-up fits it to the screen. */
  static defaultSize = 18;
  /** The rest of a default font's look; a game may change it before its bitmaps are made. */
  static defaultBold = false;
  static defaultItalic = false;
  static defaultUnderline = false;
  static defaultStrikeThrough = false;
  static defaultBorder = false;
  static defaultShadow = false;
  /** What texts without a colour of their own have. */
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
  /** An outline around the text. */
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

  /** Whether text can be written with a face of that name: always, since others stand in. */
  static exists(_name?: string): boolean {
    return true;
  }

  /**
   * Makes the fonts that the game ships usable and tells whether that failed; then others stand in. Nobody waits here
   * for bitmap fonts: those who write in them do.
   */
  static loadCustomFonts(callback: (hasFailed: boolean) => void): void {
    const finish = (error?: Error): void => {
      if (error) console.error(`[Font] ${error.message}; other faces stand in`);
      clearFontMetrics();
      callback(error !== undefined);
    };
    BitmapFontFace.loadAll();
    loadWebFonts().then(() => finish(), finish);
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
    this.name_ = name;
    this.update();
  }

  /** Takes the glyphs of the bitmap font of its name, if the game has one by now. */
  update(): void {
    this.face = BitmapFontFace.load(this.name_);
  }

  /** In pixels; a bitmap font has the size of its glyphs. */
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

  /** Distance from the top of a line to its baseline. */
  get ascent(): number {
    return (this.glyphs?.metrics ?? measureMetrics(this.toString())).ascent;
  }

  get height(): number {
    return (this.glyphs?.metrics ?? measureMetrics(this.toString())).height;
  }

  /** Distance from the baseline to the bottom of a line. */
  get descent(): number {
    return this.height - this.ascent;
  }

  /** Distance from the place where a text is written to its baseline. */
  get letterAscent(): number {
    if (this.glyphs) return this.ascent;
    return measureLetterAscent(this.name_, this.size_, measureMetrics(this.toString()));
  }

  /** Height of a line, its outline included. */
  get lineHeight(): number {
    const hasOutline = this.border && !this.glyphs;
    return this.height + (hasOutline ? this.borderSize : 0);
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
    const [character = ""] = text;
    if (this.glyphs) return this.glyphs.measureChar(character);
    const outline = this.border ? 2 * (this.borderSize - 1) : 0;
    return { width: measureWidth(this.toString(), character) + outline, height: this.lineHeight };
  }

  /** Takes over the look of another font or of a record; what it lacks stays. Shadow offsets are not copied. */
  set(look: Partial<FontRecord>): void {
    this.name = look.name ?? this.name;
    this.size = look.size ?? this.size_;
    this.bold = look.bold ?? this.bold;
    this.italic = look.italic ?? this.italic;
    this.smallCaps = look.smallCaps ?? this.smallCaps;
    this.underline = look.underline ?? this.underline;
    this.strikeThrough = look.strikeThrough ?? this.strikeThrough;
    this.border = look.border ?? this.border;
    this.borderSize = look.borderSize ?? this.borderSize;
    this.shadow = look.shadow ?? this.shadow;
    if (look.color) this.color_.setFromObject(look.color);
    if (look.borderColor) this.borderColor_.setFromObject(look.borderColor);
    if (look.shadowColor) this.shadowColor_.setFromObject(look.shadowColor);
  }

  /** The same for a record of a saved game. */
  restore(record: Partial<FontRecord>): void {
    this.set(record);
  }

  /** Whether text in the other font looks the same. */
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

  /** The font as a raster canvas takes it, with the faces that stand in for a missing one. */
  toString(): string {
    const style = `${this.italic ? "italic" : ""} ${this.bold ? "bold" : ""} ${this.smallCaps ? "small-caps" : ""}`;
    return `${style} ${this.size_}px ${withFallback(this.name_)}`;
  }

  onDataBundleRestore(): void {
    this.update();
  }
}
