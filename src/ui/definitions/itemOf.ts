import type { Object_UIElement } from "../framework/Object_UIElement";

/** The data item of the row that a control stands in; nothing outside a data grid. */
export function itemOf<Item>(control: Object_UIElement): Item | undefined {
  for (let place: Object_UIElement | null = control; place; place = place.parent as Object_UIElement | null) {
    const item = place.data?.[0];
    if (item !== undefined && item !== null) return item as Item;
  }
  return undefined;
}
