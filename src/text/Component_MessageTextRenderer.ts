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

/** States of the typing of a message. */
export const TypingPhase = {
  /** No text is being typed. The previous message may still be visible. */
  IDLE: 0,
  TYPING: 1,
  /** A text code pauses the typing for a time. */
  PAUSED: 2,
  /** A text code waits for a tap. */
  AWAITING_TAP: 3,
  /** The page is full or the message is complete. */
  PAGE_END: 4,
  /** The page fades out before the next one starts. */
  TURNING: 5,
} as const;

/**
 * Types a message character by character, runs its text codes and splits it into pages. The computing time for a
 * character depends on the width of the control, not on the length of the text.
 */
export class Component_MessageTextRenderer extends Component_MessagePage {
  /** Current names of event handlers, by their names in the saved games of earlier builds. */
  static formerHandlers = { onBatchDisappear: "onPageGone" };

  phase: number = TypingPhase.IDLE;
  /** Frames for typing one character; 0 shows text immediately. */
  speed = 1;
  /** Whether all text appears immediately, without the waits of its text codes. */
  isSkipping = false;
  /** Whether the text up to the next wait appears immediately. */
  drawImmediately = false;
  /** Whether the end of a page waits for the player. */
  waitAtEnd = true;
  /** Frames that the end of a page lasts if it does not wait for the player. */
  waitAtEndTime = 0;
  /** Frames after which a wait for the player ends automatically; null for no limit. */
  autoContinueFrames: number | null = null;

  /** Current text, with its text codes. */
  message = "";
  /** Data that extensions attach to the text. */
  customData: Record<string, unknown> = {};
  /** Lines of the whole message, for all its pages. */
  lines: RendererTextLine[] = [];
  /** Index in `lines` of the line that is being typed. */
  lineIndex = 0;
  /** Index in `lines` after the last line of the current page. */
  pageEnd = 0;
  framesToNextCharacter = 0;
  waitCounter = 0;

  get isRunning(): boolean {
    return this.phase !== TypingPhase.IDLE;
  }

  /** Whether the typing pauses, for a time or until the player acts. */
  get isWaiting(): boolean {
    const { PAUSED, AWAITING_TAP, PAGE_END } = TypingPhase;
    return this.phase === PAUSED || this.phase === AWAITING_TAP || this.phase === PAGE_END;
  }

  /** Whether the typing waits for a tap at a text code. */
  get waitForKey(): boolean {
    return this.phase === TypingPhase.AWAITING_TAP;
  }

  set waitForKey(waits: boolean) {
    if (waits && this.phase === TypingPhase.TYPING) this.awaitTap();
    if (!waits && this.waitForKey) this.resumeTyping();
  }

  get line(): number {
    return this.lineIndex;
  }

  get maxLines(): number {
    return this.pageEnd;
  }

  get minLineHeight(): number {
    return this.object.settings.lineHeight ?? 0;
  }

  set minLineHeight(height: number) {
    this.object.settings.lineHeight = height;
  }

  /** Whether the message continues on another page. */
  isBatched(): boolean {
    return this.nextPageStart >= 0;
  }

  isBatchInProgress(): boolean {
    return this.isBatched();
  }

  /** Index of the first line of the next page, or -1. Blank lines after a full page are skipped. */
  private get nextPageStart(): number {
    return this.lines.findIndex((line, index) => index >= this.pageEnd && !isBlank(line));
  }

  /** Estimates the frames for typing the whole message, including its timed pauses. */
  calculateDuration(): number {
    return this.lines.reduce((frames, line) => frames + this.calculateDurationForLine(line), 0);
  }

  calculateDurationForLine({ content }: RendererTextLine): number {
    return content.reduce((frames, token) => frames + this.calculateDurationForToken(token), 0);
  }

  calculateDurationForToken({ code, value }: RendererToken): number {
    if (code === null) return String(value).length * this.speed;
    return code === "W" ? ((Number(value) || 0) / 1000) * Graphics.frameRate : 0;
  }

  /** Runs a text code when the typing reaches it. */
  override processControlToken(token: RendererToken, formattingOnly = false): void {
    super.processControlToken(token, formattingOnly);
    if (!formattingOnly) runMessageCode(this, token);
  }

  /** Draws ruby text, but no icons: icons are animated, so each one is a separate object. */
  override drawControlToken(token: RendererToken, bitmap: Bitmap, offset: number): void {
    if (token.code !== "A") super.drawControlToken(token, bitmap, offset);
  }

  /**
   * Starts to type a text after the existing text. A new paragraph starts a new page if its first line does not fit.
   */
  override drawFormattedText(
    _x: number,
    _y: number,
    _width: number,
    _height: number,
    text: string,
    wordWrap: boolean,
  ): RendererTextLine[] {
    // Begin a new line if the previous text ended with a line break that no longer fitted on the page.
    if (this.currentX > 0 && this.pageEnd < this.lines.length && !this.isBatched()) this.newLine();
    this.message = text || " ";
    this.lines = this.calculateLines(this.message, wordWrap, this.currentX);
    this.openLink = null;
    this.pageEnd = 0;
    const isParagraph = this.page.length > 0 && this.currentX === 0;
    const firstLineEnd = this.currentY + this.lineAdvanceOf(this.lines[0]!);
    if (isParagraph && firstLineEnd > this.object.dstRect.height) this.turnPage();
    else this.beginPage(0);
    return this.lines;
  }

  /**
   * Writes a text below the existing text, without typing and as far as it fits. Only the text codes of icons and links
   * run: all others ran when the message was first typed.
   */
  drawFormattedTextImmediately(
    _x: number,
    _y: number,
    _width: number,
    _height: number,
    text: string,
    wordWrap: boolean,
  ): void {
    this.message = text || " ";
    for (const line of this.calculateLines(this.message, wordWrap)) {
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
    this.pageEnd = firstLine + this.calculateMaxLines(this.lines.slice(firstLine));
    // A text with several pages waits for the player.
    if (this.isBatched()) this.waitAtEnd = true;
    this.drawImmediately = false;
    this.framesToNextCharacter = 0;
    this.phase = TypingPhase.TYPING;
    this.beginLine(this.lines[this.lineIndex]!);
    this.writeDueText();
    // Time the second character as if the next `update` had written the first one.
    this.framesToNextCharacter++;
  }

  /** Returns how many of the lines fit on the rest of the page, but at least 1. */
  calculateMaxLines(lines: RendererTextLine[]): number {
    let bottom = this.currentY;
    let count = 0;
    for (const line of lines) {
      bottom += this.lineAdvanceOf(line);
      if (bottom > this.object.dstRect.height) break;
      count++;
    }
    return Math.max(count, 1);
  }

  /** Returns the distance in pixels from the top of a line to the top of the next line. */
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
    // Count this frame, too: a wait includes the frame in which it starts.
    if (this.countDownWait()) this.resumeTyping();
  }

  private countDownWait(): boolean {
    if (this.phase === TypingPhase.PAUSED) return --this.waitCounter <= 0 || this.isSkipping;
    if (this.phase !== TypingPhase.AWAITING_TAP) return false;
    return this.isSkipping || this.countFrame(this.autoContinueFrames);
  }

  /** Resumes the typing after a wait. The next character is due one frame later, however long the wait was. */
  private resumeTyping(): void {
    this.phase = TypingPhase.TYPING;
    this.framesToNextCharacter = 1;
  }

  /** Writes all characters that are due in this frame, and runs the text codes between them. */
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

  /** Writes one more character of a token or, if the text appears instantly, the whole token. */
  private writeNextCharacters(token: RendererToken, shown: ShownLine): void {
    const text = String(token.value);
    // An emoji can consist of two UTF-16 units.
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
    if (this.countFrame(this.autoContinueFrames ?? (this.waitAtEnd ? null : this.waitAtEndTime)))
      this.continue();
  }

  /**
   * Counts one frame of a wait, and returns whether the wait has lasted `frames` frames. If `frames` is null, returns
   * false and resets the counter, so that a limit that is set later applies in full.
   */
  private countFrame(frames: number | null): boolean {
    if (frames !== null) return this.waitCounter++ >= frames;
    this.waitCounter = 0;
    return false;
  }

  /** Turns to the next page, or finishes the message after the last page. */
  continue(): void {
    if (!this.isBatched()) {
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
    // Skip blank lines at the start of the page, unless only blank lines follow: an empty paragraph gets a page, too.
    this.beginPage(Math.max(this.nextPageStart, this.pageEnd));
  }

  /** Corrects the control's offset, which may be wrong in saved games of earlier builds after a page has slid out. */
  override onDataBundleRestore(): void {
    applyShifts(this.object);
  }

  /** Ends the typing without waiting for the player. The text stays visible. */
  endTyping(): void {
    this.phase = TypingPhase.IDLE;
  }

  /** Ends the current wait or, without a wait, shows the following text immediately. */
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

  /** Finishes the message immediately, with all its pages, because another message replaces it. */
  complete(): void {
    this.isSkipping = true;
    while (this.isRunning && this.phase !== TypingPhase.TURNING) {
      if (this.phase === TypingPhase.PAGE_END) this.continue();
      else this.runTypingFrame();
    }
  }

  /** Removes all text. The next text starts at the top. */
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

/** Returns the width in pixels of the tokens that are completely written. */
function widthOfWrittenTokens({ line, tokens }: ShownLine): number {
  let width = 0;
  for (const token of line.content.slice(0, tokens)) width += token.width;
  return width;
}

/** Reused for all measuring, so that not every character needs a new font. */
const SCRATCH_FONT = new Font();
