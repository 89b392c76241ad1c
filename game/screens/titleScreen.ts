import type { Steps } from "../builders/command";
import { label, waitForButton } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { fade, linear } from "../builders/primitives";
import { type ChangeSceneOptions, changeScene, quitGame } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { autoMessage, disableBuiltInMenus, writeGameData } from "../builders/system";
import { resetGlobalVariables, setSwitch } from "../builders/values";
import { titleScreen as geometry } from "../geometry";
import { globalSwitch } from "../names/variables";

const { buttons } = geometry;
const inGame = globalSwitch("In Game");

/**
 * Returns the steps for the button `name`, which opens a menu. When the player leaves the menu, the title screen waits
 * for the next tap. `kept` changes nothing in play, because the title screen stays in memory with all its objects.
 */
const onMenuButton = (
  name: string,
  menu: "Load Menu" | "Settings Menu" | "CG Gallery",
  kept?: Pick<ChangeSceneOptions, "keepObjects" | "keepTexts">,
): Steps => [label(name), changeScene(menu, { keepScene: true, ...kept }), waitForButton()];

export const titleScreen: GameScreen = {
  name: "Title Screen",
  order: 0,
  steps: [
    disableBuiltInMenus(),
    setSwitch(inGame, false),
    showImageMap(0, {
      pictures: { ground: "titlescreen_idle", hover: "titlescreen_hover" },
      zOrder: 0,
      entrance: { animation: fade, easing: linear },
      buttons: Object.entries(buttons).map(([name, area]) => jumpButton(area, name)),
      wait: true,
    }),
    label("start"),
    // Otherwise the new game would start with the variables of the previous game.
    resetGlobalVariables(),
    setSwitch(inGame, true),
    // The prologue has no message box, so the player could not turn off auto messages there.
    writeGameData(autoMessage.enabled, false),
    changeScene("Prologue", { keepTexts: true }),
    waitForButton(),
    onMenuButton("load", "Load Menu"),
    onMenuButton("options", "Settings Menu", { keepObjects: false }),
    onMenuButton("cg", "CG Gallery", { keepObjects: false, keepTexts: true }),
    label("quit"),
    quitGame(),
  ],
};
