import { CallBack } from "../../engine/platform/CallBack";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { VariableReference } from "../../runtime/VariableStore";
import { GameManager } from "../../services";
import { fieldValue } from "../../ui/values/fieldValue";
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
  const { scene } = interpreter;
  if (isAnswerSkipped()) {
    emptyQuestion(scene);
    interpreter.setNumberValueTo(params.variable, 0);
  } else if (scene.inputNumberBox || scene.inputTextBox) {
    // A parallel event asks already.
    interpreter.retry();
  } else {
    GameManager.tempFields.digits = params.digits;
    interpreter.idle();
    interpreter.waitingFor.inputNumber = params;
    scene.behavior.showInputNumber(CallBack("onInputNumberFinish", interpreter));
    GameNotifier.postMinorChange();
  }
}

function commandInputText(this: Command<InputTextParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  scene.behavior.changeTextDomain(params.numberDomain);
  if (isAnswerSkipped()) {
    emptyQuestion(scene);
    interpreter.setStringValueTo(params.variable, "");
  } else if (scene.inputNumberBox || scene.inputTextBox) {
    // A parallel event asks already.
    interpreter.retry();
  } else {
    GameManager.tempFields.letters = params.letters;
    interpreter.idle();
    interpreter.waitingFor.inputText = params;
    scene.behavior.showInputText(CallBack("onInputTextFinish", interpreter));
    GameNotifier.postMinorChange();
  }
}

/** Stores the digits that the player entered; without any the answer is 0. */
export function acceptNumber(interpreter: Component_CommandInterpreter, event: InputEvent): void {
  const { scene } = interpreter;
  const { inputNumber } = interpreter.waitingFor;
  const number = Number.parseInt(String(fieldValue(event.sender, event.number)), 10) || 0;
  if (inputNumber) interpreter.setNumberValueTo(inputNumber.variable, number);
  interpreter.waitingFor.inputNumber = null;
  scene.inputNumberBox?.dispose();
  scene.inputNumberBox = null;
  emptyQuestion(scene);
  interpreter.endWaits();
}

/** Stores the text that the player entered, without the marks of empty places. */
export function acceptText(interpreter: Component_CommandInterpreter, event: InputEvent): void {
  const { scene } = interpreter;
  const { inputText } = interpreter.waitingFor;
  const text = String(fieldValue(event.sender, event.text)).replaceAll("_", "");
  if (inputText) interpreter.setStringValueTo(inputText.variable, text);
  interpreter.waitingFor.inputText = null;
  scene.inputTextBox?.dispose();
  scene.inputTextBox = null;
  emptyQuestion(scene);
  interpreter.endWaits();
}

export const inputCommands = {
  "gs.InputNumber": commandInputNumber,
  "gs.InputText": commandInputText,
};
