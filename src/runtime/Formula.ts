import type { Object_UIElement } from "../ui/framework/Object_UIElement";

/**
 * Function of a formula. `o` is usually the UI control that has the formula, `d` the list entry that this control
 * shows, and `value` the new value of a setting, if the formula stores one.
 */
type FormulaLogic = (o: never, d: never, value: never, self: Formula) => unknown;

/**
 * Function in the descriptor (plain data) of a UI control. In place of a value, a formula runs whenever the value is
 * read; in the list `formulas`, whenever the control is updated. `numbers` and `strings` keep data between the runs.
 * Copies share the function, but not the data.
 */
export class Formula {
  static objectCodecBlackList = ["exec_"];

  exec_: FormulaLogic;
  data: unknown;
  /** If set, a formula in the list `formulas` runs only when this event occurs. */
  event: string | null;
  /** True during the first run of the formula. */
  onInitialize = true;
  numbers: number[] = new Array(10).fill(0);
  strings: string[] = new Array(10).fill("");

  constructor(logic: FormulaLogic = () => undefined, data: unknown = null, event: string | null = null) {
    this.exec_ = logic;
    this.data = data;
    this.event = event;
  }

  /** Runs the formula for `object`. Inside another formula, pass that formula's `o`. */
  exec(object: unknown, value?: unknown): unknown {
    const item = (object as { data?: unknown[] } | null | undefined)?.data?.[0];
    const logic = this.exec_ as (o: unknown, d: unknown, value: unknown, self: Formula) => unknown;
    const result = logic(object, item, value, this);
    this.onInitialize = false;
    return result;
  }

  /** Stores the number and returns whether it has changed since the previous call. */
  onChange(number: number): boolean {
    const hasChanged = this.numbers[0] !== number;
    this.numbers[0] = number;
    return hasChanged;
  }

  /** Stores the text and returns whether it has changed since the previous call. */
  onTextChange(text: string): boolean {
    const hasChanged = this.strings[0] !== text;
    this.strings[0] = text;
    return hasChanged;
  }
}

/** Creates a formula with TypeScript types for its function. */
export function formula<Item = unknown, Value = unknown>(
  logic: (o: Object_UIElement, d: Item, value: Value, self: Formula) => unknown,
  data?: unknown,
  event?: string,
): Formula {
  return new Formula(logic as FormulaLogic, data, event);
}
