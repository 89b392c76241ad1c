import type { Object_UIElement } from "../framework/Object_UIElement";
import { selfAndAncestors } from "../values/selfAndAncestors";

/** The row that a control stands in, or is: what was made for an item of a list. Its `index` is the item's place. */
export function rowOf(control: Object_UIElement): Object_UIElement | undefined {
  for (const place of selfAndAncestors(control)) {
    const item = place.data?.[0];
    if (item !== undefined && item !== null) return place as Object_UIElement;
  }
  return undefined;
}

/** The item that the row was made for. */
export function itemOf<Item>(control: Object_UIElement): Item | undefined {
  return rowOf(control)?.data[0] as Item | undefined;
}

/** What stands now at the row's place in a list whose entries may be replaced meanwhile. */
export function entryAtRowOf<Entry>(control: Object_UIElement, list: Entry[]): Entry | undefined {
  return list[rowOf(control)?.index ?? -1];
}
