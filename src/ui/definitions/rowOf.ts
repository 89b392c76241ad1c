import type { Object_UIElement } from "../framework/Object_UIElement";
import { selfAndAncestors } from "../values/selfAndAncestors";

/** Returns the list row that contains the control, or the control itself if it is a row. */
export function rowOf(control: Object_UIElement): Object_UIElement | undefined {
  for (const ancestor of selfAndAncestors(control)) {
    const item = ancestor.data?.[0];
    if (item !== undefined && item !== null) return ancestor as Object_UIElement;
  }
  return undefined;
}

/** Returns the data item of the list row that contains the control. */
export function itemOf<Item>(control: Object_UIElement): Item | undefined {
  return rowOf(control)?.data[0] as Item | undefined;
}

/** Returns the entry of `list` at the index of the control's row. The data in the row itself may be outdated. */
export function entryAtRowOf<Entry>(control: Object_UIElement, list: Entry[]): Entry | undefined {
  return list[rowOf(control)?.index ?? -1];
}
