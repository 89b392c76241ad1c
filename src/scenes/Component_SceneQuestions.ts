import type { NamedHandler } from "../engine/platform/CallBack";
import { removeFirst } from "../engine/platform/lists";
import type { Object_Scene } from "../objects/Object_Scene";
import type { ChoiceEntry } from "../runtime/SceneData";
import { GameManager, UIManager } from "../services";
import { Component_LayoutSceneBehavior } from "./Component_LayoutSceneBehavior";

/** Kind of question. Also the name of the scene's field that contains the visible choice or input box. */
type QuestionBox = "choiceWindow" | "inputNumberBox" | "inputTextBox";

interface Question {
  box: QuestionBox;
  template: string;
  /** Event that the choice or input box emits when the player has answered. `onAccept` handles this event. */
  event: "selectionAccept" | "accept";
  onAccept: NamedHandler;
  choices?: ChoiceEntry[];
  /** Maximum length of a number or text. The input boxes read this length from `GameManager.tempFields`. */
  length?: { digits: number } | { letters: number };
}

/** Shows choices and input boxes. Several questions of one kind can be open, but only the latest is visible. */
export abstract class Component_SceneQuestions extends Component_LayoutSceneBehavior<Object_Scene> {
  private questions: Question[] = [];
  /** Options that were added for the next choice while another choice was open. */
  private nextChoices: ChoiceEntry[] = [];

  /** Options that have been added for the next choice. These options do not change an open choice. */
  get pendingChoices(): ChoiceEntry[] {
    // Host pages may set the list to null.
    this.object.choices ??= [];
    return this.latestQuestion("choiceWindow") ? this.nextChoices : this.object.choices;
  }

  /** Removes and returns the options that have been added for the next choice. */
  removePendingChoices(): ChoiceEntry[] {
    return this.pendingChoices.splice(0);
  }

  /** Shows a choice with the scene's options. If any option has a position, all options are positioned individually. */
  showChoices(onAccept: NamedHandler): void {
    const { choices } = this.object;
    const template = choices.some((choice) => choice.dstRect) ? "ui.FreeChoiceBox" : "ui.ChoiceBox";
    this.openQuestion({ box: "choiceWindow", template, event: "selectionAccept", onAccept, choices });
  }

  showInputNumber(digits: number, onAccept: NamedHandler): void {
    const template = "ui.InputNumberBox";
    this.openQuestion({ box: "inputNumberBox", template, event: "accept", onAccept, length: { digits } });
  }

  showInputText(letters: number, onAccept: NamedHandler): void {
    const template = "ui.InputTextBox";
    this.openQuestion({ box: "inputTextBox", template, event: "accept", onAccept, length: { letters } });
  }

  /** Closes all questions whose answer is handled by `asker`. */
  closeQuestions(asker: object): void {
    for (const question of this.questions.filter(({ onAccept }) => onAccept.object === asker))
      this.closeQuestion(question);
  }

  /** Closes the questions whose choice or input box was disposed. Host pages end their own questions this way. */
  protected closeDisposedQuestions(): void {
    const isEnded = (question: Question): boolean =>
      question === this.latestQuestion(question.box) && (this.object[question.box]?.disposed ?? true);
    for (const question of this.questions.filter(isEnded)) this.closeQuestion(question);
  }

  private openQuestion(question: Question): void {
    const { box, onAccept } = question;
    this.closeDisposedQuestions();
    const isAnother = (open: Question): boolean =>
      open.box !== box || open.onAccept.object !== onAccept.object;
    this.questions = [...this.questions.filter(isAnother), question];
    this.showLatestQuestion(box);
  }

  /** Closes a question. If the question is a visible choice, its timer stops too. */
  private closeQuestion(question: Question): void {
    const isShown = question === this.latestQuestion(question.box);
    removeFirst(this.questions, question);
    if (!isShown) return;
    if (question.choices) this.object.choiceTimer.behavior.stop();
    this.showLatestQuestion(question.box);
  }

  private latestQuestion(box: QuestionBox): Question | undefined {
    return this.questions.filter((question) => question.box === box).at(-1);
  }

  /** Shows the latest open question of one kind, or nothing if all are answered. Disposes the previous control. */
  private showLatestQuestion(box: QuestionBox): void {
    const scene = this.object;
    const question = this.latestQuestion(box);
    if (box === "choiceWindow") scene.choices = question?.choices ?? this.nextChoices.splice(0);
    scene[box]?.dispose();
    scene[box] = null;
    if (!question) return;
    const { template, event, onAccept, length } = question;
    Object.assign(GameManager.tempFields, length);
    // A scene without an interface, such as the title, has no layout. Its controls are children of the scene itself.
    const control = UIManager.createControlFromDescriptor({ type: template }, scene.layout ?? scene);
    control.events.on(event, onAccept);
    control.ui.prepare();
    scene[box] = control;
  }
}
