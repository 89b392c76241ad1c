/*
 * Combines a clickable window with a text label that lies above it. The caller's parameters reach
 * the two parts through functions, because the template itself is built without knowing them. The
 * window receives either the list of actions or the single action, not both.
 */
import type { LocalizableText } from "../../runtime/documents";
import { RecordManager } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE, SMALL_CAPS_MARGIN } from "./Constants";
import { fitTextFormula } from "./labels";

interface ButtonParams {
  text: LocalizableText;
  action?: ActionRecord;
  /** If set, these actions run instead of `action`. */
  actions?: ActionRecord[];
}

/** Button with a label. An `action` without a sound plays the menus' selection sound. */
export function Template_Button(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    style: "button",
    controls: [
      {
        type: "ui.SelectableWindow",
        frame: FULL_SIZE,
        margin: [0, 0, 0, 30],
        inheritProperties: true,
        zIndex: 4999,
        params: {
          actions: ({ actions }: ButtonParams) => actions,
          // The default sound stands before the spread, so a sound in `action` replaces it: `{
          // name: "newGame" }` gets the menu sound added. Even an empty `actions` list counts as
          // set and suppresses `action`.
          action: ({ action, actions }: ButtonParams) =>
            actions ? undefined : { sound: RecordManager.system?.menuSelectSound, ...action },
        },
      },
      {
        type: "ui.Text",
        style: "buttonText",
        text: ({ text }: ButtonParams) => text,
        formulas: [fitTextFormula()],
        frame: [0, 0],
        sizeToFit: true,
        margin: SMALL_CAPS_MARGIN,
        inheritProperties: true,
        zIndex: 5100,
      },
    ],
  };
}
