import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { backButtonFrame } from "./backButton";
import { UIConstants } from "./Constants";
import { menuBackground, menuBackgroundPreload } from "./menuBackground";
import type { ScreenSize } from "./ScreenSize";

const TITLE_HEIGHT = 45;

export interface MenuPage {
  title: LocalizableText;
  /** Width of the window. */
  width: number;
  /** Space below the window, for example for buttons. */
  footerHeight?: number;
  /** Control that fills the window below the title. */
  list: UIDescriptor;
  /** Space between the list and the bottom of the window. */
  bottomGap?: number;
  /** Actions of the background picture, for example for a right click. */
  backgroundActions?: ActionRecord[];
  extraControls?: UIDescriptor[];
}

/** Returns a menu screen: a window with a title and a list, and a back button. */
export function menuPage(
  screen: ScreenSize,
  { title, width, footerHeight = 0, list, bottomGap = 0, backgroundActions, extraControls = [] }: MenuPage,
): UIDescriptor {
  const { LAYOUT_SETTINGS_WINDOW_X: x } = UIConstants;
  const height = screen.height - footerHeight;
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, screen.width, screen.height],
    preload: { graphics: [menuBackgroundPreload] },
    controls: [
      { ...menuBackground(screen), actions: backgroundActions },
      { type: "ui.BackButton", frame: backButtonFrame(screen) },
      { type: "ui.TitledWindow", frame: [x, 0, width, height], params: { title } },
      { ...list, frame: [x, TITLE_HEIGHT, width, height - TITLE_HEIGHT - bottomGap] },
      ...extraControls,
    ],
  };
}
