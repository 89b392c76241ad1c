import { saveMenu as geometry } from "../geometry";
import { callEvent } from "../words/flow";
import type { GameScreen } from "../words/screen";
import { page, pauseGame, resumeGame, slotPagesMenu } from "./slotPages";

/** Saves the game as it was when this menu was opened, at once and without a question. */
export const saveMenu: GameScreen = {
  name: "Save Menu",
  order: 2,
  steps: [
    pauseGame,
    slotPagesMenu({
      looks: { ground: "SaveGame_Idle", hover: "SaveGame_Hover", selected: "SaveGame_Hover" },
      buttons: geometry.buttons,
      showThumbnail: (picture, slot) => [callEvent("Show Save Game Image", picture, slot, page)],
      onSlot: (slot) => [callEvent("Save Game", page, slot)],
      slotsChange: true,
      onBack: resumeGame,
    }),
  ],
};
