/*
 * Sorts the common events into folders and gives each folder its uid and its sort value. The
 * database turns this list into documents: each event's document gets the uid of its folder, and
 * the folders themselves go under `rootFolderUid`. An event that is in none of these lists gets no
 * document, so a new event must be added here.
 */
import type { CommonEvent } from "../builders/commonEvent";
import { addChoice, showChoices } from "./choices";
import { backToTitle, confirm } from "./confirm";
import { showGalleryImage, showGalleryThumb } from "./gallery";
import { inputNumber } from "./inputNumber";
import { inputText } from "./inputText";
import { hideMessageBox, showMessageBox } from "./messageBox";
import * as boxButtons from "./messageBoxButtons";
import { openSettingsByRightClick, updateLog, updateUi } from "./parallelEvents";
import { loadGameEvent, saveGameEvent, showSaveGameImage, updatePages } from "./saveSlots";
import { resetGlobalDataEvent, updateSlider } from "./settings";

export interface EventFolder {
  readonly name: string;
  readonly uid: string;
  /**
   * Stored in the folder's document and independent of the position in `eventFolders`: "Save /
   * Load Menu" comes first in the list but has order 7.
   */
  readonly order: number;
  /**
   * Left out of the folder's document; it only decides which events receive this folder's uid.
   */
  readonly events: readonly CommonEvent[];
}

const folder = (name: string, uid: string, order: number, events: readonly CommonEvent[]): EventFolder => ({
  name,
  uid,
  order,
  events,
});

/**
 * The root has no entry in `eventFolders`, because its document is added separately, without a
 * parent.
 */
export const rootFolderUid = "2DBD3BDA80DF8343F59AC51715E85B6F54DB";

/** All common events by folder. Their order is also their order in the index of all documents. */
export const eventFolders: readonly EventFolder[] = [
  folder("Save / Load Menu", "72A65D9D3FA5C349F70A8EB8E315DC45F796", 7, [
    showSaveGameImage,
    saveGameEvent,
    updatePages,
    loadGameEvent,
  ]),
  folder("Message Box", "665F7EFC4091674CD6383D3829AD031A9CCC", 4, [
    hideMessageBox,
    showMessageBox,
    boxButtons.toggleSkip,
    openSettingsByRightClick,
    boxButtons.openSettingsMenu,
    boxButtons.openSaveMenu,
    updateLog,
    updateUi,
    boxButtons.toggleLog,
    boxButtons.toggleAutoMessage,
    boxButtons.openLoadMenu,
  ]),
  folder("Choices", "F26220389226014E955B8907DC7C1FEBEF5E", 6, [showChoices, addChoice]),
  folder("Confirmation", "677243CC39A690411E097A987D96083D4045", 3, [backToTitle, confirm]),
  folder("Settings Menu", "5A8B29D301CE814E2E2BF6930C0DC05DD96F", 8, [resetGlobalDataEvent, updateSlider]),
  folder("CG Gallery", "5EE019E2052E634969786B5545B535D57F6E", 1, [showGalleryImage, showGalleryThumb]),
  folder("Input Number", "39BD00BB65B7854FDB59F1C4A67030425DBF", 5, [inputNumber]),
  folder("Input Text", "58EC2AB454B1364BCA6A58214044076D0EDC", 3, [inputText]),
];
