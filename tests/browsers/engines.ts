import { Game, startPlaying, stopPlaying } from "../play/Game";
import { holdTime, takeOverClock } from "../play/inPage";
import { Player } from "../play/Player";
import type { DrivenBrowser } from "./DrivenBrowser";
import { DrivenPage } from "./DrivenPage";
import { startFirefox } from "./firefox";
import { startWebKit } from "./webKit";

/** One player in one browser. */
export interface Seat {
  player: Player;
  /** Loads the page, anew if it was open: only what is stored stays. */
  openTitle(): Promise<void>;
  leave(): Promise<void>;
}

const PHONE = { width: 844, height: 390 };

async function sitDownAtChromium(): Promise<Seat> {
  await startPlaying();
  const player = await Game.open({ viewport: PHONE });
  return { player, openTitle: () => player.start(), leave: stopPlaying };
}

const sitDownAt =
  (start: () => Promise<DrivenBrowser>) =>
  async (address: string): Promise<Seat> => {
    const browser = await start();
    const page = new DrivenPage(browser);
    const player = new Player(page);
    const openTitle = async () => {
      await page.open(address);
      for (const script of [takeOverClock, holdTime]) await page.evaluate(script);
      await player.arrive("Title Screen");
    };
    await page.resize(PHONE);
    return { player, openTitle, leave: () => browser.close() };
  };

export const engines: Record<string, (address: string) => Promise<Seat>> = {
  chromium: sitDownAtChromium,
  webkit: sitDownAt(startWebKit),
  firefox: sitDownAt(startFirefox),
};
