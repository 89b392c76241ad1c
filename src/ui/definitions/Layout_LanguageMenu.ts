/*
 * Builds the language screen as a centred column with one entry for each item of `languages`. An
 * entry finds its language through `itemOf` and its index through `rowOf`, so one template serves
 * all rows. The tap runs two actions in order: it selects the language by row index, then switches
 * to the title. Sounds for the menus are preloaded here as well.
 */
import { formula } from "../../runtime/Formula";
import type { Language } from "../../runtime/LanguageManager";
import { RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";
import { getDataFields } from "./DataSources";
import { buttonLabel, textFormula } from "./labels";
import { systemPictureName } from "./menuBackground";
import { itemOf, rowOf } from "./rowOf";
import type { ScreenSize } from "./ScreenSize";

/**
 * Names of fields in the system record. `as const` keeps them as literal types, so that the
 * compiler can check the lookup `system?.[sound]`. A missing record or sound gives an undefined
 * name.
 */
const MENU_SOUNDS = [
  "menuSelectSound",
  "menuCancelSound",
  "menuQuitSound",
  "menuLoadSound",
  "menuSaveSound",
] as const;

/** Column of languages. A tap selects a language and opens the title. */
export function Layout_LanguageMenu({ width, height }: ScreenSize): UIDescriptor {
  const frame = [0, 0, width, height];
  return {
    type: "ui.FreeLayout",
    frame,
    music: formula(() => RecordManager.system?.languageMusic),
    preload: {
      sounds: MENU_SOUNDS.map((sound) => ({ name: formula(() => RecordManager.system?.[sound]?.name) })),
    },
    controls: [
      { type: "ui.Image", image: () => systemPictureName("languageScreen"), frame },
      {
        type: "ui.StackLayout",
        orientation: "vertical",
        sizeToFit: true,
        alignmentX: "center",
        alignmentY: "center",
        dataField: formula(() => getDataFields().languages),
        template: languageEntry(),
      },
    ],
  };
}

/**
 * The window fills the 300 by 50 entry at z-index 4999, and the icon has 5100 so that it lies over
 * the window.
 */
function languageEntry(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, 300, 50],
    margin: [0, 0, 0, 15],
    anchor: [0.5, 0.5],
    resizable: false,
    controls: [
      {
        type: "ui.SelectableWindow",
        frame: FULL_SIZE,
        inheritProperties: true,
        zIndex: 4999,
        params: {
          actions: [
            {
              name: "selectLanguage",
              params: formula((frame) => rowOf(frame)?.index),
            },
            { name: "switchLayout", params: { name: "titleLayout" } },
          ],
        },
      },
      {
        type: "ui.Image",
        imageFolder: "Graphics/Icons",
        frame: [10, 0],
        anchor: [0.5, 0.5],
        alignmentY: "center",
        zIndex: 5100,
        formulas: [
          formula((icon) => {
            // `||` also turns an empty icon name into null, which `??` would let through.
            icon.image = itemOf<Language>(icon)?.icon?.name || null;
          }),
        ],
      },
      buttonLabel({
        inheritProperties: true,
        formulas: [textFormula((label) => itemOf<Language>(label)?.name)],
      }),
    ],
  };
}
