import type { Formula } from "../../runtime/Formula";
import { formulaValue } from "../../runtime/formulaValue";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { appendCharacter, Component_EntryInput } from "./Component_EntryInput";

/** Number input with a box for each digit. */
export class Component_NumberInput extends Component_EntryInput {
  digits: number;
  /** Entered digits, without leading zeros. */
  number = "";

  constructor(params?: { digits?: number | Formula } | null) {
    super();
    this.digits = formulaValue<number>(this, params?.digits ?? 0);
  }

  action_addNumber(sender: Object_UIElement, params: { number: number | Formula }): void {
    const digit = formulaValue<number>(sender, params.number);
    if (!this.number && digit === 0) return;
    this.number = appendCharacter(this.number, String(digit), this.digits);
    this.setNumber(this.number);
  }

  action_removeNumber(): void {
    this.number = this.number.slice(0, -1);
    this.setNumber(this.number);
  }

  protected override typeCharacter(character: string): void {
    if (/\d/.test(character)) this.action_addNumber(this.object, { number: Number(character) });
  }

  protected override removeLastCharacter(): void {
    this.action_removeNumber();
  }

  /** Shows a number with leading zeros in the boxes. Does not change the entered `number`. */
  setNumber(number: string): void {
    this.showCharacters(number.padStart(this.digits, "0"));
  }
}
