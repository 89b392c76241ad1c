import type { Component_Animation } from "../../animation/Component_Animation";
import type { EventObserver } from "../../components/Component_EventEmitter";
import { CallBack, isNamedHandler, type NamedHandler } from "../../engine/platform/CallBack";
import { Easings } from "../../engine/platform/Easings";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import { vn } from "../../namespaces";
import type { LocalizableText } from "../../runtime/documents";
import type { CharacterRecord, SoundRecord } from "../../runtime/records";
import { hasPart, textOf } from "../../runtime/texts";
import { AudioManager, GameManager, RecordManager } from "../../services";
import { clearAndHideMessage, fadeOutMessage, stopVoiceIfSkippable } from "../../text/messageFading";
import type { Object_Message } from "../../ui/framework/Object_Message";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { findFigure } from "./characters";

interface ShowMessageParams {
  message: LocalizableText | string;
  /** Id or index of the speaker's character record. Index 0 is the narrator. */
  characterId: string | number;
  expressionId?: string | number | null;
  /** Duration of the change of expression. */
  duration?: Value<number>;
  /** Defaults to true. */
  waitForCompletion?: Flag;
  voice?: SoundRecord | null;
  /** Continues with the next command at the end of the text, without waiting for the player. */
  partial?: Flag;
  fieldFlags?: FieldFlags;
}

/** Data that the callbacks of a shown message receive. */
export interface ShownMessage {
  params: ShowMessageParams;
  /** Resumes the interpreter; null if the interpreter does not wait for this message. */
  resume: NamedHandler | null;
  /** Whether the next command asks the player a question. The message then stays visible until the answer. */
  isQuestion: boolean;
}

/** Shows a message and waits until the player has read it. The speaker's expression changes first. */
function commandShowMessage(this: Command<ShowMessageParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  if (!hasPart(params.message)) return;
  if (
    !scene.behavior.ensureInterface() ||
    hasUnreadMessageOfOther(interpreter, interpreter.targetMessage())
  ) {
    interpreter.waitForMessage();
    return;
  }
  const waits = (params.waitForCompletion ?? true) && !interpreter.isInstantSkip();
  const isQuestion = interpreter.isMessageCommand(interpreter.pointer + 1, interpreter.optimizedCommands());
  const shown: ShownMessage = { params, resume: waits ? interpreter.waitForCallback() : null, isQuestion };
  if (waits) interpreter.waitingFor.messageADV = params;
  scene.messageMode = vn.MessageMode.ADV;
  const speaker = findFigure(interpreter, { characterId: String(params.characterId) });
  const expression =
    params.expressionId != null ? RecordManager.characterExpressions[params.expressionId] : null;
  if (!speaker || !expression) {
    showMessage(interpreter, shown);
    return;
  }
  const { expressionDuration, changeAnimation, changeEasing } = GameManager.defaults.character;
  const duration = isLocked(params, "duration")
    ? expressionDuration
    : interpreter.durationValueOf(params.duration);
  const show = CallBack("onExpressionChanged", interpreter, shown);
  speaker.behavior.changeExpression(
    expression,
    changeAnimation,
    Easings.fromObject(changeEasing),
    duration,
    show,
  );
}

/** Whether `control` shows an unread message of another interpreter, so that new messages have to wait. */
export function hasUnreadMessageOfOther(
  interpreter: Component_CommandInterpreter,
  control: Object_Message | null,
): control is Object_Message {
  if (!control?.visible || !control.behavior.isRunning) return false;
  return !control.events.checkForOwner("finish", interpreter);
}

/** Whether an interpreter waits until the player has read the control's message. */
export function isReadingAwaited({ events }: Object_Message): boolean {
  const hasNoWaiter = ({ handler }: EventObserver): boolean =>
    isNamedHandler(handler) && (handler.data as ShownMessage | undefined)?.resume === null;
  return !events.someObserver("finish", hasNoWaiter);
}

/** Shows a message in the current message control. Without a control, the interpreter resumes immediately. */
export function showMessage(interpreter: Component_CommandInterpreter, shown: ShownMessage): void {
  const { params } = shown;
  const control = openMessageControl(interpreter);
  if (!control) {
    shown.resume?.();
    return;
  }
  completeLastMessage(control);
  const character = RecordManager.characters[params.characterId] ?? null;
  interpreter.scene.currentCharacter = character ?? { name: "" };
  control.character = character;
  control.opacity = 255;
  const { events } = control;
  events.offByOwner("gone", interpreter);
  // Remove the handlers of a message that was cleared unread, even if another interpreter has added them.
  events.offByMethod("waiting", "onMessageADVWaiting");
  events.offByMethod("finish", "onMessageADVFinish");
  events.offByMethod("callCommonEvent", "onCallCommonEvent");
  // Pass `shown` as event data for host pages that replace these handlers.
  events.on("callCommonEvent", CallBack("onCallCommonEvent", interpreter), shown, interpreter);
  events.once("waiting", CallBack("onMessageADVWaiting", interpreter, shown), shown, interpreter);
  events.once("finish", CallBack("onMessageADVFinish", interpreter, shown), shown, interpreter);
  if (shown.resume) events.once("gone", shown.resume, null, interpreter);
  // Start the voice first: its length can set the typing speed.
  playVoice(control, params.voice, character);
  control.behavior.showMessage(interpreter, params);
}

/** Shows the scene's layout and returns the message control. Returns null if the scene has ended. */
function openMessageControl(interpreter: Component_CommandInterpreter): Object_Message | null {
  if (interpreter.hasSceneEnded()) return null;
  const { layout } = interpreter.scene;
  if (layout) layout.visible = true;
  return interpreter.targetMessage();
}

/** Ends the previous message, which counts as read even if the player has not confirmed it. */
function completeLastMessage(control: Object_Message): void {
  endAnimations(control);
  if (!control.behavior.isRunning) return;
  control.textRenderer.complete();
  endAnimations(control);
}

/** Jumps to the end of all running animations, such as the fade-out of the previous message. */
function endAnimations(control: Object_Message): void {
  for (const component of control.findComponentsByName("animation")) (component as Component_Animation).end();
}

function playVoice(
  control: Object_Message,
  voice: SoundRecord | null | undefined,
  speaker: CharacterRecord | null,
): void {
  const { voiceEnabled, voicesByCharacter, skipVoiceOnAction } = GameManager.settings;
  const volume = speaker ? voicesByCharacter[speaker.index] : undefined;
  if (!voice || !voiceEnabled || volume === 0) {
    control.behavior.voice = null;
    return;
  }
  const canStart = skipVoiceOnAction || !AudioManager.voice?.playing;
  if (!canStart || GameManager.tempSettings.skip) return;
  control.voice = voice;
  control.behavior.voice = AudioManager.playVoice(voice);
}

/**
 * Adds a completely displayed message to the message log, if the settings allow this. Resumes the interpreter unless
 * the player must confirm the message.
 */
export function finishTyping(control: Object_Message, { resume }: ShownMessage): void {
  const { waitAtEnd, backlog, autoErase, paragraphSpacing } = control.settings;
  if (!waitAtEnd) {
    control.textRenderer.endTyping();
    resume?.();
  }
  if (backlog && (autoErase || paragraphSpacing > 0)) addToBacklog(control);
}

function addToBacklog({ character = null, behavior }: Object_Message): void {
  GameManager.backlog.push({ character, message: behavior.said, choices: [] });
  behavior.said = "";
}

/** Adds the collected text of several messages to the message log. */
export function logPendingText(control: Object_Message): void {
  if (control.settings.backlog && control.behavior.said) addToBacklog(control);
}

/** Marks a message as read and, with `autoErase`, fades it out. Before a question, the message stays visible. */
export function finishMessage(
  interpreter: Component_CommandInterpreter,
  control: Object_Message,
  shown: ShownMessage,
): void {
  GameManager.markMessageRead(textOf(shown.params.message));
  stopVoiceIfSkippable(control);
  if (control.settings.autoErase && !shown.isQuestion) {
    fadeOutMessage(control, CallBack("onMessageADVDisappear", interpreter, shown));
  } else {
    shown.resume?.();
  }
}

interface ClearMessageParams {
  duration?: Value<number>;
  waitForCompletion?: Flag;
  fieldFlags?: FieldFlags;
}

/** Fades out the current message. */
function commandClearMessage(this: Command<ClearMessageParams>): void {
  const { interpreter, params } = this;
  const control = interpreter.targetMessage();
  if (!control) return;
  const duration = interpreter.durationValueOf(params.duration);
  // Start waiting before the fade: a fade of 0 frames ends within the call.
  interpreter.waitForCompletion(control, params);
  fadeOutMessage(
    control,
    CallBack("onMessageADVClear", interpreter),
    isLocked(params, "duration") ? undefined : duration,
  );
  GameNotifier.postMinorChange();
}

/** Adds an entry to the message log even if the control shows no text. The log's screen omits entries without a text. */
export function logAndHideMessage(control: Object_Message): void {
  const { message, said } = control.behavior;
  if (control.settings.backlog && (said || !message)) addToBacklog(control);
  clearAndHideMessage(control);
}

export function logAndClearMessage(control: Object_Message): void {
  logPendingText(control);
  control.behavior.clear();
}

export const messageCommands = {
  "gs.ShowMessage": commandShowMessage,
  "gs.ClearMessage": commandClearMessage,
};
