import type { NamedHandler } from "../engine/platform/CallBack";
import { removeFirst } from "../engine/platform/lists";
import type { Object_Scene } from "../objects/Object_Scene";
import type { ChoiceEntry } from "../runtime/SceneData";
import { GameManager, UIManager } from "../services";
import { Component_LayoutSceneBehavior } from "./Component_LayoutSceneBehavior";

/** Where the scene holds the open box of each kind of question. */
type QuestionBox = "choiceWindow" | "inputNumberBox" | "inputTextBox";

interface Question {
  box: QuestionBox;
  template: string;
  /** How the box tells the answer, and to whom. */
  event: "selectionAccept" | "accept";
  onAccept: NamedHandler;
  /** The rows of a choice. */
  choices?: ChoiceEntry[];
  /** From the temporary fields the other boxes read how long the answer may be. */
  length?: { digits: number } | { letters: number };
}

/** What the player is asked. Of each kind the latest question has a box; the one before comes back behind it. */
export abstract class Component_SceneQuestions extends Component_LayoutSceneBehavior<Object_Scene> {
  private questions: Question[] = [];
  /** The rows for the next choice, while another is on the screen. */
  private nextChoices: ChoiceEntry[] = [];

  /** Where the rows for the next choice are put together. Those on the screen stay as they are: a tap means them. */
  get pendingChoices(): ChoiceEntry[] {
    return this.latestQuestion("choiceWindow") ? this.nextChoices : this.object.choices;
  }

  /** Gives these rows to whoever offers them, or passes over them. */
  removePendingChoices(): ChoiceEntry[] {
    return this.pendingChoices.splice(0);
  }

  /** Offers the scene's choices. Each row stands in its own place when one of them has one. */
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

  /** Whoever asked has an answer, or waits no more. */
  closeQuestions(asker: object): void {
    for (const question of this.questions.filter(({ onAccept }) => onAccept.object === asker))
      this.closeQuestion(question);
  }

  /** A page, which asks by itself, ends its question by disposing the box. */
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

  /** The time for a choice ends with it. */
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

  private showLatestQuestion(box: QuestionBox): void {
    const scene = this.object;
    const question = this.latestQuestion(box);
    if (box === "choiceWindow") scene.choices = question?.choices ?? this.nextChoices.splice(0);
    scene[box]?.dispose();
    scene[box] = null;
    if (!question) return;
    const { template, event, onAccept, length } = question;
    Object.assign(GameManager.tempFields, length);
    // A scene such as the title has no interface to hold it.
    const control = UIManager.createControlFromDescriptor({ type: template }, scene.layout ?? scene);
    control.events.on(event, onAccept);
    control.ui.prepare();
    scene[box] = control;
  }
}
