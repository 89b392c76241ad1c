import type { LocalizableText } from "../../runtime/documents";
import type { Settings } from "../../runtime/settings";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { type Formula, formula } from "../values/Formula";
import { backButtonFrame } from "./backButton";
import { UIConstants } from "./Constants";
import { fields } from "./DataSources";
import { menuBackground, menuBackgroundName } from "./menuBackground";
import type { ScreenSize } from "./ScreenSize";

const TITLE_HEIGHT = 45;

interface SettingsPage {
  title: LocalizableText;
  /** Below the window, for buttons that stand under it. */
  footerHeight?: number;
  rows: UIDescriptor[];
  /** Of the picture behind the window. */
  backgroundActions?: ActionRecord[];
  /** Laid over the screen, after the window. */
  others?: UIDescriptor[];
}

/** A page of the settings: a window of rows that scrolls when they need more room, and the way back. */
export function settingsPage(
  screen: ScreenSize,
  { title, footerHeight = 0, rows, backgroundActions, others = [] }: SettingsPage,
): UIDescriptor {
  const { LAYOUT_SETTINGS_WINDOW_W: windowWidth, LAYOUT_SETTINGS_WINDOW_X: x } = UIConstants;
  const { width, height } = screen;
  const windowHeight = height - footerHeight;
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    preload: { graphics: [menuBackgroundName] },
    controls: [
      { ...menuBackground(screen), actions: backgroundActions },
      { type: "ui.BackButton", frame: backButtonFrame(screen) },
      { type: "ui.TitledWindow", frame: [x, 0, windowWidth, windowHeight], params: { title } },
      {
        type: "ui.VerticalScrollView",
        id: "settingsScrollView",
        frame: [x, TITLE_HEIGHT, windowWidth, windowHeight - TITLE_HEIGHT - 10],
        params: {
          dataField: 1,
          template: { type: "ui.StackLayout", orientation: "vertical", sizeToFit: true, controls: rows },
        },
      },
      ...others,
    ],
  };
}

interface Access {
  read: Formula;
  write: Formula;
}

/** Reads and writes a setting; what is written holds at once. */
export function setting(name: keyof Settings): Access {
  return access(() => fields().settings, name);
}

export function autoMessageSetting(name: keyof Settings["autoMessage"]): Access {
  return access(() => fields().settings.autoMessage, name);
}

function access<Owner extends object>(owner: () => Owner, name: keyof Owner): Access {
  return {
    read: formula(() => owner()[name]),
    write: formula<unknown, Owner[keyof Owner]>((_o, _d, value) => {
      owner()[name] = value;
    }),
  };
}
