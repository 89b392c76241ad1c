import { CallBack } from "../../engine/platform/CallBack";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Scene } from "../../objects/Object_Scene";
import { formulaValue } from "../../runtime/formulaValue";
import type { VariableReference } from "../../runtime/VariableStore";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import { isAnswerSkipped } from "./choices";
import { emptyQuestion } from "./messages";

export interface InputNumberParams {
  variable: VariableReference;
  digits: number;
}

export interface InputTextParams {
  variable: VariableReference;
  letters: number;
  numberDomain: string;
}

/** What a box reports: the answer, plain or as a formula on the box. */
export interface InputEvent {
  sender?: unknown;
  number?: unknown;
  text?: unknown;
}

function commandInputNumber(this: Command<InputNumberParams>): void {
  const { interpreter, params } = this;
  if (isAnswerSkipped()) {
    emptyQuestion(interpreter);
    interpreter.setNumberValueTo(params.variable, 0);
    return;
  }
  ask(interpreter, ({ behavior }) => {
    interpreter.waitingFor.inputNumber = params;
    behavior.showInputNumber(params.digits, CallBack("onInputNumberFinish", interpreter));
  });
}

function commandInputText(this: Command<InputTextParams>): void {
  const { interpreter, params } = this;
  interpreter.scene.behavior.changeTextDomain(params.numberDomain);
  if (isAnswerSkipped()) {
    emptyQuestion(interpreter);
    interpreter.setStringValueTo(params.variable, "");
    return;
  }
  ask(interpreter, ({ behavior }) => {
    interpreter.waitingFor.inputText = params;
    behavior.showInputText(params.letters, CallBack("onInputTextFinish", interpreter));
  });
}

/** Waits for an answer. While another event asks, the question is put off. */
function ask(interpreter: Component_CommandInterpreter, showBox: (scene: Object_Scene) => void): void {
  const { scene } = interpreter;
  if (scene.inputNumberBox || scene.inputTextBox) {
    interpreter.waitForMessage();
    return;
  }
  interpreter.idle();
  showBox(scene);
  GameNotifier.postMinorChange();
}

/** Stores the digits that the player entered; without any the answer is 0. */
export function acceptNumber(interpreter: Component_CommandInterpreter, event: InputEvent): void {
  const { inputNumber } = interpreter.waitingFor;
  const number = Number.parseInt(String(formulaValue(event.sender, event.number)), 10) || 0;
  if (inputNumber) interpreter.setNumberValueTo(inputNumber.variable, number);
  interpreter.endWaits();
}

/** Stores the text that the player entered, without the marks of empty places. */
export function acceptText(interpreter: Component_CommandInterpreter, event: InputEvent): void {
  const { inputText } = interpreter.waitingFor;
  const text = String(formulaValue(event.sender, event.text)).replaceAll("_", "");
  if (inputText) interpreter.setStringValueTo(inputText.variable, text);
  interpreter.endWaits();
}

export const inputCommands = {
  "gs.InputNumber": commandInputNumber,
  "gs.InputText": commandInputText,
};
