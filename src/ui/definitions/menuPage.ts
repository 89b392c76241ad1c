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
  /** Of the window. */
  width: number;
  /** Below the window, for buttons that stand under it. */
  footerHeight?: number;
  /** Fills the window below its title, and scrolls when it needs more room. */
  list: UIDescriptor;
  /** Between the list's end and the window's. */
  bottomGap?: number;
  /** Of the picture behind the window. */
  backgroundActions?: ActionRecord[];
  /** Laid over the screen, after the window. */
  extraControls?: UIDescriptor[];
}

/** A screen of the menus: a titled window with a list, and the way back. */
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
