import type { Steps } from "../builders/command";
import { label } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { fade, linear } from "../builders/look";
import { changeScene } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { chooseLanguage } from "../builders/system";
import { languageMenu as geometry } from "../geometry";

const { buttons } = geometry;

const speaks = (name: keyof typeof buttons, code: string): Steps => [
  label(name),
  chooseLanguage(code),
  changeScene("Title Screen"),
];

/** Lets the player choose the language. Nothing leads here yet. */
export const languageMenu: GameScreen = {
  name: "Language Menu",
  order: 5,
  steps: [
    showImageMap(100, {
      looks: { ground: "languagescreen_idle", hover: "languagescreen_hover" },
      appears: { animation: fade, easing: linear },
      buttons: Object.entries(buttons).map(([name, area]) => jumpButton(area, name)),
      wait: true,
    }),
    speaks("english", "en_US"),
    speaks("japanese", "jp"),
  ],
};
