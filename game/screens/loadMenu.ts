import { loadMenu as geometry } from "../geometry";
import { callEvent } from "../words/flow";
import type { GameScreen } from "../words/screen";
import { page, pauseGame, resumeGame, slotPagesMenu } from "./slotPages";

export const loadMenu: GameScreen = {
  name: "Load Menu",
  order: 1,
  steps: [
    pauseGame,
    slotPagesMenu({
      looks: { ground: "LoadGame_Idle", hover: "LoadGame_Hover", selected: "LoadGame_Selected" },
      buttons: geometry.buttons,
      showThumbnail: (picture, slot) => [callEvent("Show Save Game Image", picture, slot, page)],
      onSlot: (slot) => [callEvent("Load Game", page, slot)],
      onBack: resumeGame,
    }),
  ],
};
