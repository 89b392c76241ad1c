import type { Object_UIElement } from "../ui/framework/Object_UIElement";

/**
 * The logic of a formula: `o` is the object that it runs for (a control, or a data item), `d` the data item that a
 * grid shows in that control, `value` what a writing formula is to store.
 */
type FormulaLogic = (o: never, d: never, value: never, self: Formula) => unknown;

/**
 * Logic with a little memory, kept in a descriptor and run by whoever reads the value that it stands for.
 * A copy shares the logic and begins with its own memory.
 */
export class Formula {
  static objectCodecBlackList = ["exec_"];

  exec_: FormulaLogic;
  data: unknown;
  /** With an event, the formula runs only when that event occurs. */
  event: string | null;
  /** True until the first run has returned. */
  onInitialize = true;
  numbers: number[] = new Array(10).fill(0);
  strings: string[] = new Array(10).fill("");

  constructor(logic: FormulaLogic = () => undefined, data: unknown = null, event: string | null = null) {
    this.exec_ = logic;
    this.data = data;
    this.event = event;
  }

  /** Runs the logic for an object. A formula that runs another one hands on its own object. */
  exec(object: unknown, value?: unknown): unknown {
    const item = (object as { data?: unknown[] } | null | undefined)?.data?.[0];
    const logic = this.exec_ as (o: unknown, d: unknown, value: unknown, self: Formula) => unknown;
    const result = logic(object, item, value, this);
    this.onInitialize = false;
    return result;
  }

  /** Whether a number differs from the one of the last call. */
  onChange(number: number): boolean {
    const hasChanged = this.numbers[0] !== number;
    this.numbers[0] = number;
    return hasChanged;
  }

  /** Whether a text differs from the one of the last call. */
  onTextChange(text: string): boolean {
    const hasChanged = this.strings[0] !== text;
    this.strings[0] = text;
    return hasChanged;
  }
}

/** Makes a formula whose logic knows what it runs for. */
export function formula<Item = unknown, Value = unknown>(
  logic: (o: Object_UIElement, d: Item, value: Value, self: Formula) => unknown,
  data?: unknown,
  event?: string,
): Formula {
  return new Formula(logic as FormulaLogic, data, event);
}
