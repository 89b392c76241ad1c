import type { Component_Animation } from "../../animation/Component_Animation";
import type { EventObserver } from "../../components/Component_EventEmitter";
import { CallBack, isNamedHandler, type NamedHandler } from "../../engine/platform/CallBack";
import { Easings } from "../../engine/platform/Easings";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import { vn } from "../../namespaces";
import type { LocalizableText } from "../../runtime/documents";
import type { CharacterRecord, SoundRecord } from "../../runtime/records";
import { textOf } from "../../runtime/texts";
import { AudioManager, GameManager, RecordManager } from "../../services";
import { clearAndHideMessage, fadeOutMessage, stopVoiceIfSkippable } from "../../text/messageFading";
import type { Object_Message } from "../../ui/framework/Object_Message";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { findFigure } from "./characters";

interface ShowMessageParams {
  message: LocalizableText | string;
  /** A character record's id or place; the first one is the narrator. */
  characterId: string | number;
  expressionId?: string | number | null;
  /** Of the change of expression. */
  duration?: Value<number>;
  /** Missing means yes. */
  waitForCompletion?: Flag;
  voice?: SoundRecord | null;
  /** Goes on without the player at its end. */
  partial?: Flag;
  fieldFlags?: FieldFlags;
}

/** A message on the screen, as its callbacks know it. */
export interface ShownMessage {
  params: ShowMessageParams;
  /** Lets the interpreter go on; none when it did not wait. */
  resume: NamedHandler | null;
  /** The next command asks something about it, so it stays until the answer has come. */
  isQuestion: boolean;
}

/** Types a message out and waits until it was read. The speaker's face changes first, if it has to. */
function commandShowMessage(this: Command<ShowMessageParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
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

/** Whether another event's message stands there to be read. Nobody speaks meanwhile. */
export function hasUnreadMessageOfOther(
  interpreter: Component_CommandInterpreter,
  control: Object_Message | null,
): control is Object_Message {
  if (!control?.visible || !control.behavior.isRunning) return false;
  return !control.events.checkForOwner("finish", interpreter);
}

/** Whether whoever has said it goes on only when it was read. */
export function isReadingAwaited({ events }: Object_Message): boolean {
  const isSaidInPassing = ({ handler }: EventObserver): boolean =>
    isNamedHandler(handler) && (handler.data as ShownMessage | undefined)?.resume === null;
  return !events.someObserver("finish", isSaidInPassing);
}

/** Hands a message to the control that shows it. Without one the interpreter goes on at once. */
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
  // The handlers of a message that was taken away unread are still there, whoever has said it.
  events.offByMethod("waiting", "onMessageADVWaiting");
  events.offByMethod("finish", "onMessageADVFinish");
  events.offByMethod("callCommonEvent", "onCallCommonEvent");
  // A page that takes one of these over finds the command's parameters in the event's data.
  events.on("callCommonEvent", CallBack("onCallCommonEvent", interpreter), shown, interpreter);
  events.once("waiting", CallBack("onMessageADVWaiting", interpreter, shown), shown, interpreter);
  events.once("finish", CallBack("onMessageADVFinish", interpreter, shown), shown, interpreter);
  if (shown.resume) events.once("gone", shown.resume, null, interpreter);
  // The voice first: the text keeps time with it.
  playVoice(control, params.voice, character);
  control.behavior.showMessage(interpreter, params);
}

/** The scene may have ended while the speaker's face changed. */
function openMessageControl(interpreter: Component_CommandInterpreter): Object_Message | null {
  if (interpreter.hasSceneEnded()) return null;
  const { layout } = interpreter.scene;
  if (layout) layout.visible = true;
  return interpreter.targetMessage();
}

/** A message that its commands did not wait for counts as read when the next one comes. */
function completeLastMessage(control: Object_Message): void {
  endAnimations(control);
  if (!control.behavior.isRunning) return;
  control.textRenderer.complete();
  endAnimations(control);
}

/** A message that is still on its way out is gone before it shows something new. */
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
  const isFree = skipVoiceOnAction || !AudioManager.voice?.playing;
  if (!isFree || GameManager.tempSettings.skip) return;
  control.voice = voice;
  control.behavior.voice = AudioManager.playVoice(voice);
}

/** The text stands in full: it enters the log. Where nobody has to confirm it, the interpreter goes on. */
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

/** Texts that were added to each other enter the log together, before they are taken away. */
export function logPendingText(control: Object_Message): void {
  if (control.settings.backlog && control.behavior.said) addToBacklog(control);
}

/** The player has read the message: it fades out, unless it is a question. */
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

/** Lets the message fade out. */
function commandClearMessage(this: Command<ClearMessageParams>): void {
  const { interpreter, params } = this;
  const control = interpreter.targetMessage();
  if (!control) return;
  const duration = interpreter.durationValueOf(params.duration);
  // Before the fade: with no time to take, it ends within the call.
  interpreter.waitForCompletion(control, params);
  fadeOutMessage(
    control,
    CallBack("onMessageADVClear", interpreter),
    isLocked(params, "duration") ? undefined : duration,
  );
  GameNotifier.postMinorChange();
}

export function logAndHideMessage(control: Object_Message): void {
  logPendingText(control);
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
