/*
 * Shows one button for each language, stores the chosen code and opens the title screen.
 */
import type { Steps } from "../builders/command";
import { label } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { fade, linear } from "../builders/primitives";
import { changeScene } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { session, writeGameData } from "../builders/system";
import { languageMenu as geometry } from "../geometry";

/**
 * Each key is both a button's jump target and a label below, so a new button also needs its own
 * `onLanguageButton` call.
 */
const { buttons } = geometry;

/**
 * The scene change comes last because it leaves the menu. Otherwise the steps would run on into
 * the next label and select that language too.
 */
const onLanguageButton = (
  name: keyof typeof buttons,
  code: string,
  options?: { readonly keepTexts: boolean },
): Steps => [label(name), writeGameData(session.languageCode, code), changeScene("Title Screen", options)];

/** Lets the player choose the language. No button opens this menu yet. */
export const languageMenu: GameScreen = {
  name: "Language Menu",
  order: 5,
  steps: [
    showImageMap(100, {
      pictures: { ground: "languagescreen_idle", hover: "languagescreen_hover" },
      entrance: { animation: fade, easing: linear },
      buttons: Object.entries(buttons).map(([name, area]) => jumpButton(area, name)),
      wait: true,
    }),
    onLanguageButton("english", "en_US", { keepTexts: true }),
    onLanguageButton("japanese", "jp"),
  ],
};
