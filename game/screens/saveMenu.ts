import { callEvent } from "../builders/flow";
import type { GameScreen } from "../builders/screen";
import { saveMenu as geometry } from "../geometry";
import { page, saveSlotMenu } from "./slotPages";

/** Saves the state that the game had when the player opened this menu. Overwrites a used slot without confirmation. */
export const saveMenu: GameScreen = {
  name: "Save Menu",
  order: 2,
  steps: saveSlotMenu({
    pictures: { ground: "SaveGame_Idle", hover: "SaveGame_Hover", selected: "SaveGame_Hover" },
    buttons: geometry.buttons,
    onSlot: (slot) => [callEvent("Save Game", page, slot)],
    slotsChange: true,
  }),
};
