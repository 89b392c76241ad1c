import { Component } from "../components/Component";
import type { Object_Base } from "../objects/Object_Base";
import { InterpreterContext } from "../runtime/InterpreterContext";
import { isVariableReference, type VariableReference } from "../runtime/VariableStore";
import { GameManager, Graphics } from "../services";
import type { CommandList } from "./Command";
import { type ChangeNumberParams, changeDecimalVariables } from "./commands/variables";

/** A parameter of a command: the value itself, or the variable that holds it. */
export type Value<T> = T | VariableReference;

/** A game object with commands of its own: a scene or a common event. */
export type CommandOwner = Object_Base & { readonly commands: CommandList | null };

type Comparable = number | string | boolean;

const comparisons: readonly ((a: Comparable, b: Comparable) => boolean)[] = [
  (a, b) => a === b,
  (a, b) => a !== b,
  (a, b) => a > b,
  (a, b) => a >= b,
  (a, b) => a < b,
  (a, b) => a <= b,
];

/** Reads and changes the variables of commands. An unset variable reads as 0, "", false or an empty list. */
export abstract class Component_CommandValues extends Component<CommandOwner> {
  /** Selects the set of local variables that the commands use. */
  context: InterpreterContext = new InterpreterContext();

  numberValueOf(value: Value<number> | null | undefined): number {
    return GameManager.variableStore.numberValueOf(value, this.context);
  }

  stringValueOf(value: Value<string> | null | undefined): string {
    return GameManager.variableStore.stringValueOf(value, this.context);
  }

  booleanValueOf(value: Value<boolean | number> | null | undefined): boolean {
    return GameManager.variableStore.booleanValueOf(value, this.context);
  }

  /** Returns the stored list of a variable, not a copy. */
  listObjectOf(value: Value<unknown[]> | null | undefined): unknown[] {
    return GameManager.variableStore.listObjectOf(value, this.context);
  }

  /** Returns a duration in frames. A plain number is in frames already; a variable holds milliseconds. */
  durationValueOf(value: Value<number> | null | undefined): number {
    if (!isVariableReference(value)) return Math.round(value || 0);
    return Math.round((this.numberValueOf(value) / 1000) * Graphics.frameRate);
  }

  // The `…AtIndex` methods address a variable by its index. `scope`: 0 local, 1 global, 2 persistent.

  numberValueAtIndex(scope: number, index: number, domain?: string | number): number {
    return GameManager.variableStore.numberValueAtIndex(scope, index, domain, this.context);
  }

  stringValueAtIndex(scope: number, index: number, domain?: string | number): string {
    return GameManager.variableStore.stringValueAtIndex(scope, index, domain, this.context);
  }

  booleanValueAtIndex(scope: number, index: number, domain?: string | number): boolean {
    return GameManager.variableStore.booleanValueAtIndex(scope, index, domain, this.context);
  }

  setNumberValueAtIndex(scope: number, index: number, value: number, domain?: string | number): void {
    GameManager.variableStore.setNumberValueAtIndex(scope, index, value, domain, this.context);
  }

  setStringValueAtIndex(scope: number, index: number, value: string, domain?: string | number): void {
    GameManager.variableStore.setStringValueAtIndex(scope, index, value, domain, this.context);
  }

  setBooleanValueAtIndex(scope: number, index: number, value: boolean, domain?: string | number): void {
    GameManager.variableStore.setBooleanValueAtIndex(scope, index, value, domain, this.context);
  }

  setNumberValueTo(variable: VariableReference, value: number): void {
    GameManager.variableStore.setNumberValueTo(variable, value, this.context);
  }

  setStringValueTo(variable: VariableReference, value: string): void {
    GameManager.variableStore.setStringValueTo(variable, value, this.context);
  }

  setBooleanValueTo(variable: VariableReference, value: boolean): void {
    GameManager.variableStore.setBooleanValueTo(variable, value, this.context);
  }

  setListObjectTo(variable: VariableReference, value: unknown[]): void {
    GameManager.variableStore.setListObjectTo(variable, value, this.context);
  }

  /** Compares two values. `operation`: 0 equal, 1 not equal, 2 greater, 3 at least, 4 less, 5 at most. */
  compare<T extends Comparable>(a: T, b: T, operation: number): boolean {
    return comparisons[operation]?.(a, b) ?? false;
  }

  /** Changes number variables. `roundMethod`: 0 none, 1 nearest, 2 up, 3 down. The result of modulo is not rounded. */
  changeDecimalVariables(params: ChangeNumberParams, roundMethod: number): void {
    changeDecimalVariables(this, params, roundMethod);
  }

  /**
   * Stores a list element in a variable. `valueType`: 0 number, 1 switch, 2 text, 3 list. A missing element counts as
   * 0.
   */
  storeListValue(variable: VariableReference, _list: unknown[], value: unknown, valueType: number): void {
    const element = value ?? 0;
    const isList = Array.isArray(element);
    if (valueType === 0) this.setNumberValueTo(variable, isList ? 0 : Number(element) || 0);
    if (valueType === 1) this.setBooleanValueTo(variable, Boolean(element));
    if (valueType === 2) this.setStringValueTo(variable, String(element));
    if (valueType === 3) this.setListObjectTo(variable, isList ? element : []);
  }
}
