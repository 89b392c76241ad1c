import { deepCopy } from "../../engine/platform/records";
import type { VariableReference } from "../../runtime/VariableStore";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

// The commands for lists change the list of a variable in place. If another list contains this list as an element, the
// change is visible there, too.

interface ListParams {
  listVariable: VariableReference;
}

interface ElementParams extends ListParams {
  /** Type of the element: 0 number, 1 switch, 2 text, 3 list. */
  valueType: number;
  numberValue?: Value<number>;
  switchValue?: Value<Flag>;
  stringValue?: Value<string>;
  listValue?: Value<unknown[]>;
}

interface IndexParams extends ListParams {
  /** Index of an element, starting at 0. */
  index: Value<number>;
}

interface ReadElementParams extends ListParams {
  valueType: number;
  targetVariable: VariableReference;
}

interface ResultParams extends ListParams {
  targetVariable: VariableReference;
}

function elementFromParams(interpreter: Component_CommandInterpreter, params: ElementParams): unknown {
  switch (params.valueType) {
    case 0:
      return interpreter.numberValueOf(params.numberValue);
    case 1:
      return interpreter.booleanValueOf(params.switchValue);
    case 2:
      return interpreter.stringValueOf(params.stringValue);
    case 3:
      return interpreter.listObjectOf(params.listValue);
    default:
      return undefined;
  }
}

/** Returns the list of the command's variable. If the variable has no list yet, stores a new one in it. */
function ensureStoredList({ interpreter, params }: Command<ListParams>): unknown[] {
  const list = interpreter.listObjectOf(params.listVariable);
  interpreter.setListObjectTo(params.listVariable, list);
  return list;
}

function commandListAdd(this: Command<ElementParams>): void {
  const element = elementFromParams(this.interpreter, this.params);
  const list = ensureStoredList(this);
  if (element !== undefined) list.push(element);
}

/** Inserts a value at an index. An index past the last element does nothing. */
function commandListInsertAt(this: Command<ElementParams & IndexParams>): void {
  const index = this.interpreter.numberValueOf(this.params.index);
  const list = ensureStoredList(this);
  if (index >= 0 && index < list.length)
    list.splice(index, 0, elementFromParams(this.interpreter, this.params));
}

/** Replaces the element at an index. An index past the end extends the list. */
function commandListSet(this: Command<ElementParams & IndexParams>): void {
  const index = this.interpreter.numberValueOf(this.params.index);
  const list = ensureStoredList(this);
  if (index < 0) return;
  while (list.length < index) list.push(null);
  list[index] = elementFromParams(this.interpreter, this.params);
}

function commandListRemoveAt(this: Command<IndexParams>): void {
  const index = this.interpreter.numberValueOf(this.params.index);
  if (index >= 0) this.interpreter.listObjectOf(this.params.listVariable).splice(index, 1);
}

function commandListPop(this: Command<ReadElementParams>): void {
  const list = this.interpreter.listObjectOf(this.params.listVariable);
  storeElement(this, list, list.pop());
}

function commandListShift(this: Command<ReadElementParams>): void {
  const list = this.interpreter.listObjectOf(this.params.listVariable);
  storeElement(this, list, list.shift());
}

/** Stores an element in a variable. An index outside the list leaves the variable unchanged. */
function commandListValueAt(this: Command<ReadElementParams & IndexParams>): void {
  const index = this.interpreter.numberValueOf(this.params.index);
  const list = this.interpreter.listObjectOf(this.params.listVariable);
  if (index >= 0 && index < list.length) storeElement(this, list, list[index]);
}

function storeElement(
  { interpreter, params }: Command<ReadElementParams>,
  list: unknown[],
  element: unknown,
): void {
  interpreter.storeListValue(params.targetVariable, list, element, params.valueType);
}

function commandListClear(this: Command<ListParams>): void {
  this.interpreter.listObjectOf(this.params.listVariable).length = 0;
}

function commandListShuffle(this: Command<ListParams>): void {
  const list = this.interpreter.listObjectOf(this.params.listVariable);
  for (let last = list.length - 1; last > 0; last--) {
    const other = Math.floor(Math.random() * (last + 1));
    [list[last], list[other]] = [list[other], list[last]];
  }
}

/** Sorts a list by value, texts by their character codes. Missing elements go to the end. */
function commandListSort(this: Command<ListParams & { sortOrder: number }>): void {
  const { interpreter, params } = this;
  const direction = { 0: 1, 1: -1 }[params.sortOrder];
  if (!direction) return;
  interpreter.listObjectOf(params.listVariable).sort((a, b) => {
    if (a == null || b == null) return Number(a == null) - Number(b == null);
    return direction * (Number(a > b) - Number(a < b));
  });
}

/** Stores the index of the first element with the same type and value, or -1 if there is none. */
function commandListIndexOf(this: Command<ElementParams & ResultParams>): void {
  const { interpreter, params } = this;
  const element = elementFromParams(interpreter, params);
  const index = element === undefined ? -1 : interpreter.listObjectOf(params.listVariable).indexOf(element);
  interpreter.setNumberValueTo(params.targetVariable, index);
}

function commandListLength(this: Command<ResultParams>): void {
  const { interpreter, params } = this;
  interpreter.setNumberValueTo(params.targetVariable, interpreter.listObjectOf(params.listVariable).length);
}

/** Stores a deep copy of a list in a variable, independent of the original. */
function commandListCopy(this: Command<ResultParams>): void {
  const { interpreter, params } = this;
  interpreter.setListObjectTo(params.targetVariable, deepCopy(interpreter.listObjectOf(params.listVariable)));
}

/** Joins the elements to a text. Unless `order` is 0, first reverses the list, which stays reversed. */
function commandListJoin(this: Command<ResultParams & { order?: number; separator?: string }>): void {
  const { interpreter, params } = this;
  const list = interpreter.listObjectOf(params.listVariable);
  if (params.order !== 0) list.reverse();
  interpreter.setStringValueTo(params.targetVariable, list.join(params.separator ?? ""));
}

interface ListFromTextParams extends ResultParams {
  textVariable: Value<string>;
  separator: Value<string>;
}

function commandListFromText(this: Command<ListFromTextParams>): void {
  const { interpreter, params } = this;
  const separator = interpreter.stringValueOf(params.separator);
  interpreter.setListObjectTo(
    params.targetVariable,
    interpreter.stringValueOf(params.textVariable).split(separator),
  );
}

export const listCommands = {
  "gs.ListAdd": commandListAdd,
  "gs.ListInsertAt": commandListInsertAt,
  "gs.ListSet": commandListSet,
  "gs.ListRemoveAt": commandListRemoveAt,
  "gs.ListPop": commandListPop,
  "gs.ListShift": commandListShift,
  "gs.ListValueAt": commandListValueAt,
  "gs.ListClear": commandListClear,
  "gs.ListShuffle": commandListShuffle,
  "gs.ListSort": commandListSort,
  "gs.ListIndexOf": commandListIndexOf,
  "gs.ListLength": commandListLength,
  "gs.ListCopy": commandListCopy,
  "gs.ListJoin": commandListJoin,
  "gs.ListFromText": commandListFromText,
};
