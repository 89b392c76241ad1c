/*
 * Builds the frame of a settings page and the formulas that connect its controls to the stored
 * settings. A page passes its rows to `settingsPage`, and gives their controls the `read` and
 * `write` pair from one of the access functions.
 */
import { type Formula, formula } from "../../runtime/Formula";
import type { Settings } from "../../runtime/settings";
import type { UIDescriptor } from "../framework/descriptors";
import { UIConstants } from "./Constants";
import { getDataFields } from "./DataSources";
import { type MenuPage, menuPage } from "./menuPage";
import type { ScreenSize } from "./ScreenSize";

/**
 * Leaves out the properties that `settingsPage` sets itself, so a page cannot pass its own.
 */
interface SettingsPage extends Omit<MenuPage, "width" | "list" | "bottomGap"> {
  rows: UIDescriptor[];
}

/** Returns a settings page, in which the player can scroll the rows. */
export function settingsPage(screen: ScreenSize, { rows, ...page }: SettingsPage): UIDescriptor {
  return menuPage(screen, {
    ...page,
    width: UIConstants.LAYOUT_SETTINGS_WINDOW_W,
    bottomGap: 10,
    list: {
      type: "ui.VerticalScrollView",
      id: "settingsScrollView",
      params: {
        dataField: 1,
        template: { type: "ui.StackLayout", orientation: "vertical", sizeToFit: true, controls: rows },
      },
    },
  });
}

interface FieldAccess {
  read: Formula;
  write: Formula;
}

/** Returns formulas that read and write a setting. */
export function settingAccess(name: keyof Settings): FieldAccess {
  return fieldAccess(() => getDataFields().settings, name);
}

export function autoMessageAccess(name: keyof Settings["autoMessage"]): FieldAccess {
  return fieldAccess(() => getDataFields().settings.autoMessage, name);
}

/**
 * Takes a function instead of the object, so each read and write finds the current settings. A
 * pair made earlier still works after the settings object has been replaced.
 */
function fieldAccess<Owner extends object>(owner: () => Owner, name: keyof Owner): FieldAccess {
  return {
    read: formula(() => owner()[name]),
    write: formula<unknown, Owner[keyof Owner]>((_o, _d, value) => {
      owner()[name] = value;
    }),
  };
}
