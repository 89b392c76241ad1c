import { afterAll, beforeAll, expect, it } from "vitest";
import { titleScreen } from "../../game/geometry";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { playRandomRoute } from "./randomRoute";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** A few entries of the log tell whether a line is lost; a long run reads every road to its end. */
const { ROADS = "1", ENTRIES = "24", SAVE_EVERY = "3", FIRST_SEED = "1" } = process.env;
const seeds = Array.from({ length: Number(ROADS) }, (_, index) => Number(FIRST_SEED) + index);

it.each(seeds)(
  "road %i goes on word for word, and looks the same, from wherever it was saved",
  async (seed) => {
    const maxEntries = Number(ENTRIES);
    const game = await Game.open();
    await game.tapButton(titleScreen.buttons.start);
    await game.waitForScene("Prologue");
    const { log, saves, pictures } = await playRandomRoute(game, {
      seed,
      maxEntries,
      saveEvery: Number(SAVE_EVERY),
    });
    expect(saves.length).toBeGreaterThan(3);
    let later = game;
    for (const [slot, { logged, way }] of saves.entries()) {
      later = await later.reopen();
      const rest = await playRandomRoute(later, { seed, slot, maxEntries: log.length - logged });
      const place = `slot ${slot}, saved ${way} behind "${log[logged - 1]}"`;
      expect(rest.log, place).toEqual(log.slice(logged));
      expect(rest.pictures, place).toEqual(pictures);
      expect(later.errors).toEqual([]);
    }
  },
);
