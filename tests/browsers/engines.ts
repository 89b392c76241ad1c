import { Game, startServerAndBrowser, stopServerAndBrowser } from "../play/Game";
import { freezeTimeDuringFrames, installFrameStepping, skipCanvas } from "../play/inPage";
import { Player } from "../play/Player";
import { startFirefox } from "./firefox";
import type { WebDriverBrowser } from "./WebDriverBrowser";
import { WebDriverPage } from "./WebDriverPage";
import { startWebKit } from "./webKit";

/** The game in a newly started browser. */
export interface GameSession {
  player: Player;
  /** Loads the page and waits for the title screen. Saved games and other stored data remain. */
  openTitle(): Promise<void>;
  close(): Promise<void>;
}

const PHONE = { width: 844, height: 390 };

async function openInChromium(): Promise<GameSession> {
  await startServerAndBrowser();
  const player = await Game.open({ viewport: PHONE });
  return { player, openTitle: () => player.openTitle(), close: stopServerAndBrowser };
}

/** Returns a function that creates a `GameSession` in the browser that `start` opens. */
const openInWebDriver =
  (start: () => Promise<WebDriverBrowser>) =>
  async (address: string): Promise<GameSession> => {
    const browser = await start();
    const page = new WebDriverPage(browser);
    const player = new Player(page);
    const openTitle = async () => {
      await page.open(address);
      for (const script of [installFrameStepping, skipCanvas, freezeTimeDuringFrames])
        await page.evaluate(script);
      await player.waitForScene("Title Screen");
    };
    await page.resize(PHONE);
    return { player, openTitle, close: () => browser.close() };
  };

/** Functions that start a browser for the game, by the name of the browser engine. */
export const engines: Record<string, (address: string) => Promise<GameSession>> = {
  chromium: openInChromium,
  webkit: openInWebDriver(startWebKit),
  firefox: openInWebDriver(startFirefox),
};
