/*
 * Builds a centred column of buttons that lead to the settings pages, with a back button outside
 * the column. The page buttons go through `openPageAction`, which saves the current layout so that
 * a page can return here. The exit button takes a confirmation action instead, and a formula ties
 * its visibility to `tempFields.inGame`.
 */
import { formula } from "../../runtime/Formula";
import { GameManager, RecordManager } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { backButtonFrame } from "./backButton";
import { confirmExitToTitleAction } from "./confirmation";
import { menuBackground, menuBackgroundPreload } from "./menuBackground";
import type { ScreenSize } from "./ScreenSize";

/** Menu of the settings pages. While a game runs, it also has a button that exits to the title. */
export function Layout_SettingsMenu(screen: ScreenSize): UIDescriptor {
  const { width, height } = screen;
  // The sound's name is read in a formula and is undefined when there is no system record or
  // select sound.
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    preload: {
      graphics: [menuBackgroundPreload],
      sounds: [{ name: formula(() => RecordManager.system?.menuSelectSound?.name) }],
    },
    controls: [
      menuBackground(screen),
      {
        type: "ui.StackLayout",
        orientation: "vertical",
        sizeToFit: true,
        alignmentX: "center",
        alignmentY: "center",
        controls: [
          menuButton("149D0E4B8AF8574E5A8BF574FD9A9590B69A", "General", openPageAction("settingsGeneral")),
          {
            ...menuButton(
              "6683560332F9274AEE1B5D96FCA020F57DDE",
              "Message",
              openPageAction("settingsMessage"),
            ),
            id: "message",
          },
          menuButton("92FDB732611153400B595AD7D92206CDC592", "Audio", openPageAction("settingsAudio")),
          {
            ...menuButton(
              "A6EE5D6732DD454DDE988B569929C5F2DA62",
              "Back to Title",
              confirmExitToTitleAction(),
            ),
            formulas: [
              formula((button) => {
                // The strict comparison turns an unset `inGame` into false, so the button is
                // hidden then too.
                button.visible = GameManager.tempFields.inGame === true;
              }),
            ],
          },
        ],
      },
      { type: "ui.BackButton", frame: backButtonFrame(screen) },
    ],
  };
}

/**
 * A button is 55 high with a margin of 20, so neighbours in the column start 75 pixels apart.
 */
function menuButton(lcId: string, defaultText: string, action: ActionRecord): UIDescriptor {
  return {
    type: "ui.Button",
    frame: [0, 0, 300, 55],
    margin: [0, 0, 0, 20],
    params: { text: { lcId, defaultText }, action },
  };
}

/**
 * `savePrevious` is needed for the `previousLayout` action, with which the audio page closes.
 */
function openPageAction(name: string): ActionRecord {
  return { name: "switchLayout", params: { name, savePrevious: true } };
}
