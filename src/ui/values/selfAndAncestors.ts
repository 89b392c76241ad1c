import type { Object_Base } from "../../objects/Object_Base";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** An object and all that stands around it, the innermost first. The scene at the end is no control. */
export function* selfAndAncestors(
  start: Object_Base | null | undefined,
): Generator<Partial<Object_UIElement>> {
  for (let place = start; place; place = place.parent) yield place as Partial<Object_UIElement>;
}
