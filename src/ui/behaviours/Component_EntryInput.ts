import { Component } from "../../components/Component";
import { Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { GlobalListeners } from "./GlobalListeners";

const KEYPAD_0 = 96;
const KEYPAD_9 = 105;

/** Base of the inputs that are typed with buttons or keys and shown character by character, each in a box of its own. */
export abstract class Component_EntryInput extends Component<Object_UIElement> {
  static override objectCodecBlackList = ["listeners"];

  protected override listeners = new GlobalListeners();

  /** Takes a letter or a digit from the keyboard. */
  protected abstract typeCharacter(character: string): void;
  protected abstract removeLastCharacter(): void;

  override setupEventHandlers(): void {
    this.listeners.listen(this.object, { keyDown: () => this.onKeyDown() });
  }

  /** Writes each character to the second child of the box in its place; characters without a box are not shown. */
  protected showCharacters(characters: string): void {
    this.object.controls?.forEach((box, index) => {
      const label = box?.controls?.[1] as (Object_UIElement & { text: string }) | null | undefined;
      if (label) label.text = characters[index] ?? "";
    });
  }

  private onKeyDown(): void {
    for (let code = Input.KEY_BACK_SPACE; code <= KEYPAD_9; code++) {
      const isNew = Input.press(code) && Input.pressTimes[code] === 0;
      if (!isNew) continue;
      const character = characterOfKey(code);
      if (code === Input.KEY_BACK_SPACE) this.removeLastCharacter();
      else if (character) this.typeCharacter(character);
    }
  }
}

/** Puts a character behind the others; when all places are taken, in the last one. */
export function appendCharacter(typed: string, character: string, maxLength: number): string {
  return typed.slice(0, Math.max(0, maxLength - 1)) + character;
}

/** Codes of letters and digits are those of their capital characters. */
function characterOfKey(code: number): string | null {
  if (code >= KEYPAD_0) return String(code - KEYPAD_0);
  const character = String.fromCharCode(code);
  if (/\d/.test(character)) return character;
  if (!/[A-Z]/.test(character)) return null;
  return Input.press(Input.KEY_SHIFT) ? character : character.toLowerCase();
}
