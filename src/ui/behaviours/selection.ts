import type { Object_Base } from "../../objects/Object_Base";
import { SceneManager } from "../../services";

/** Keeps whether its object is selected: the `ui` of a control, or the behaviour of a hotspot on the stage. */
interface Selectable {
  object: Object_Base;
  selected: boolean;
}

/** Turns a lone object over. One of a group takes the place of whoever was selected there. */
export function selectOrToggle(keeper: Selectable): void {
  const { object } = keeper;
  const { group } = object;
  keeper.selected = group ? true : !keeper.selected;
  if (!group) return;
  for (const member of SceneManager.objectsByGroup(group)) {
    if (member === object) continue;
    const { behavior, ui } = member as { behavior?: Selectable; ui?: Selectable };
    const other = ui ?? behavior;
    if (other) other.selected = false;
    member.needsUpdate = true;
  }
}
