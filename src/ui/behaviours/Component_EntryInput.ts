import { Component } from "../../components/Component";
import { Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { GlobalListeners } from "./GlobalListeners";

const KEYPAD_0 = 96;
const KEYPAD_9 = 105;

/** Base of the text and number inputs, which show each character in its own box. */
export abstract class Component_EntryInput extends Component<Object_UIElement> {
  static override objectCodecBlackList = ["listeners"];

  protected override listeners = new GlobalListeners();

  /** Adds a letter or a digit that the player has typed on the keyboard. */
  protected abstract typeCharacter(character: string): void;
  protected abstract removeLastCharacter(): void;

  override setupEventHandlers(): void {
    this.listeners.replaceHandlers(this.object, { keyDown: () => this.onKeyDown() });
  }

  /** Shows one character in each box, as the text of the box's second child. Ignores surplus characters. */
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

/** Appends a character. If the text is already `maxLength` long, replaces its last character. */
export function appendCharacter(typed: string, character: string, maxLength: number): string {
  return typed.slice(0, Math.max(0, maxLength - 1)) + character;
}

/**
 * Returns the letter or digit of a key, or null for other keys. Key codes are upper-case ASCII, except on the keypad.
 */
function characterOfKey(code: number): string | null {
  if (code >= KEYPAD_0) return String(code - KEYPAD_0);
  const character = String.fromCharCode(code);
  if (/\d/.test(character)) return character;
  if (!/[A-Z]/.test(character)) return null;
  return Input.press(Input.KEY_SHIFT) ? character : character.toLowerCase();
}
