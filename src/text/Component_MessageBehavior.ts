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
import type { Settings } from "../runtime/settings";
import type { TempSettings } from "../runtime/tempSettings";
import { textOf } from "../runtime/texts";
import { GameManager, GlobalEventManager, Graphics, Input, RecordManager, SceneManager } from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import { TypingPhase } from "./Component_MessageTextRenderer";
import { clearAndHideMessage, fadeOutMessage, stopVoiceIfSkippable, undoFade } from "./messageFading";
import { expandVariables } from "./variableCodes";

/**
 * Endless pause while the voice is playing. The elapsed frames also count for the normal pause, so after a long voice,
 * the message continues immediately.
 */
const UNTIL_THE_VOICE_ENDS = Number.MAX_SAFE_INTEGER;

/** Duration of a frame in milliseconds, for messages that are timed to their voice. */
const VOICE_FRAME_MS = 16.6;

/** Maximum frames for a skipped message: enough to draw it once. */
const SKIPPED_FRAMES = 2;

/** ADV: one message at a time, in a box. NVL: messages as paragraphs of a full-screen page. */
export const MessageMode = { ADV: 0, NVL: 1 } as const;

export interface Message {
  message: LocalizableText | string;
  /** Id or index of a character record. */
  characterId?: string | number;
  /** Whether the story continues at the end of the text without waiting for the player. */
  partial?: boolean | number;
}

/** A visible message and its speaker. */
export interface Paragraph {
  text: Message["message"];
  character: CharacterRecord | null;
}

/**
 * Adds messages to a message control. In each frame, sets the typing speed and the pauses, which depend on the player's
 * settings, the voice, the automatic mode and skipping. The control emits "waiting" when a text is complete, "finish"
 * when the player has read the text, and "gone" when an unread text or the control is removed. Global events report
 * which character is talking.
 */
export class Component_MessageBehavior extends Component<Object_Message> {
  /** Current text, with its text codes. Can contain several messages. */
  message = "";
  /** Text that is not in the message log yet. Variables are already replaced by their values. */
  said = "";
  voice: AudioBufferReference | null = null;
  partial = false;
  /** Speaker at the last update. */
  character: CharacterRecord | null = null;
  /** Character whose mouth is moving. */
  talkingCharacter: CharacterRecord | null = null;

  get settings(): Settings {
    return GameManager.settings;
  }

  get tempSettings(): TempSettings {
    return GameManager.tempSettings;
  }

  get autoMessageEnabled(): boolean {
    return GameManager.settings.autoMessage.enabled;
  }

  /** Whether the live preview is showing its requested command, so that the whole message appears at once. */
  get waitingPreview(): boolean {
    return GameManager.scene?.interpreter.previewInfo.waiting === true;
  }

  /** Whether the voice is audible. For some speakers, the voice must be louder than their `talkingVolume`. */
  get isVoicePlaying(): boolean {
    const { voice } = this;
    const { character } = this.object;
    if (!voice?.playing) return false;
    return (
      !character?.timeTalkingToVoiceVolume || (voice.averageVolume ?? 0) > (character.talkingVolume ?? 0)
    );
  }

  // The control that shows the caret reads the following getters.

  get isWaiting(): boolean {
    return this.object.textRenderer.isWaiting;
  }

  get isRunning(): boolean {
    return this.object.textRenderer.isRunning;
  }

  get caretPosition(): Point {
    return this.object.textRenderer.caretPosition;
  }

  /**
   * Listens for taps and keys. The message control owns the listeners, so they do nothing while the control is hidden.
   */
  override setupEventHandlers(): void {
    this.removeEventHandlers();
    GlobalEventManager.on("press", CallBack("onPress", this), null, this.object);
    GlobalEventManager.on("keyUp", CallBack("onKeyUp", this), null, this.object);
  }

  /** Adds no listeners: the scene first moves the loaded message to a new control, and then adds the listeners. */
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

  /** Requests presses anywhere on the screen. Objects under the pointer take precedence. */
  onPress({ press }: { press: Press }): void {
    if (press.button === Input.Mouse.LEFT && this.acceptsTaps())
      press.want(this.object, { onTap: () => this.onTap() });
  }

  /** Whether a tap would advance the text or stop the automatic mode. */
  private acceptsTaps(): boolean {
    const { enabled, stopOnAction } = GameManager.settings.autoMessage;
    if (!SceneManager.input) return false;
    return enabled ? stopOnAction && this.isTypingOrFading : this.isRunning && !this.isAnimating;
  }

  private get isAnimating(): boolean {
    return this.object.findComponentByName("animation") !== undefined;
  }

  /** Whether a message is unread or the control is animated, for example to fade out. */
  private get isTypingOrFading(): boolean {
    return this.isRunning || this.isAnimating;
  }

  /**
   * Advances the text after a tap. Checks `acceptsTaps` again, since the text may have ended between press and release.
   */
  private onTap(): void {
    if (this.acceptsTaps()) this.advanceOrStopAutoMode();
  }

  /** Advances the text after a press of Enter or gamepad button 0 (`START`), on mobile devices also of Shift (`C`). */
  onKeyUp(): void {
    const { keys, C, START } = Input;
    if (this.isTypingOrFading && (keys[C] || keys[START])) this.advanceOrStopAutoMode();
  }

  /**
   * Advances the text, and stops the automatic mode if the settings allow that. A tap that stops the automatic mode
   * does not also turn the page.
   */
  private advanceOrStopAutoMode(): void {
    const { autoMessage } = GameManager.settings;
    const { textRenderer } = this.object;
    const stopsAuto = autoMessage.enabled && autoMessage.stopOnAction;
    if (stopsAuto) autoMessage.enabled = false;
    if (!stopsAuto || textRenderer.phase !== TypingPhase.PAGE_END) textRenderer.advance();
  }

  /**
   * Starts to type a message after or below the existing text. Text codes show the local variables of `sender`, if it
   * is an interpreter.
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
    this.said += expandVariables(text, textRenderer);
    this.partial = Boolean(partial);
    const isParagraph = textRenderer.page.length > 0 && settings.paragraphSpacing > 0;
    this.addMessage(message, RecordManager.characters[characterId] ?? null, isParagraph, !this.partial);
  }

  /** Starts to type a text but, unlike `showMessage`, does not record the text for the message log. */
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

  /** Shows messages again that the player has already read: without typing, each below the previous one. */
  restoreMessages(messages: (Paragraph | Paragraph["text"])[]): void {
    const { object } = this;
    const { width, height } = object.dstRect;
    this.clear();
    undoFade(object);
    object.visible = true;
    for (const entry of messages) {
      const isText = typeof entry === "string" || !("text" in entry);
      const { text, character } = isText ? { text: entry, character: null } : entry;
      object.font.color = new Color(character?.textColor ?? Color.WHITE);
      object.textRenderer.drawFormattedTextImmediately(0, 0, width, height, textOf(text), true);
      object.messages.push({ text, character });
    }
  }

  /** Stops the voice if the player's settings allow that. The text stays unchanged. */
  finish(): void {
    stopVoiceIfSkippable(this.object);
  }

  /** Fades out the message, then clears it and the scene's speaking character. */
  erase(): void {
    fadeOutMessage(this.object, CallBack("onErased", this));
  }

  onErased(): void {
    clearAndHideMessage(this.object);
  }

  close(): void {
    this.object.visible = false;
  }

  /** Removes all messages. Emits "gone" if the player has not read the last message. */
  clear(): void {
    const { events, textRenderer } = this.object;
    const isUnread = textRenderer.isRunning;
    textRenderer.clear();
    this.object.messages = [];
    this.message = this.said = "";
    if (isUnread) events.emit("gone", this);
  }

  /** Emits "waiting" at the end of the last page only. */
  onMessageWaiting(): void {
    if (!this.object.textRenderer.isBatched()) this.object.events.emit("waiting", this);
  }

  onMessageFinish(): void {
    this.object.events.emit("finish", this);
    const { autoErase, paragraphSpacing } = this.object.settings;
    if (autoErase || paragraphSpacing > 0) this.message = this.said = "";
  }

  override update(): void {
    const { object } = this;
    // Layouts update only controls with `needsUpdate`.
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

  /** Whether this message is skipped. In the settings, the player can exclude unread messages from skipping. */
  private isSkipped(): boolean {
    if (!isSkipping() || this.waitingPreview) return false;
    const { globalData, settings } = GameManager;
    return settings.allowSkipUnreadMessages || globalData.messages[this.message]?.read === true;
  }

  /**
   * Returns the frames for typing one character. With `timeMessageToVoice`, the typing takes as long as the voice.
   * Otherwise, or without a voice, the player's `messageSpeed` applies: 0 (slowest) to 5 (instant).
   */
  private framesPerCharacter(): number {
    const { messageSpeed, timeMessageToVoice } = GameManager.settings;
    const { voice } = this;
    if (this.waitingPreview) return 0;
    if (voice && timeMessageToVoice && voice.duration > 0 && this.message) {
      const milliseconds = (voice.duration / voice.playbackRate) * 1000;
      return Math.round(milliseconds / VOICE_FRAME_MS) / this.message.length;
    }
    return Math.max(11 - Math.round(messageSpeed * 2.5), 0);
  }

  /** Returns the frames after which a wait for the player ends automatically; null for no limit. */
  private autoContinueFrames(): number | null {
    if (this.isSkipped()) return Math.min(GameManager.tempSettings.skipTime, SKIPPED_FRAMES);
    const { autoMessage, timeMessageToVoice } = GameManager.settings;
    if (!autoMessage.enabled || isLogOpen() || this.continuesWithoutPause()) return null;
    const awaitsVoice = this.voice?.playing && (autoMessage.waitForVoice || timeMessageToVoice);
    return awaitsVoice ? UNTIL_THE_VOICE_ENDS : Math.round(autoMessage.time * Graphics.frameRate);
  }

  /** Whether the automatic mode continues immediately: only at the end of a `partial` message that fits on the page. */
  private continuesWithoutPause(): boolean {
    const { phase, waitAtEnd } = this.object.textRenderer;
    return this.partial && !waitAtEnd && phase !== TypingPhase.AWAITING_TAP;
  }

  /** Emits global events when a character starts or stops talking, and when the speaker changes. */
  private updateTalking(): void {
    const { character = null } = this.object;
    if (character !== this.character) {
      // Saved games of earlier builds contain only `talkingCharacter`.
      const previous = this.talkingCharacter ?? this.character;
      this.character = character;
      this.talkingCharacter = null;
      GlobalEventManager.emit("talkingEnded", this, { character: previous });
    }
    const talking = this.isTalking() ? character : null;
    if (talking === this.talkingCharacter) return;
    this.talkingCharacter = talking;
    GlobalEventManager.emit(talking ? "talkingStarted" : "talkingEnded", this, { character });
  }

  /** Whether the speaker's mouth moves: together with the voice or, without a voice, while text is typed. */
  private isTalking(): boolean {
    if (GameManager.tempSettings.skip) return false;
    return this.voice?.playing ? this.isVoicePlaying : this.isRunning && !this.isWaiting;
  }
}
