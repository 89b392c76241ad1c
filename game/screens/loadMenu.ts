import { loadMenu as geometry } from "../geometry";
import { callEvent } from "../words/flow";
import type { GameScreen } from "../words/screen";
import { page, savedGamesMenu } from "./slotPages";

export const loadMenu: GameScreen = {
  name: "Load Menu",
  order: 1,
  steps: savedGamesMenu({
    looks: { ground: "LoadGame_Idle", hover: "LoadGame_Hover", selected: "LoadGame_Selected" },
    buttons: geometry.buttons,
    onSlot: (slot) => [callEvent("Load Game", page, slot)],
  }),
};
