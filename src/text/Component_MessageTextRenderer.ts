import { Component } from "../components/Component";
import type { DisplayObject } from "../components/DisplayObject";
import { Font } from "../engine/graphics/Font";
import { CallBack } from "../engine/platform/CallBack";
import { Easings } from "../engine/platform/Easings";
import { Point } from "../engine/platform/Point";
import { GameManager, Graphics, SceneManager } from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import { LineSprites, type ShownLine } from "./LineSprites";
import { layoutText } from "./layoutText";
import { runMessageCode } from "./messageCodes";
import { addLinkArea, followLink, highlightLink, type LinkPart, type LinkStart } from "./messageLinks";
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
export class Component_MessageTextRenderer extends Component<Object_Message> {
  static override objectCodecBlackList = ["sprites"];

  phase: number = TypingPhase.IDLE;
  /** Frames for a character; 0 writes all at once. */
  speed = 1;
  /** Passes over the message without any wait. */
  isSkipping = false;
  /** Writes all that follows at once, up to the next wait. */
  drawImmediately = false;
  /** A full page waits for the player. */
  waitAtEnd = true;
  /** A full page goes on by itself after so many frames; null leaves it to `waitAtEnd`. */
  autoContinueFrames: number | null = null;

  /** The margin at both sides of the text, in pixels. */
  padding = 6;
  lineSpacing = 2;
  /** The end of the written text, in pixels of the area. */
  currentX = 0;
  currentY = 0;
  caretPosition: Point = new Point(0, 0);

  /** Everything on the page, also earlier messages that were not taken away. */
  page: ShownLine[] = [];
  /** The message that is typed, on all its pages. */
  lines: RendererTextLine[] = [];
  /** The line under way, and the first one of the next page. */
  lineIndex = 0;
  pageEnd = 0;
  framesToNextCharacter = 0;
  waitCounter = 0;

  /** Icons and links, which go with the text. */
  customObjects: DisplayObject[] = [];
  openLink: LinkStart | null = null;
  private sprites = new LineSprites();

  override onDataBundleRestore(): void {
    for (const object of this.customObjects) SceneManager.scene?.addObject(object);
  }

  override dispose(): void {
    super.dispose();
    this.sprites.clear();
  }

  get isRunning(): boolean {
    return this.phase !== TypingPhase.IDLE;
  }

  /** Whether the typing rests, for a moment or until the player acts. */
  get isWaiting(): boolean {
    const { PAUSED, AWAITING_TAP, PAGE_END } = TypingPhase;
    return this.phase === PAUSED || this.phase === AWAITING_TAP || this.phase === PAGE_END;
  }

  get hasMorePages(): boolean {
    return this.pageEnd < this.lines.length;
  }

  // Writing

  /** Types a text behind what stands there already; its first character is there at once. */
  write(text: string): void {
    const { dstRect, font } = this.object;
    const width = dstRect.width - 2 * this.padding;
    this.lines = layoutText(text || " ", new Font(font), { width, firstLineWidth: this.currentX });
    this.beginPage(0);
  }

  private beginPage(firstLine: number): void {
    this.lineIndex = firstLine;
    this.pageEnd = firstLine + this.countFittingLines(firstLine);
    // A text that needs several pages is not meant to rush by.
    if (this.hasMorePages) this.waitAtEnd = true;
    this.drawImmediately = false;
    this.framesToNextCharacter = 0;
    this.phase = TypingPhase.TYPING;
    this.beginLine();
    this.writeOn();
  }

  /** At least one. */
  private countFittingLines(firstLine: number): number {
    let bottom = this.currentY;
    let count = 0;
    for (const line of this.lines.slice(firstLine)) {
      bottom += line.height + this.lineSpacing;
      if (bottom > this.object.dstRect.height) break;
      count++;
    }
    return Math.max(count, 1);
  }

  private beginLine(): void {
    const line = this.lines[this.lineIndex];
    const { currentX: x, currentY: y } = this;
    this.page.push({ line, highlighted: null, x, y, width: 0, tokens: 0, characters: 0 });
  }

  override update(): void {
    if (this.object.visible) this.advance();
    this.sprites.update(this.page, this.object, this.padding);
    for (const object of this.customObjects) {
      object.opacity = this.object.opacity;
      object.visible = this.object.visible;
    }
    const lineHeight = this.page.at(-1)?.line.height ?? 0;
    this.caretPosition.set(this.currentX + this.padding, this.currentY + lineHeight / 2);
  }

  private advance(): void {
    switch (this.phase) {
      case TypingPhase.TYPING:
        this.framesToNextCharacter--;
        this.writeOn();
        break;
      case TypingPhase.PAUSED:
        if (--this.waitCounter <= 0 || this.isSkipping) this.phase = TypingPhase.TYPING;
        break;
      case TypingPhase.AWAITING_TAP:
        if (this.isSkipping) this.phase = TypingPhase.TYPING;
        break;
      case TypingPhase.PAGE_END:
        this.waitAtPageEnd();
        break;
    }
  }

  /** Writes what is due by now. Codes take no time of their own. */
  private writeOn(): void {
    while (this.phase === TypingPhase.TYPING && (this.framesToNextCharacter <= 0 || this.writesAtOnce())) {
      const shown = this.page[this.page.length - 1];
      const token = shown.line.content[shown.tokens];
      if (!token) this.leaveLine(shown);
      else if (token.code === null) this.writeText(token, shown);
      else this.writeCode(token, shown);
    }
  }

  private writesAtOnce(): boolean {
    return this.drawImmediately || this.isSkipping || this.speed <= 0;
  }

  /** Writes one more character, or the rest of the token. */
  private writeText(token: RendererToken, shown: ShownLine): void {
    const text = String(token.value);
    const before = this.measureWritten(token, shown.characters);
    // Emoji take two places in a text.
    const next = (text.codePointAt(shown.characters) ?? 0) > 0xffff ? 2 : 1;
    shown.characters = this.writesAtOnce() ? text.length : shown.characters + next;
    this.moveCaret(shown, this.measureWritten(token, shown.characters) - before);
    this.framesToNextCharacter += this.speed;
    if (shown.characters < text.length) return;
    shown.tokens++;
    shown.characters = 0;
  }

  private measureWritten({ value, format, width }: RendererToken, characters: number): number {
    const text = String(value);
    if (characters === text.length) return width;
    MEASURING_FONT.set(format ?? this.object.font);
    return MEASURING_FONT.measureTextPlain(text.slice(0, characters)).width;
  }

  private writeCode(token: RendererToken, shown: ShownLine): void {
    shown.tokens++;
    runMessageCode(this, token);
    this.moveCaret(shown, token.width);
  }

  private moveCaret(shown: ShownLine, width: number): void {
    shown.width += width;
    this.currentX += width;
  }

  private leaveLine(shown: ShownLine): void {
    if (this.openLink) addLinkArea(this, this.openLink);
    this.lineIndex++;
    if (this.lineIndex === this.pageEnd) {
      this.reachPageEnd();
      return;
    }
    this.currentX = 0;
    this.currentY += shown.line.height + this.lineSpacing * Graphics.scale;
    this.beginLine();
  }

  /** Begins a paragraph of its own. */
  newLine(): void {
    this.currentX = 0;
    this.currentY += (this.page.at(-1)?.line.height ?? 0) + this.lineSpacing;
  }

  // Waits

  pause(frames: number): void {
    this.waitCounter = frames;
    this.phase = TypingPhase.PAUSED;
  }

  awaitTap(): void {
    this.phase = TypingPhase.AWAITING_TAP;
  }

  private reachPageEnd(): void {
    this.phase = TypingPhase.PAGE_END;
    this.waitCounter = 0;
    if (!this.hasMorePages) this.object.message.onTextShown();
    if (this.phase === TypingPhase.PAGE_END) this.waitAtPageEnd();
  }

  private waitAtPageEnd(): void {
    const frames = this.autoContinueFrames ?? (this.waitAtEnd ? null : 0);
    if (frames !== null && this.waitCounter++ >= frames) this.continue();
  }

  /** Leaves a page that was read, for the next one or for good. */
  continue(): void {
    if (!this.hasMorePages) {
      this.phase = TypingPhase.IDLE;
      this.object.message.onTextRead();
      return;
    }
    this.phase = TypingPhase.TURNING;
    const { animation, easing, duration } = GameManager.tempSettings.messageFading;
    const frames = this.isSkipping ? 0 : duration;
    const descriptor = easing && Easings.fromObject(easing);
    this.object.animator.disappear(animation, descriptor, frames, CallBack("onPageGone", this));
  }

  onPageGone(): void {
    this.object.opacity = 255;
    this.clearPage();
    this.beginPage(this.pageEnd);
  }

  /** Leaves the text as it stands and waits for nobody. */
  release(): void {
    this.phase = TypingPhase.IDLE;
  }

  /** The player acts: a wait is over, or all up to the next one is there at once. */
  hurry(): void {
    switch (this.phase) {
      case TypingPhase.PAGE_END:
        this.continue();
        break;
      case TypingPhase.AWAITING_TAP:
        this.phase = TypingPhase.TYPING;
        break;
      case TypingPhase.TYPING:
      case TypingPhase.PAUSED:
        this.phase = TypingPhase.TYPING;
        this.drawImmediately = true;
        break;
    }
  }

  onLinkClick(_event: unknown, target: string): void {
    followLink(target);
  }

  onLinkEnter(_event: unknown, link: LinkPart): void {
    highlightLink(this.page[link.line], link);
  }

  onLinkLeave(_event: unknown, link: LinkPart): void {
    this.page[link.line].highlighted = null;
  }

  // What stands there

  /** Puts an object at the end of the written text; it stays until the text is cleared. */
  addCustomObject(object: DisplayObject): void {
    const { origin, dstRect, zIndex } = this.object;
    object.dstRect.x = origin.x + dstRect.x + this.currentX + this.padding;
    object.dstRect.y = origin.y + dstRect.y + this.currentY;
    object.zIndex = zIndex + 1;
    object.update();
    SceneManager.scene?.addObject(object);
    this.customObjects.push(object);
  }

  /** Takes away everything that was written; the next text begins at the top. */
  clear(): void {
    this.clearPage();
    this.lines = [];
    this.phase = TypingPhase.IDLE;
  }

  private clearPage(): void {
    this.sprites.clear();
    this.page = [];
    this.currentX = 0;
    this.currentY = 0;
    this.openLink = null;
    for (const object of this.customObjects) object.dispose();
    this.customObjects = [];
  }
}

/** Takes the look of whatever is measured. */
const MEASURING_FONT = new Font();
