import { Component } from "../components/Component";
import type { Press } from "../components/Press";
import { applyLayoutRect, parentPosition } from "../components/placement";
import type { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import { CallBack } from "../engine/platform/CallBack";
import { Color } from "../engine/platform/Color";
import { GameNotifier } from "../engine/platform/GameNotifier";
import type { Point } from "../engine/platform/Point";
import type { LocalizableText } from "../runtime/documents";
import type { InterpreterContext } from "../runtime/InterpreterContext";
import { isLogOpen, isSkipping } from "../runtime/messageLog";
import type { CharacterRecord } from "../runtime/records";
import { textOf } from "../runtime/texts";
import {
  $PARAMS,
  GameManager,
  GlobalEventManager,
  Graphics,
  Input,
  RecordManager,
  SceneManager,
} from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import { TypingPhase } from "./Component_MessageTextRenderer";
import { clearAndHideMessage, fadeOutMessage, stopVoiceIfSkippable, undoFade } from "./messageFading";
import { expandVariables } from "./variableCodes";

/** In frames; they count meanwhile, so a long voice is not followed by a pause. */
const UNTIL_THE_VOICE_ENDS = Number.MAX_SAFE_INTEGER;

/** A message that is skipped is drawn once, so that the player sees what rushes by. */
const SKIPPED_FRAMES = 2;

/** Where a scene shows its messages: one at a time in the box, or as paragraphs of a full page. */
export const MessageMode = { ADV: 0, NVL: 1 } as const;

export interface Message {
  message: LocalizableText | string;
  /** A character record's id or place. */
  characterId?: string | number;
  /** Goes on without the player at its end. */
  partial?: boolean | number;
}

/** A message as it stands in its control, among those before it. */
export interface Paragraph {
  text: Message["message"];
  character: CharacterRecord | null;
}

/**
 * Gives a message control its messages and sets, frame by frame, how they are typed: at the player's speed, in time
 * with a voice, on their own or in a rush. It raises "waiting" on the control when a text stands there in full,
 * "finish" when it was read and "gone" when nobody can read it any more, and tells the world who is talking.
 */
export class Component_MessageBehavior extends Component<Object_Message> {
  /** All text since the control was cleared or the last message was taken away, with its codes. */
  message = "";
  /** What of it the log lacks yet. What the variables held when it was said stands in the place of their codes. */
  said = "";
  voice: AudioBufferReference | null = null;
  partial = false;
  /** Whose mouth is moving. */
  talkingCharacter: CharacterRecord | null = null;

  // The caret picture reads these.

  get isWaiting(): boolean {
    return this.object.textRenderer.isWaiting;
  }

  get isRunning(): boolean {
    return this.object.textRenderer.isRunning;
  }

  get caretPosition(): Point {
    return this.object.textRenderer.caretPosition;
  }

  /** Listens for taps and keys on behalf of the control, so not while that is hidden. */
  override setupEventHandlers(): void {
    this.removeEventHandlers();
    GlobalEventManager.on("press", CallBack("onPress", this), null, this.object);
    GlobalEventManager.on("keyUp", CallBack("onKeyUp", this), null, this.object);
  }

  /** The live control that takes a saved message over lets it listen. */
  override onDataBundleRestore(): void {}

  private removeEventHandlers(): void {
    GlobalEventManager.offByOwner("press", this.object);
    GlobalEventManager.offByOwner("keyUp", this.object);
  }

  override dispose(): void {
    super.dispose();
    this.removeEventHandlers();
    this.object.events.emit("gone", this);
  }

  /** A message takes the taps that nothing else on the screen wants. */
  onPress({ press }: { press: Press }): void {
    if (press.button === Input.Mouse.LEFT && this.acceptsTaps())
      press.want(this.object, { onTap: () => this.onTap() });
  }

  /** A message on the move, or one that goes on by itself, leaves taps to others, unless they stop that. */
  private acceptsTaps(): boolean {
    const { enabled, stopOnAction } = GameManager.settings.autoMessage;
    if (!SceneManager.input) return false;
    return enabled ? stopOnAction && this.isTypingOrFading : this.isRunning && !this.isAnimating;
  }

  private get isAnimating(): boolean {
    return this.object.findComponentByName("animation") !== undefined;
  }

  /** Whether a text is said, or still fades out. */
  private get isTypingOrFading(): boolean {
    return this.isRunning || this.isAnimating;
  }

  /** The text may have ended while the finger was down. */
  private onTap(): void {
    if (this.acceptsTaps()) this.advanceOrStopAutoMode();
  }

  /** On a phone with a keyboard, Enter is not `C`. */
  onKeyUp(): void {
    const { keys, C, START } = Input;
    if (this.isTypingOrFading && (keys[C] || keys[START])) this.advanceOrStopAutoMode();
  }

  /** The action that stops the automatic mode does not turn the page as well. */
  private advanceOrStopAutoMode(): void {
    const { autoMessage } = GameManager.settings;
    const { textRenderer } = this.object;
    const stopsAuto = autoMessage.enabled && autoMessage.stopOnAction;
    if (stopsAuto) autoMessage.enabled = false;
    if (!stopsAuto || textRenderer.phase !== TypingPhase.PAGE_END) textRenderer.advance();
  }

  /**
   * Begins to type a message, behind or below what stands there already. It shows the local variables of its sender, if
   * that runs commands.
   */
  showMessage(
    sender: { context?: InterpreterContext } | null,
    { message, characterId = "", partial }: Message,
  ): void {
    const { settings, textRenderer } = this.object;
    textRenderer.variableContext = sender?.context ?? null;
    const text = textOf(message);
    GameNotifier.postContextChange(text);
    this.message += text;
    this.said += expandVariables(text, textRenderer.variableContext);
    this.partial = Boolean(partial);
    const isParagraph = textRenderer.page.length > 0 && settings.paragraphSpacing > 0;
    this.addMessage(message, RecordManager.characters[characterId] ?? null, isParagraph, !this.partial);
  }

  /** Types a text of a character's on, or on a new line. */
  addMessage(
    message: Message["message"],
    character: CharacterRecord | null,
    newLine: boolean,
    waitAtEnd: boolean,
  ): void {
    const { object } = this;
    const { settings, textRenderer } = object;
    if (!settings.autoErase) textRenderer.currentY += settings.paragraphSpacing;
    if (newLine) textRenderer.newLine();
    if (character && settings.useCharacterColor)
      object.font.color = new Color(character.textColor ?? Color.WHITE);
    undoFade(object);
    object.visible = true;
    textRenderer.waitAtEnd = waitAtEnd;
    object.messages.push({ text: message, character });
    this.update();
    const { width, height } = object.dstRect;
    textRenderer.drawFormattedText(0, 0, width, height, textOf(message), true);
  }

  /** Shows messages that were read before, each below the last one, whole and without waiting. */
  restoreMessages(messages: (Paragraph | Paragraph["text"])[]): void {
    const { object } = this;
    this.clear();
    undoFade(object);
    object.visible = true;
    for (const entry of messages) {
      const isText = typeof entry === "string" || !("text" in entry);
      const { text, character } = isText ? { text: entry, character: null } : entry;
      object.font.color = new Color(character?.textColor ?? Color.WHITE);
      object.textRenderer.writeWithoutTyping(textOf(text));
      object.messages.push({ text, character });
    }
  }

  finish(): void {
    stopVoiceIfSkippable(this.object);
  }

  /** Takes the message away; then nobody speaks. */
  erase(): void {
    fadeOutMessage(this.object, CallBack("onErased", this));
  }

  onErased(): void {
    clearAndHideMessage(this.object);
  }

  close(): void {
    this.object.visible = false;
  }

  clear(): void {
    const { events, textRenderer } = this.object;
    const isUnread = textRenderer.isRunning;
    textRenderer.clear();
    this.object.messages = [];
    this.message = this.said = "";
    if (isUnread) events.emit("gone", this);
  }

  /** A page stands there; only the last one ends the text. */
  onMessageWaiting(): void {
    if (!this.object.textRenderer.hasMorePages) this.object.events.emit("waiting", this);
  }

  onMessageFinish(): void {
    this.object.events.emit("finish", this);
    const { autoErase, paragraphSpacing } = this.object.settings;
    if (autoErase || paragraphSpacing > 0) this.message = this.said = "";
  }

  override update(): void {
    const { object } = this;
    // Layouts pass over controls that ask for nothing.
    if (object.visible) object.needsUpdate = true;
    this.updatePosition();
    this.applyTypingSettings();
    this.updateTalking();
  }

  private updatePosition(): void {
    const { object } = this;
    applyLayoutRect(object);
    Object.assign(object.origin, parentPosition(object));
  }

  private applyTypingSettings(): void {
    const { textRenderer } = this.object;
    textRenderer.isSkipping = this.isSkipped();
    textRenderer.speed = this.framesPerCharacter();
    textRenderer.autoContinueFrames = this.autoContinueFrames();
  }

  /** Whether the player rushes past this message. What they have not read yet may be exempt. */
  private isSkipped(): boolean {
    if (!isSkipping() || $PARAMS.preview?.isShown) return false;
    const { globalData, settings } = GameManager;
    return settings.allowSkipUnreadMessages || globalData.messages[this.message]?.read === true;
  }

  /** The text ends with its voice; without one the player's setting counts, 0 (slowest) to 5 (at once). */
  private framesPerCharacter(): number {
    const { messageSpeed, timeMessageToVoice } = GameManager.settings;
    const { voice } = this;
    if ($PARAMS.preview?.isShown) return 0;
    if (voice && timeMessageToVoice && voice.duration > 0 && this.message) {
      return ((voice.duration / voice.playbackRate) * Graphics.frameRate) / this.message.length;
    }
    return Math.max(11 - Math.round(messageSpeed * 2.5), 0);
  }

  /** How long a complete message stays, when it goes on by itself. A voice is heard to its end. */
  private autoContinueFrames(): number | null {
    if (this.isSkipped()) return Math.min(GameManager.tempSettings.skipTime, SKIPPED_FRAMES);
    const { autoMessage, timeMessageToVoice } = GameManager.settings;
    if (!autoMessage.enabled || isLogOpen() || this.continuesWithoutPause()) return null;
    const awaitsVoice = this.voice?.playing && (autoMessage.waitForVoice || timeMessageToVoice);
    return awaitsVoice ? UNTIL_THE_VOICE_ENDS : Math.round(autoMessage.time * Graphics.frameRate);
  }

  /** A part of a text has no pause at its end, unless that was a page that is full. What stops within it has one. */
  private continuesWithoutPause(): boolean {
    const { phase, waitAtEnd } = this.object.textRenderer;
    return this.partial && !waitAtEnd && phase !== TypingPhase.AWAITING_TAP;
  }

  private updateTalking(): void {
    const character = this.isTalking() ? (this.object.character ?? null) : null;
    const last = this.talkingCharacter;
    if (character === last) return;
    this.talkingCharacter = character;
    if (last) GlobalEventManager.emit("talkingEnded", this, { character: last });
    if (character) GlobalEventManager.emit("talkingStarted", this, { character });
  }

  /** A character talks while a voice sounds, as loud as the character's record asks, or else while text appears. */
  private isTalking(): boolean {
    if (GameManager.tempSettings.skip) return false;
    const { voice } = this;
    const { character } = this.object;
    if (!voice?.playing) return this.isRunning && !this.isWaiting;
    return !character?.timeTalkingToVoiceVolume || voice.averageVolume > (character.talkingVolume ?? 0);
  }
}
