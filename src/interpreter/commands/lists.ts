import { deepCopy } from "../../engine/platform/records";
import type { VariableReference } from "../../runtime/VariableStore";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

// A list that a variable holds is shared: commands change it in place, and other lists may hold it as an element.

interface ListParams {
  listVariable: VariableReference;
}

interface ElementParams extends ListParams {
  /** 0 number, 1 switch, 2 text, 3 list; tells which of the values counts. */
  valueType: number;
  numberValue?: Value<number>;
  switchValue?: Value<Flag>;
  stringValue?: Value<string>;
  listValue?: Value<unknown[]>;
}

interface IndexParams extends ListParams {
  /** From 0. */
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

/** The list, stored in its variable from now on, even if that held none. */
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

/** Puts a value before the element at a place; behind the last one there is none. */
function commandListInsertAt(this: Command<ElementParams & IndexParams>): void {
  const place = this.interpreter.numberValueOf(this.params.index);
  const list = ensureStoredList(this);
  if (place >= 0 && place < list.length)
    list.splice(place, 0, elementFromParams(this.interpreter, this.params));
}

/** Replaces an element. A place behind the end makes the list longer. */
function commandListSet(this: Command<ElementParams & IndexParams>): void {
  const place = this.interpreter.numberValueOf(this.params.index);
  const list = ensureStoredList(this);
  if (place < 0) return;
  while (list.length < place) list.push(null);
  list[place] = elementFromParams(this.interpreter, this.params);
}

function commandListRemoveAt(this: Command<IndexParams>): void {
  const place = this.interpreter.numberValueOf(this.params.index);
  if (place >= 0) this.interpreter.listObjectOf(this.params.listVariable).splice(place, 1);
}

function commandListPop(this: Command<ReadElementParams>): void {
  const list = this.interpreter.listObjectOf(this.params.listVariable);
  storeElement(this, list, list.pop());
}

function commandListShift(this: Command<ReadElementParams>): void {
  const list = this.interpreter.listObjectOf(this.params.listVariable);
  storeElement(this, list, list.shift());
}

/** Reads an element; a place outside the list leaves the variable as it is. */
function commandListValueAt(this: Command<ReadElementParams & IndexParams>): void {
  const place = this.interpreter.numberValueOf(this.params.index);
  const list = this.interpreter.listObjectOf(this.params.listVariable);
  if (place >= 0 && place < list.length) storeElement(this, list, list[place]);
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

/** Sorts by value, texts by their characters' codes; empty places go to the end. */
function commandListSort(this: Command<ListParams & { sortOrder: number }>): void {
  const { interpreter, params } = this;
  const direction = { 0: 1, 1: -1 }[params.sortOrder];
  if (!direction) return;
  interpreter.listObjectOf(params.listVariable).sort((a, b) => {
    if (a == null || b == null) return Number(a == null) - Number(b == null);
    return direction * (Number(a > b) - Number(a < b));
  });
}

/** Finds the first element of the same kind and value; -1 when there is none. */
function commandListIndexOf(this: Command<ElementParams & ResultParams>): void {
  const { interpreter, params } = this;
  const element = elementFromParams(interpreter, params);
  const place = element === undefined ? -1 : interpreter.listObjectOf(params.listVariable).indexOf(element);
  interpreter.setNumberValueTo(params.targetVariable, place);
}

function commandListLength(this: Command<ResultParams>): void {
  const { interpreter, params } = this;
  interpreter.setNumberValueTo(params.targetVariable, interpreter.listObjectOf(params.listVariable).length);
}

/** The only way to a list of one's own. */
function commandListCopy(this: Command<ResultParams>): void {
  const { interpreter, params } = this;
  interpreter.setListObjectTo(params.targetVariable, deepCopy(interpreter.listObjectOf(params.listVariable)));
}

/** Joins the elements to a text. Unless `order` is 0 the list is turned round before, and stays so. */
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
