import type { Steps } from "../builders/command";
import { idle, label } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { fade, linear } from "../builders/look";
import { changeScene, quit } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { closeBuiltInMenus, writeSwitchSetting } from "../builders/system";
import { emptyGlobals, setSwitch } from "../builders/values";
import { titleScreen as geometry } from "../geometry";
import { globalSwitch } from "../names/variables";

const { buttons } = geometry;
const inGame = globalSwitch("In Game");

/** Opens a menu; when it returns, the title waits for the next button. */
const opens = (name: string, menu: "Load Menu" | "Settings Menu" | "CG Gallery"): Steps => [
  label(name),
  changeScene(menu, { comeBack: true }),
  idle(),
];

/** The game's first screen. */
export const titleScreen: GameScreen = {
  name: "Title Screen",
  order: 0,
  steps: [
    closeBuiltInMenus(),
    setSwitch(inGame, false),
    showImageMap(0, {
      looks: { ground: "titlescreen_idle", hover: "titlescreen_hover" },
      zOrder: 0,
      appears: { animation: fade, easing: linear },
      buttons: Object.entries(buttons).map(([name, area]) => jumpButton(area, name)),
      wait: true,
    }),
    label("start"),
    // Otherwise the story would remember what was done in the last game.
    emptyGlobals(),
    setSwitch(inGame, true),
    // The prologue has no button that would stop it.
    writeSwitchSetting("autoMessage", false),
    changeScene("Prologue"),
    idle(),
    opens("load", "Load Menu"),
    opens("options", "Settings Menu"),
    opens("cg", "CG Gallery"),
    label("quit"),
    quit(),
  ],
};
