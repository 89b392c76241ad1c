/*
 * Describes a menu page with the save slots in a scrolling grid. The slots come from a formula,
 * not from a list that is read while the page is described.
 */
import type { LocalizableText } from "../../runtime/documents";
import { formula } from "../../runtime/Formula";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { getDataFields } from "./DataSources";
import { menuPage } from "./menuPage";
import type { ScreenSize } from "./ScreenSize";

const COLUMN_WIDTH = 420;

/** Returns a menu of all save slots. A tap on a slot runs the actions. */
export function slotMenu(screen: ScreenSize, title: LocalizableText, actions: ActionRecord[]): UIDescriptor {
  // Keeps 200 pixels of the screen free and rounds down to whole columns: a width of 1280 gives
  // 1080 / 420, so 2 columns and a list 840 wide. Below 620 the result is 0 columns.
  const columns = Math.floor((screen.width - 200) / COLUMN_WIDTH);
  return menuPage(screen, {
    title,
    width: columns * COLUMN_WIDTH,
    backgroundActions: [{ event: "onCancel", name: "previousLayout" }],
    list: {
      type: "ui.DataScrollView",
      id: "list",
      params: {
        columns,
        spacing: [10, 10],
        dataSource: formula(() => getDataFields().saveGameSlots),
        template: { descriptor: { type: "ui.SaveGameSlot", params: { actions } } },
      },
    },
  });
}
