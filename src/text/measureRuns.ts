import type { Font, FontRecord, TextSize } from "../engine/graphics/Font";
import { applyFormatCode, linkLook } from "./formatting";
import { findIcon } from "./icons";
import type { LineBreaking } from "./lineBreaking";
import { RendererToken } from "./RendererToken";
import { measureRuby } from "./rubyText";
import type { TextCode, TextPiece } from "./textCodes";

/** A measured word or code, and whether a line may break before it. */
export interface Run {
  token: RendererToken;
  height: number;
  descent: number;
  startsWord: boolean;
  isLineBreak: boolean;
}

const NO_SIZE: TextSize = { width: 0, height: 0 };

/**
 * Measures the pieces of a text, each in the look that the codes before it give. `cut` cuts them into words where lines
 * may break. The font has its first look again afterwards.
 */
export function measureRuns(
  pieces: TextPiece[],
  font: Font,
  breaking: LineBreaking | null,
  cut: (text: string) => string[],
  maxWidth: number,
): Run[] {
  const firstFormat = font.toDataBundle();
  const measurer = new RunMeasurer(font, firstFormat, breaking, cut, maxWidth);
  for (const piece of pieces) {
    if (piece === "\n") measurer.addLineBreak();
    else if (typeof piece === "string") measurer.addText(piece);
    else measurer.addCode(piece);
  }
  font.set(firstFormat);
  return measurer.runs;
}

class RunMeasurer {
  runs: Run[] = [];
  private format: FontRecord;
  private formatBeforeLink: FontRecord;
  /** Of the text right before; empty where a line may break in any case. */
  private lastCharacter = "";

  constructor(
    private font: Font,
    private firstFormat: FontRecord,
    private breaking: LineBreaking | null,
    private cut: (text: string) => string[],
    private maxWidth: number,
  ) {
    this.format = this.formatBeforeLink = firstFormat;
  }

  addLineBreak(): void {
    this.add(new RendererToken(null, "\n"), { width: 0, height: this.font.lineHeight }, true);
    this.runs.at(-1)!.isLineBreak = true;
    this.lastCharacter = "";
  }

  addText(text: string): void {
    const { breaking, font } = this;
    for (const [place, word] of this.cut(text).entries()) {
      const size = font.measureTextPlain(word);
      if (breaking?.cutsLongWords && size.width > this.maxWidth) {
        for (const character of word) this.addWord(character, font.measureTextPlain(character), true);
      } else {
        const startsWord =
          place > 0 || !this.lastCharacter || breaking?.mayBreak(this.lastCharacter, word.charAt(0)) === true;
        this.addWord(word, size, startsWord);
      }
    }
  }

  private addWord(word: string, size: TextSize, startsWord: boolean): void {
    this.add(new RendererToken(null, word, this.format), size, startsWord);
    this.lastCharacter = word.slice(-1);
  }

  /** Formats are in the looks of the words; of the other codes only icons and ruby texts take room. */
  addCode(textCode: TextCode): void {
    const { font } = this;
    const { code, value } = textCode;
    if (applyFormatCode(font, textCode, this.firstFormat.size)) {
      this.format = font.toDataBundle();
      return;
    }
    if (code === "SLK") this.changeLinkLook(value);
    const size = code === "A" ? findIcon(value) : code === "RT" ? measureRuby(value, font) : null;
    this.add(new RendererToken(code, value, this.format), size ?? NO_SIZE, size !== null);
    if (size) this.lastCharacter = "";
  }

  /** The text of a link has a look of its own; behind it the one before comes back. */
  private changeLinkLook(value: string | number): void {
    if (value === "E") {
      this.font.set(this.formatBeforeLink);
    } else {
      this.formatBeforeLink = this.format;
      this.font.set(linkLook(value, this.format));
    }
    this.format = this.font.toDataBundle();
  }

  private add(token: RendererToken, { width, height }: TextSize, startsWord: boolean): void {
    token.width = width;
    const { lineHeight, letterAscent } = this.font;
    const descent = height > 0 ? lineHeight - letterAscent : 0;
    this.runs.push({ token, height, descent, startsWord, isLineBreak: false });
  }
}
