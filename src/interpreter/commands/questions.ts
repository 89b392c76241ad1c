import { CallBack } from "../../engine/platform/CallBack";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Component_CommandInterpreter, PendingInput } from "../Component_CommandInterpreter";
import { resumeOnInput } from "./inputStates";
import { hasUnreadMessageOfOther, isReadingAwaited, logAndClearMessage } from "./messages";

// A question stands on the screen, with the words before it, for as long as an interpreter waits for its answer, and
// while that can come. What an interpreter has asked is in its `waitingFor`, and the scene has the boxes.

/** Waits for the player's answer. */
export function askPlayer(interpreter: Component_CommandInterpreter, question: PendingInput): void {
  interpreter.idle();
  interpreter.waitingFor = question;
  openQuestions(interpreter);
  GameNotifier.postMinorChange();
}

/** Also asks again, once an interpreter goes on in a loaded game or after it was stopped. */
export function openQuestions(interpreter: Component_CommandInterpreter): void {
  const { scene, waitingFor } = interpreter;
  const { choice, input, inputNumber, inputText } = waitingFor;
  const { behavior } = scene;
  if (input) resumeOnInput(interpreter);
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
  if (!(choice || inputNumber || inputText) || interpreter.hasSceneEnded()) return false;
  interpreter.scene.behavior.closeQuestions(interpreter);
  return true;
}

/** Nobody waits for the answer any more: the words before it go as well. */
export function cancelQuestions(interpreter: Component_CommandInterpreter): void {
  if (closeQuestions(interpreter)) clearQuestionMessage(interpreter);
  interpreter.waitingFor = {};
}

/**
 * The words before a question. A scene without an interface, such as the title, has none, and neither is what another
 * event says meanwhile, if it waits until that was read.
 */
export function questionMessageOf(interpreter: Component_CommandInterpreter): Object_Message | null {
  const control = interpreter.scene.layout ? interpreter.messageObject() : null;
  return hasUnreadMessageOfOther(interpreter, control) && isReadingAwaited(control) ? null : control;
}

/** Takes the words away; the box that they stood in stays. */
export function clearQuestionMessage(interpreter: Component_CommandInterpreter): void {
  const control = questionMessageOf(interpreter);
  if (control) logAndClearMessage(control);
}
