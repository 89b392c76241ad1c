import { CallBack } from "../../engine/platform/CallBack";
import { gs } from "../../namespaces";
import type { Object_Scene } from "../../objects/Object_Scene";
import type { CommandAction } from "../../runtime/commandAction";
import type { LocalizableText } from "../../runtime/documents";
import { isSkipping } from "../../runtime/messageLog";
import { activePreview } from "../../runtime/parameters";
import type { ChoiceEntry } from "../../runtime/SceneData";
import { textOf } from "../../runtime/texts";
import { GameManager } from "../../services";
import { fadeOutMessage } from "../../text/messageFading";
import { expandVariables } from "../../text/variableCodes";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { logPendingText } from "./messages";
import { type BoxParams, rectOf } from "./placing";
import { askPlayer, clearQuestionMessage, questionMessageOf } from "./questions";

interface ChoiceParams {
  text: LocalizableText | string;
  action: CommandAction;
  enabled: Value<Flag>;
  defaultChoice: Flag;
  /** 1: this option is shown at `box`. Any other value: the option's position is automatic. */
  positionType: number;
  box: BoxParams;
}

/** Adds an option to the next choice. "vn.ShowChoices" then shows all added options. */
function commandShowChoice(this: Command<ChoiceParams>): void {
  const { interpreter, params } = this;
  const { box, positionType } = params;
  interpreter.scene.behavior.pendingChoices.push({
    dstRect: positionType === 1 ? rectOf(box) : null,
    text: params.text,
    variableContext: interpreter.context,
    index: 0,
    action: params.action,
    isSelected: false,
    isDefault: Boolean(params.defaultChoice),
    isEnabled: interpreter.booleanValueOf(params.enabled),
  });
}

/** Shows the options that "vn.Choice" has added, and waits until the player selects one. */
function commandShowChoices(this: Command): void {
  const { interpreter } = this;
  const choice = interpreter.scene.behavior.removePendingChoices();
  const entry = findDefaultChoice(choice);
  if (!entry) return;
  if (areQuestionsSkipped()) {
    clearQuestionMessage(interpreter);
    interpreter.executeAction(entry.action, true);
    return;
  }
  askPlayer(interpreter, { choice });
}

/** Whether questions are skipped at the moment, like messages. A skipped question gets its default answer. */
export function areQuestionsSkipped(): boolean {
  return isSkipping() && (GameManager.settings.allowChoiceSkip || activePreview() !== null);
}

/**
 * Returns the option that is marked as the default or, if none is marked, the first one; `undefined` without options.
 */
function findDefaultChoice(choices: ChoiceEntry[]): ChoiceEntry | undefined {
  return choices.find((choice) => choice.isDefault) ?? choices[0];
}

/** Adds the player's choice to the message log, closes the question and then runs the choice's action. */
export function acceptChoice(interpreter: Component_CommandInterpreter, choice: ChoiceEntry): void {
  const { scene } = interpreter;
  const control = questionMessageOf(interpreter);
  if (control) logPendingText(control);
  GameManager.backlog.push({
    character: { name: "" },
    message: "",
    choice: toLogEntry(choice, true),
    choices: scene.choices.map((offered) => toLogEntry(offered, offered === choice)),
    isChoice: true,
  });
  scene.behavior.closeQuestions(interpreter);
  interpreter.waitingFor.choice = null;
  if (control?.visible) fadeOutMessage(control, CallBack("onQuestionFaded", interpreter, choice.action));
  else interpreter.onQuestionFaded(null, choice.action);
}

/** Copies a choice for the message log, without any reference to its choice box. */
function toLogEntry(entry: ChoiceEntry, isSelected: boolean): ChoiceEntry {
  const { dstRect, index, action, isDefault, isEnabled, variableContext = null } = entry;
  const { textRenderer } = new gs.Object_Text();
  textRenderer.variableContext = variableContext;
  const text = expandVariables(textOf(entry.text), textRenderer);
  return { dstRect, text, index, action, isDefault, isEnabled, isSelected };
}

interface ChoiceTimerParams {
  enabled: Flag;
  visible: Flag;
  minutes: Value<number>;
  seconds: Value<number>;
}

/** Starts or stops the time limit for choices. When the time is over, the default choice is selected. */
function commandChoiceTimer(this: Command<ChoiceTimerParams>): void {
  const { interpreter, params } = this;
  const { choiceTimer } = interpreter.scene;
  GameManager.tempFields.choiceTimerVisible = Boolean(params.visible);
  choiceTimer.events.offByMethod("finish", "onChoiceTimeUp");
  if (!params.enabled) {
    choiceTimer.behavior.stop();
    return;
  }
  choiceTimer.behavior.minutes = interpreter.numberValueOf(params.minutes);
  choiceTimer.behavior.seconds = interpreter.numberValueOf(params.seconds);
  choiceTimer.behavior.start();
  choiceTimer.events.on("finish", CallBack("onChoiceTimeUp", interpreter));
}

/** Selects the default choice, if choices are shown. */
export function selectDefaultChoice({ choices, choiceWindow }: Object_Scene): void {
  const entry = findDefaultChoice(choices);
  if (choiceWindow && entry) choiceWindow.events.emit("selectionAccept", choiceWindow, entry);
}

export const choiceCommands = {
  "vn.Choice": commandShowChoice,
  "vn.ShowChoices": commandShowChoices,
  "vn.ChoiceTimer": commandChoiceTimer,
};
