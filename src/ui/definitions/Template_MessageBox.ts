/*
 * Draws a black line and a half-transparent panel, with the menu and the speaker's name placed
 * against the same bottom edge. The name follows the scene's current character, and a missing
 * scene is tolerated.
 */
import type { UIDescriptor } from "../framework/descriptors";
import { getDataFields } from "./DataSources";
import { speakerNameFormula } from "./labels";

/**
 * The menu at 270 and the name at 210 are separate literals, so they don't move with this value.
 */
const HEIGHT = 220;

/** Message box at the bottom of the screen, with the speaker's name and a menu. */
export function Template_MessageBox(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    controls: [
      { type: "ui.Panel", frame: [0, `100% - ${HEIGHT}`, "100%", 2], color: [0, 0, 0, 255], zIndex: 5000 },
      {
        type: "ui.Panel",
        frame: [0, `100% - ${HEIGHT}`, "100%", HEIGHT],
        color: [0, 0, 0, 128],
        zIndex: 5000,
      },
      { type: "ui.MessageBoxMenu", frame: [0, "100% - 270"], order: 81000 },
      {
        type: "ui.Text",
        style: "messageBoxNameText",
        text: "",
        frame: [148, "100% - 210", 128, 30],
        sizeToFit: true,
        updateBehavior: "continuous",
        zIndex: 5005,
        formulas: [speakerNameFormula(() => getDataFields().scene?.currentCharacter)],
      },
    ],
  };
}
