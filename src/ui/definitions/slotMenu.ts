import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { formula } from "../values/Formula";
import { backButtonFrame } from "./backButton";
import { fields } from "./DataSources";
import { menuBackground, menuBackgroundName } from "./menuBackground";
import type { ScreenSize } from "./ScreenSize";

const COLUMN_WIDTH = 420;
const GAP = 10;
const TITLE_HEIGHT = 45;

/** A menu of all saved games. A tap on one runs the actions; a right click on the background goes back. */
export function slotMenu(screen: ScreenSize, title: LocalizableText, actions: ActionRecord[]): UIDescriptor {
  const { width, height } = screen;
  const columns = Math.floor((width - 200) / COLUMN_WIDTH);
  const listWidth = columns * COLUMN_WIDTH;
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    preload: { graphics: [menuBackgroundName] },
    controls: [
      { ...menuBackground(screen), action: { event: "onCancel", name: "previousLayout" } },
      { type: "ui.BackButton", frame: backButtonFrame(screen) },
      { type: "ui.TitledWindow", frame: [20, 0, listWidth, height], params: { title } },
      {
        type: "ui.DataScrollView",
        id: "list",
        frame: [20, TITLE_HEIGHT, listWidth, height - TITLE_HEIGHT - GAP],
        params: {
          columns,
          spacing: [GAP, GAP],
          dataSource: formula(() => fields().saveGameSlots),
          template: {
            size: [COLUMN_WIDTH - GAP, Math.max(height / 8, 90)],
            descriptor: { type: "ui.SaveGameSlot", params: { actions } },
          },
        },
      },
    ],
  };
}
