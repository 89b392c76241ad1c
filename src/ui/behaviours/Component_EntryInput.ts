import { Component } from "../../components/Component";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** Base of the inputs that are typed with buttons and shown character by character, each in a box of its own. */
export abstract class Component_EntryInput extends Component<Object_UIElement> {
  /** Writes each character to the second child of the box in its place; characters without a box are not shown. */
  protected show(characters: string): void {
    this.object.controls?.forEach((box, index) => {
      const label = box?.controls?.[1] as (Object_UIElement & { text: string }) | null | undefined;
      if (label) label.text = characters[index] ?? "";
    });
  }
}

/** Puts a character behind the others; when all places are taken, in the last one. */
export function typeCharacter(typed: string, character: string, places: number): string {
  return typed.slice(0, Math.max(0, places - 1)) + character;
}
