import { formulaValue } from "../../runtime/formulaValue";
import type { VariableReference } from "../../runtime/VariableStore";
import type { Command } from "../Command";
import type { Component_CommandInterpreter, PendingInput } from "../Component_CommandInterpreter";
import { areQuestionsSkipped } from "./choices";
import { askPlayer, clearQuestionMessage } from "./questions";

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
  if (areQuestionsSkipped()) {
    clearQuestionMessage(interpreter);
    interpreter.setNumberValueTo(params.variable, 0);
    return;
  }
  askWhenFree(interpreter, { inputNumber: params });
}

function commandInputText(this: Command<InputTextParams>): void {
  const { interpreter, params } = this;
  interpreter.scene.behavior.changeTextDomain(params.numberDomain);
  if (areQuestionsSkipped()) {
    clearQuestionMessage(interpreter);
    interpreter.setStringValueTo(params.variable, "");
    return;
  }
  askWhenFree(interpreter, { inputText: params });
}

/** While another event asks, the question is put off. */
function askWhenFree(interpreter: Component_CommandInterpreter, question: PendingInput): void {
  const { inputNumberBox, inputTextBox } = interpreter.scene;
  if (inputNumberBox || inputTextBox) interpreter.waitForMessage();
  else askPlayer(interpreter, question);
}

/** Stores the digits that the player entered; without any the answer is 0. */
export function storeEnteredNumber(interpreter: Component_CommandInterpreter, event: InputEvent): void {
  const { inputNumber } = interpreter.waitingFor;
  const number = Number.parseInt(String(formulaValue(event.sender, event.number)), 10) || 0;
  if (inputNumber) interpreter.setNumberValueTo(inputNumber.variable, number);
  interpreter.endWaits();
}

/** Stores the text that the player entered, without the marks of empty places. */
export function storeEnteredText(interpreter: Component_CommandInterpreter, event: InputEvent): void {
  const { inputText } = interpreter.waitingFor;
  const text = String(formulaValue(event.sender, event.text)).replaceAll("_", "");
  if (inputText) interpreter.setStringValueTo(inputText.variable, text);
  interpreter.endWaits();
}

export const inputCommands = {
  "gs.InputNumber": commandInputNumber,
  "gs.InputText": commandInputText,
};
