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
    // An empty `image` means an empty slot. Clear the variable before loading, so that later saved games do not contain
    // the thumbnail.
    onSlot: (slot, thumbnail) => [
      readPictureImage(thumbnail, image),
      ifText(image, "≠", "", [setText(image, ""), callEvent("Load Game", page, slot)]),
    ],
    plain: true,
  }),
};
