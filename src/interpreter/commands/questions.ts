import { CallBack } from "../../engine/platform/CallBack";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import { listenForInput } from "./inputStates";

// A question stands on the screen for as long as an interpreter waits for its answer, and while that can come.

/** Asks again for what an interpreter waits for, once it goes on in a loaded game or after it was stopped. */
export function openQuestions(interpreter: Component_CommandInterpreter): void {
  const { scene, waitingFor } = interpreter;
  const { choice, input, inputNumber, inputText } = waitingFor;
  const { behavior } = scene;
  if (input) listenForInput(interpreter);
  if (choice) {
    scene.choices = choice;
    behavior.showChoices(CallBack("onChoiceAccept", interpreter));
  }
  if (inputNumber) behavior.showInputNumber(inputNumber.digits, CallBack("onInputNumberFinish", interpreter));
  if (inputText) behavior.showInputText(inputText.letters, CallBack("onInputTextFinish", interpreter));
}

/** Tells whether there was one. Those of a scene that has ended go with it. */
export function closeQuestions(interpreter: Component_CommandInterpreter): boolean {
  const { choice, inputNumber, inputText } = interpreter.waitingFor;
  if (!(choice || inputNumber || inputText) || interpreter.hasLostStage()) return false;
  const { behavior } = interpreter.scene;
  if (choice) behavior.closeChoices(interpreter);
  if (inputNumber) behavior.closeInput("inputNumberBox", interpreter);
  if (inputText) behavior.closeInput("inputTextBox", interpreter);
  return true;
}
