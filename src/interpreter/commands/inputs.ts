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

/** Data of an input box's "accept" event. `number` or `text` is the player's answer or a `Formula` that returns it. */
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

/** Asks the player for a text. Also switches `scene.texts` to the text objects of the domain `numberDomain`. */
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

/** Opens an input box. While another input box is open, retries later. */
function askWhenFree(interpreter: Component_CommandInterpreter, question: PendingInput): void {
  const { inputNumberBox, inputTextBox } = interpreter.scene;
  if (inputNumberBox || inputTextBox) interpreter.waitForMessage();
  else askPlayer(interpreter, question);
}

/** Stores the number that the player has entered, or 0 if the input is empty. */
export function storeEnteredNumber(interpreter: Component_CommandInterpreter, event: InputEvent): void {
  const { inputNumber } = interpreter.waitingFor;
  const number = Number.parseInt(String(formulaValue(event.sender, event.number)), 10) || 0;
  if (inputNumber) interpreter.setNumberValueTo(inputNumber.variable, number);
  interpreter.endWaits();
}

/** Stores the text that the player has entered. Removes underscores, which can stand for letters not entered. */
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
