import { applyShifts } from "../animation/objectShift";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { CallBack } from "../engine/platform/CallBack";
import { GameManager, Graphics } from "../services";
import { Component_MessagePage } from "./Component_MessagePage";
import type { ShownLine } from "./LineSprites";
import { isVisibleCode, runMessageCode } from "./messageCodes";
import { undoFade } from "./messageFading";
import { addLinkArea } from "./messageLinks";
import type { RendererTextLine } from "./RendererTextLine";
import type { RendererToken } from "./RendererToken";

/** What a message does at the moment. */
export const TypingPhase = {
  /** Nothing is typed; the last message may still stand there. */
  IDLE: 0,
  TYPING: 1,
  /** A code makes a pause. */
  PAUSED: 2,
  /** A code waits for a tap. */
  AWAITING_TAP: 3,
  /** The page is full, or the message complete. */
  PAGE_END: 4,
  /** The page fades out for the next one. */
  TURNING: 5,
} as const;

/**
 * Types a message out in the area of its control, character by character, and carries out the text codes on the way.
 * What does not fit follows on further pages. The work for a character depends on the width of the area, not on the
 * length of the text.
 */
export class Component_MessageTextRenderer extends Component_MessagePage {
  /** Earlier builds saved this handler by another name. */
  static formerHandlers = { onBatchDisappear: "onPageGone" };

  phase: number = TypingPhase.IDLE;
  /** Frames for a character; 0 writes all at once. */
  speed = 1;
  /** Passes over the message without any wait. */
  isSkipping = false;
  /** Writes all that follows at once, up to the next wait. */
  drawImmediately = false;
  /** A full page waits for the player. */
  waitAtEnd = true;
  /** What waits for the player goes on by itself after so many frames. Null leaves that to them, and to `waitAtEnd`. */
  autoContinueFrames: number | null = null;

  /** The message that is typed, on all its pages. */
  lines: RendererTextLine[] = [];
  /** The line under way, and the first one of the next page. */
  lineIndex = 0;
  pageEnd = 0;
  framesToNextCharacter = 0;
  waitCounter = 0;

  get isRunning(): boolean {
    return this.phase !== TypingPhase.IDLE;
  }

  /** Whether the typing rests, for a moment or until the player acts. */
  get isWaiting(): boolean {
    const { PAUSED, AWAITING_TAP, PAGE_END } = TypingPhase;
    return this.phase === PAUSED || this.phase === AWAITING_TAP || this.phase === PAGE_END;
  }

  get hasMorePages(): boolean {
    return this.nextPageStart >= 0;
  }

  /** The line that the next page begins with, or -1. Blank ones behind a full page are passed over. */
  private get nextPageStart(): number {
    return this.lines.findIndex((line, index) => index >= this.pageEnd && !isBlank(line));
  }

  /** Frames that typing the whole message takes, with its pauses. */
  calculateDuration(): number {
    const tokens = this.lines.flatMap(({ content }) => content);
    return tokens.reduce((frames, { code, value }) => {
      if (code === null) return frames + String(value).length * this.speed;
      return code === "W" ? frames + ((Number(value) || 0) / 1000) * Graphics.frameRate : frames;
    }, 0);
  }

  /** Most codes are carried out when the typing reaches them. */
  override processControlToken(token: RendererToken, formattingOnly = false): void {
    super.processControlToken(token, formattingOnly);
    if (!formattingOnly) runMessageCode(this, token);
  }

  /** Icons move: they are objects of their own. */
  override drawControlToken(token: RendererToken, bitmap: Bitmap, offset: number): void {
    if (token.code !== "A") super.drawControlToken(token, bitmap, offset);
  }

  // Writing

  /**
   * Types a text behind what stands there already, in the area of the control; its first character is there at once. A
   * paragraph that finds no room there begins the next page.
   */
  override drawFormattedText(
    _x: number,
    _y: number,
    _width: number,
    _height: number,
    text: string,
    wordWrap: boolean,
  ): RendererTextLine[] {
    // The last text ended with a line break for which its page had no room.
    if (this.currentX > 0 && this.pageEnd < this.lines.length && !this.hasMorePages) this.newLine();
    this.lines = this.calculateLines(text || " ", wordWrap, this.currentX);
    this.openLink = null;
    this.pageEnd = 0;
    const isParagraph = this.page.length > 0 && this.currentX === 0;
    if (isParagraph && this.countFittingLines(0) === 0) this.turnPage();
    else this.beginPage(0);
    return this.lines;
  }

  /**
   * Writes a text below what stands there, as far as it fits, at once and without waiting for anybody. Its icons and
   * links come back; what else its codes do was done when it was said.
   */
  writeWithoutTyping(text: string): void {
    for (const line of this.calculateLines(text || " ", true)) {
      if (this.currentY + line.height > this.object.dstRect.height) break;
      const shown = this.beginLine(line);
      for (const token of line.content) {
        shown.tokens++;
        if (isVisibleCode(token.code)) this.processControlToken(token);
        this.extendLine(shown, token.width);
      }
      if (this.openLink) addLinkArea(this, this.openLink);
      this.newLine();
    }
    this.openLink = null;
  }

  private beginPage(firstLine: number): void {
    this.lineIndex = firstLine;
    this.pageEnd = firstLine + Math.max(this.countFittingLines(firstLine), 1);
    // A text that needs several pages is not meant to rush by.
    if (this.hasMorePages) this.waitAtEnd = true;
    this.drawImmediately = false;
    this.framesToNextCharacter = 0;
    this.phase = TypingPhase.TYPING;
    this.beginLine(this.lines[this.lineIndex]!);
    this.writeDueText();
    // The first character was written before its frame began.
    this.framesToNextCharacter++;
  }

  private countFittingLines(firstLine: number): number {
    let bottom = this.currentY;
    let count = 0;
    for (const line of this.lines.slice(firstLine)) {
      bottom += this.lineAdvanceOf(line);
      if (bottom > this.object.dstRect.height) break;
      count++;
    }
    return count;
  }

  /** From the top of a line to that of the next one. */
  private lineAdvanceOf({ height }: RendererTextLine): number {
    return height + this.lineSpacing * Graphics.scale;
  }

  override update(): void {
    if (this.object.visible) this.runTypingFrame();
    super.update();
  }

  private runTypingFrame(): void {
    if (this.phase === TypingPhase.PAGE_END) {
      this.waitAtPageEnd();
    } else if (this.phase === TypingPhase.TYPING) {
      this.framesToNextCharacter--;
      this.writeDueText();
    }
    // The frame in which a wait begins counts as well.
    if (this.countDownWait()) this.resumeTyping();
  }

  private countDownWait(): boolean {
    if (this.phase === TypingPhase.PAUSED) return --this.waitCounter <= 0 || this.isSkipping;
    if (this.phase !== TypingPhase.AWAITING_TAP) return false;
    return this.isSkipping || this.countFrame(this.autoContinueFrames);
  }

  /** After a wait one letter is due, however long it was. */
  private resumeTyping(): void {
    this.phase = TypingPhase.TYPING;
    this.framesToNextCharacter = 1;
  }

  /** Writes what is due by now. Codes take no time of their own. */
  private writeDueText(): void {
    while (this.phase === TypingPhase.TYPING && (this.framesToNextCharacter <= 0 || this.isInstant())) {
      const shown = this.page.at(-1)!;
      const token = shown.line.content[shown.tokens];
      if (!token) this.beginNextLineOrEndPage(shown);
      else if (token.code === null) this.writeNextCharacters(token, shown);
      else this.runNextCode(token, shown);
    }
  }

  private isInstant(): boolean {
    return this.drawImmediately || this.isSkipping || this.speed <= 0;
  }

  /** Writes one more character, or the rest of the token. */
  private writeNextCharacters(token: RendererToken, shown: ShownLine): void {
    const text = String(token.value);
    // Emoji take two places in a text.
    const next = (text.codePointAt(shown.characters) ?? 0) > 0xffff ? 2 : 1;
    shown.characters = this.isInstant() ? text.length : shown.characters + next;
    const lineWidth = widthOfWrittenTokens(shown) + this.measureWrittenWidth(token, shown.characters);
    this.extendLine(shown, lineWidth - shown.width);
    this.framesToNextCharacter += this.speed;
    if (shown.characters < text.length) return;
    shown.tokens++;
    shown.characters = 0;
  }

  private measureWrittenWidth({ value, format, width }: RendererToken, characters: number): number {
    const text = String(value);
    if (characters === text.length) return width;
    SCRATCH_FONT.set(format ?? this.object.font);
    return SCRATCH_FONT.measureTextPlain(text.slice(0, characters)).width;
  }

  private runNextCode(token: RendererToken, shown: ShownLine): void {
    shown.tokens++;
    this.processControlToken(token);
    this.extendLine(shown, token.width);
  }

  private beginNextLineOrEndPage(shown: ShownLine): void {
    if (this.openLink) addLinkArea(this, this.openLink);
    this.lineIndex++;
    if (this.lineIndex === this.pageEnd) {
      this.endPage();
      return;
    }
    this.currentX = 0;
    this.currentY += this.lineAdvanceOf(shown.line);
    this.beginLine(this.lines[this.lineIndex]!);
  }

  // Waits

  pause(frames: number): void {
    this.waitCounter = frames;
    this.phase = TypingPhase.PAUSED;
  }

  awaitTap(): void {
    this.waitCounter = 0;
    this.phase = TypingPhase.AWAITING_TAP;
  }

  private endPage(): void {
    this.phase = TypingPhase.PAGE_END;
    this.waitCounter = 0;
    this.object.events.emit("messageWaiting", this);
    this.object.behavior.onMessageWaiting();
    if (this.phase === TypingPhase.PAGE_END) this.waitAtPageEnd();
  }

  private waitAtPageEnd(): void {
    if (this.countFrame(this.autoContinueFrames ?? (this.waitAtEnd ? null : 0))) this.continue();
  }

  /** Counts one more frame of a wait that lasts so many, and tells whether it is over; null never ends. */
  private countFrame(frames: number | null): boolean {
    return frames !== null && this.waitCounter++ >= frames;
  }

  /** Leaves a page that was read, for the next one or for good. */
  continue(): void {
    if (!this.hasMorePages) {
      this.phase = TypingPhase.IDLE;
      this.object.events.emit("messageFinish", this);
      this.object.behavior.onMessageFinish();
    } else {
      this.turnPage();
    }
  }

  private turnPage(): void {
    this.object.events.emit("messageBatch", this);
    this.phase = TypingPhase.TURNING;
    const { animation, easing, duration } = GameManager.tempSettings.messageFading;
    const frames = this.isSkipping ? 0 : duration;
    this.object.animator.disappear(animation, easing, frames, CallBack("onPageGone", this));
  }

  onPageGone(): void {
    if (this.disposed || this.phase !== TypingPhase.TURNING) return;
    undoFade(this.object);
    this.clearPage();
    // An empty paragraph for which there was no room has a page as well.
    this.beginPage(Math.max(this.nextPageStart, this.pageEnd));
  }

  /** In games of earlier builds the next page stands wherever the last one has slid to. */
  override onDataBundleRestore(): void {
    applyShifts(this.object);
  }

  /** Leaves the text as it stands and waits for nobody. */
  endTyping(): void {
    this.phase = TypingPhase.IDLE;
  }

  /** The player acts: a wait is over, or all up to the next one is there at once. */
  advance(): void {
    switch (this.phase) {
      case TypingPhase.PAGE_END:
        this.continue();
        break;
      case TypingPhase.AWAITING_TAP:
        this.resumeTyping();
        break;
      case TypingPhase.TYPING:
      case TypingPhase.PAUSED:
        this.phase = TypingPhase.TYPING;
        this.drawImmediately = true;
        break;
    }
  }

  /** Passes over what the player has not read yet, as another message takes its place. */
  complete(): void {
    this.isSkipping = true;
    while (this.isRunning && this.phase !== TypingPhase.TURNING) {
      if (this.phase === TypingPhase.PAGE_END) this.continue();
      else this.runTypingFrame();
    }
  }

  /** Takes away everything that was written; the next text begins at the top. */
  clear(): void {
    this.clearPage();
    this.lines = [];
    this.variableContext = null;
    this.phase = TypingPhase.IDLE;
  }
}

function isBlank({ content }: RendererTextLine): boolean {
  return content.every(({ code, value }) => code === null && String(value).trim() === "");
}

/** The room of the tokens that are written in full. */
function widthOfWrittenTokens({ line, tokens }: ShownLine): number {
  let width = 0;
  for (const token of line.content.slice(0, tokens)) width += token.width;
  return width;
}

/** Takes the look of whatever is measured. */
const SCRATCH_FONT = new Font();
