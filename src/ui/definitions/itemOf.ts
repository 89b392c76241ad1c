import type { Object_UIElement } from "../framework/Object_UIElement";
import { outwardsFrom } from "../values/outwardsFrom";

/** The data item of the row that a control stands in; nothing outside a data grid. */
export function itemOf<Item>(control: Object_UIElement): Item | undefined {
  for (const { data } of outwardsFrom(control)) {
    const item = data?.[0];
    if (item !== undefined && item !== null) return item as Item;
  }
  return undefined;
}
