/*
 * Lays out the title screen from a table of menu entries. The table supplies the id, text and
 * action of each entry, and the position in the table decides where the entry stands on the
 * diagonal. Picture and music are given as functions or formulas, so they are looked up when the
 * screen needs them and not when this module loads.
 */
import { formula } from "../../runtime/Formula";
import { RecordManager } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { systemPictureName } from "./menuBackground";
import type { ScreenSize } from "./ScreenSize";

const openLayoutAction = (name: string): ActionRecord => ({
  name: "switchLayout",
  params: { name, savePrevious: true },
});

/**
 * Columns are control id, text id, default text and action. `as const` keeps each row a tuple, so
 * the destructuring below gets a separate type for each column.
 */
const ENTRIES = [
  ["newGameText", "4FE8B0BD58FD914BFA8824E07226FB7F7974", "New Game", { name: "newGame" }],
  ["loadGame", "0B92E27C6AAE1648AF1B28B2E938923EDDD7", "Load Game", openLayoutAction("loadMenuLayout")],
  ["gallery", "5DC22AD29AE4C84F4979470215C2383A0620", "Gallery", openLayoutAction("cgGalleryLayout")],
  ["settings", "D77D7952535CB1422759B668DBFB3C4FD441", "Settings", openLayoutAction("settingsMenuLayout")],
  ["quit", "377A3D6B2286414CAB8AAA93605A675D3AD6", "Quit", { name: "quitGame" }],
] as const;

/** Title screen: the game's picture and a diagonal menu. */
export function Layout_Title({ width, height }: ScreenSize): UIDescriptor {
  // Each entry stands 10 pixels further left and 50 pixels lower than the one before: "New Game"
  // is at 70% and 50%, "Quit" (step 4) at 70% - 40 and 50% + 200.
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    music: formula(() => RecordManager.system?.titleMusic),
    preload: { graphics: [{ name: formula(() => systemPictureName("titleScreen")) }] },
    controls: [
      {
        type: "ui.Image",
        image: () => systemPictureName("titleScreen"),
        frame: [0, 0, width, height],
      },
      ...ENTRIES.map(([id, lcId, defaultText, action], step) => ({
        // The frame is only a point, on which the text of the menu entry is centred.
        type: "ui.FreeLayout",
        frame: [`70% - ${step * 10}`, `50% + ${step * 50}`, 0, 0],
        controls: [
          {
            type: "ui.Text",
            id,
            style: "titleText",
            text: { lcId, defaultText },
            sizeToFit: true,
            alignmentX: "center",
            alignmentY: "center",
            action,
          },
        ],
      })),
    ],
  };
}
