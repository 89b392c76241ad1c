/*
 * Keeps the entered text and redraws the boxes after each change. Typed keys and the two actions
 * share one path: they change `text`, then pass it to `setText`.
 */
import type { Formula } from "../../runtime/Formula";
import { formulaValue } from "../../runtime/formulaValue";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { appendCharacter, Component_EntryInput } from "./Component_EntryInput";

/** Text input with a box for each letter. */
export class Component_TextInput extends Component_EntryInput {
  letters: number;
  text = "";

  constructor(params?: { letters?: number | Formula } | null) {
    super();
    this.letters = formulaValue<number>(this, params?.letters ?? 0);
  }

  action_addLetter(_sender: Object_UIElement, params: { letter: string }): void {
    this.text = appendCharacter(this.text, params.letter, this.letters);
    this.setText(this.text);
  }

  action_removeLetter(): void {
    // On an empty text, `slice` returns an empty text again, so no check is needed.
    this.text = this.text.slice(0, -1);
    this.setText(this.text);
  }

  protected override typeCharacter(letter: string): void {
    this.action_addLetter(this.object, { letter });
  }

  protected override removeLastCharacter(): void {
    this.action_removeLetter();
  }

  /** Shows a text in the boxes. Does not change the entered `text`. */
  setText(text: string): void {
    // Pads with spaces up to `letters`: with 5, "AB" becomes "AB" and three spaces. A longer text
    // is not cut.
    this.showCharacters(text.padEnd(this.letters, " "));
  }
}
