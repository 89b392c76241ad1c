import { languageMenu as geometry } from "../geometry";
import type { Steps } from "../words/command";
import { label } from "../words/flow";
import { jumpButton, showImageMap } from "../words/imageMaps";
import { fade, linear } from "../words/look";
import { changeScene } from "../words/scenes";
import type { GameScreen } from "../words/screen";
import { chooseLanguage } from "../words/system";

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
