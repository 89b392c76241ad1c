import { showNotice } from "../engine/platform/notice";
import type { LocalizableText } from "./documents";
import { lcs } from "./texts";

const createText = (lcId: string, defaultText: string): LocalizableText => ({ lcId, defaultText });

/** Notices for the player. A text with the same id in the game's documents replaces the default text. */
const notices = {
  nothingToSave: createText(
    "A498D24EDE82DE8235013D954C6B09228F8B",
    "There is nothing to save yet. Go back to the story, then try again.",
  ),
  saveNotStored: createText(
    "F151D88935EED1C6F81F31AC79ECB89A1AB7",
    "The game is not saved: this device's storage is full or locked.",
  ),
  saveUnreadable: createText(
    "554EF5EC8C9C9C44CFDFE5EEACAC61DAE5E0",
    "This saved game is damaged or of another version. Your game has not changed.",
  ),
  saveDamaged: createText(
    "8F47814E51F7D48925B118B1F8F2DD53561E",
    "This saved game is damaged and cannot continue. Tap to return to the title.",
  ),
  sceneMissing: createText(
    "581D0FDA458C754871008D2BD08AB6942993",
    "This part of the story cannot be found. Tap to go back to the title.",
  ),
  sceneUnreadable: createText(
    "E0653F0FF269E2AEF7092DB5839483B85C59",
    "This part of the story cannot be loaded. Tap with two fingers to open the menu.",
  ),
  offline: createText(
    "7B13396EF7211BBD88094B3F27B61A8D022C",
    "There is no connection. Missing pictures will appear later.",
  ),
};

/** Shows a notice in the player's language. A notice with `onTap` stays until the caller removes it. */
export function notifyPlayer(notice: keyof typeof notices, onTap?: () => void): HTMLElement {
  return showNotice(lcs(notices[notice]), onTap);
}
