import { CallBack } from "../../engine/platform/CallBack";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Component_CommandInterpreter, PendingInput } from "../Component_CommandInterpreter";
import { listenForInput } from "./inputStates";
import { isAwaited, isHeldByOther, logAndClearMessage } from "./messages";

// A question stands on the screen, with the words before it, for as long as an interpreter waits for its answer, and
// while that can come. What an interpreter has asked is in its `waitingFor`, and the scene has the boxes.

/** Waits for the player's answer. */
export function ask(interpreter: Component_CommandInterpreter, question: PendingInput): void {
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
  interpreter.scene.behavior.closeQuestions(interpreter);
  return true;
}

/** Nobody waits for the answer any more: the words before it go as well. */
export function dropQuestions(interpreter: Component_CommandInterpreter): void {
  if (closeQuestions(interpreter)) emptyQuestion(interpreter);
  interpreter.waitingFor = {};
}

/**
 * The words before a question. A scene without an interface, such as the title, has none, and neither is what another
 * event says meanwhile, if it waits until that was read.
 */
export function questionOf(interpreter: Component_CommandInterpreter): Object_Message | null {
  const control = interpreter.scene.layout ? interpreter.messageObject() : null;
  return isHeldByOther(interpreter, control) && isAwaited(control) ? null : control;
}

/** Takes the words away; the box that they stood in stays. */
export function emptyQuestion(interpreter: Component_CommandInterpreter): void {
  const control = questionOf(interpreter);
  if (control) logAndClearMessage(control);
}
