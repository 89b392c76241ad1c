/*
 * Builds the slot menu for loading, where a tap runs a chain of three actions. The first stores
 * the tapped row's index in `tempFields.slot`. The other two read it and have opposite
 * confirmation conditions, so a used slot leads either to the question or straight to loading. A
 * slot without a date meets neither.
 */
import { formula } from "../../runtime/Formula";
import { GameManager } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Condition } from "../behaviours/Component_Handler";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { confirmationAction } from "./confirmation";
import { getDataFields } from "./DataSources";
import { rowOf } from "./rowOf";
import type { ScreenSize } from "./ScreenSize";
import { slotMenu } from "./slotMenu";

/** Menu that loads the tapped game, usually after a confirmation. */
export function Layout_LoadMenu(screen: ScreenSize): UIDescriptor {
  // The slot comes from `tempFields` and not from the tapped row, because this action is also
  // handed to the confirmation, which is not part of that row.
  const load: ActionRecord = {
    name: "loadGame",
    params: { slot: formula(() => GameManager.tempFields.slot) },
  };
  const question = {
    lcId: "2BD08CC65B9A2248C749B9C4DEEAADE8E20A",
    defaultText: "Do you really want to load?",
  };
  return slotMenu(screen, { lcId: "B215F6EB2576884547399CC0CF2F38E855FD", defaultText: "Load Game" }, [
    { name: "executeFormulas", params: [formula(storeTappedSlot)] },
    { ...confirmationAction(question, [load]), conditions: [slotIsUsed, confirmationIs(true)] },
    { ...load, conditions: [slotIsUsed, confirmationIs(false)] },
  ]);
}

function storeTappedSlot(area: Object_UIElement): void {
  GameManager.tempFields.slot = rowOf(area)?.index;
}

/**
 * A slot counts as used once it has a date. With no stored index, slot 0 is tested.
 */
const slotIsUsed: Condition = {
  field: formula(() => Boolean(getDataFields().saveGameSlots[GameManager.tempFields.slot ?? 0]?.date)),
  equalTo: true,
};

/**
 * The question needs both values on: with `confirmation` true and `loadMenuAccess` false,
 * `confirmationIs(false)` holds and the game loads at once.
 */
function confirmationIs(isRequired: boolean): Condition {
  const requiresConfirmation = (): boolean =>
    Boolean(getDataFields().settings.confirmation && getDataFields().tempSettings.loadMenuAccess);
  return { field: formula(requiresConfirmation), equalTo: isRequired };
}
