import type { Object_Base } from "../../objects/Object_Base";
import { SceneManager } from "../../services";

/** Component that stores whether its object is selected: the `ui` of a control, or the `behavior` of a hotspot. */
interface Selectable {
  object: Object_Base;
  selected: boolean;
}

/** Toggles the selection of an object without a group. In a group, selects the object and deselects all others. */
export function selectOrToggle(selectable: Selectable): void {
  const { object } = selectable;
  const { group } = object;
  selectable.selected = group ? true : !selectable.selected;
  if (!group) return;
  for (const member of SceneManager.objectsByGroup(group)) {
    if (member === object) continue;
    const { behavior, ui } = member as { behavior?: Selectable; ui?: Selectable };
    const other = ui ?? behavior;
    if (other) other.selected = false;
    member.needsUpdate = true;
  }
}
