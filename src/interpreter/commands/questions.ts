import { CallBack } from "../../engine/platform/CallBack";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Component_CommandInterpreter, PendingInput } from "../Component_CommandInterpreter";
import { resumeOnInput } from "./inputStates";
import { hasUnreadMessageOfOther, isReadingAwaited, logAndClearMessage } from "./messages";

// A question is a choice, a number input or a text input. The question and the message before it disappear when the
// wait for the answer ends. The interpreter's `waitingFor` describes the question; the scene contains the controls of
// the question.
//
// The large answers of the game's `[menu]` do not pass through `askPlayer`. The common event "Show Choices" shows them as
// pictures (`game/events/choices.ts`).

/** Opens a question and pauses the commands until the player answers. */
export function askPlayer(interpreter: Component_CommandInterpreter, question: PendingInput): void {
  interpreter.idle();
  interpreter.waitingFor = question;
  openQuestions(interpreter);
  GameNotifier.postMinorChange();
}

/**
 * Opens the questions that an interpreter waits for. Called again after loading, and when a stopped common event
 * resumes.
 */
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

/** Closes an interpreter's questions to the player. Returns false if there are none or the scene has ended. */
export function closeQuestions(interpreter: Component_CommandInterpreter): boolean {
  const { choice, inputNumber, inputText } = interpreter.waitingFor;
  if (!(choice || inputNumber || inputText) || interpreter.hasSceneEnded()) return false;
  interpreter.scene.behavior.closeQuestions(interpreter);
  return true;
}

/** Closes the questions of an interpreter that no longer waits, and clears the message before the questions. */
export function cancelQuestions(interpreter: Component_CommandInterpreter): void {
  if (closeQuestions(interpreter)) clearQuestionMessage(interpreter);
  interpreter.waitingFor = {};
}

/**
 * Returns the control that shows the message before a question. Returns null in a scene without an interface, such as
 * the title, or if another interpreter waits for the control's message.
 */
export function questionMessageOf(interpreter: Component_CommandInterpreter): Object_Message | null {
  const control = interpreter.scene.layout ? interpreter.messageObject() : null;
  return hasUnreadMessageOfOther(interpreter, control) && isReadingAwaited(control) ? null : control;
}

/** Clears the message before a question. The message box stays visible. */
export function clearQuestionMessage(interpreter: Component_CommandInterpreter): void {
  const control = questionMessageOf(interpreter);
  if (control) logAndClearMessage(control);
}
