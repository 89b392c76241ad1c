import { callEvent, ifText } from "../builders/flow";
import { readPictureImage } from "../builders/pictures";
import type { GameScreen } from "../builders/screen";
import { setText } from "../builders/values";
import { loadMenu as geometry } from "../geometry";
import { localText } from "../names/variables";
import { page, saveSlotMenu } from "./slotPages";

const image = localText(0);

export const loadMenu: GameScreen = {
  name: "Load Menu",
  order: 1,
  steps: saveSlotMenu({
    pictures: { ground: "LoadGame_Idle", hover: "LoadGame_Hover", selected: "LoadGame_Selected" },
    buttons: geometry.buttons,
    // An empty place has nothing to ask for. What the variable holds would go into every later saved game.
    onSlot: (slot, thumbnail) => [
      readPictureImage(thumbnail, image),
      ifText(image, "≠", "", [setText(image, ""), callEvent("Load Game", page, slot)]),
    ],
    plain: true,
  }),
};
