import type { Object_Base } from "../../objects/Object_Base";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** Yields an object, then its ancestors up to the scene. The scene lacks most fields of a control. */
export function* selfAndAncestors(
  start: Object_Base | null | undefined,
): Generator<Partial<Object_UIElement>> {
  for (let object = start; object; object = object.parent) yield object as Partial<Object_UIElement>;
}
