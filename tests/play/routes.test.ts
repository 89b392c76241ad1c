/*
 * Plays the game along random routes, saves it on the way, and checks that each save leads to the
 * same remaining log and the same pictures. The seed fixes the route, so the first run provides
 * the expected result for every continuation. The server and the browser start once for all seeds.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import { titleScreen } from "../../game/geometry";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { playRandomRoute } from "./randomRoute";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** Options of the test. The defaults keep it short. For a long run, set for example ROUTES=20 ENTRIES=10000. */
const { ROUTES = "1", ENTRIES = "24", SAVE_EVERY = "3", FIRST_SEED = "1" } = process.env;
/**
 * ROUTES=3 and FIRST_SEED=5 give the seeds 5, 6 and 7, so a failing route can be repeated alone by
 * its seed.
 */
const seeds = Array.from({ length: Number(ROUTES) }, (_, index) => Number(FIRST_SEED) + index);

it.each(seeds)(
  "saved games of random route %i continue with the same messages and end with the same pictures",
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
    // Without enough saves, the loop below would check little or nothing and still pass.
    expect(saves.length).toBeGreaterThan(3);
    let reopened = game;
    for (const [slot, { entryCount, method }] of saves.entries()) {
      reopened = await reopened.reopen();
      // After a save at entry 9 of a log with 24 entries, the continuation may add 15 entries,
      // which must equal `log.slice(9)`.
      const rest = await playRandomRoute(reopened, { seed, slot, maxEntries: log.length - entryCount });
      const description = `slot ${slot}, saved ${method} after "${log[entryCount - 1]}"`;
      expect(rest.log, description).toEqual(log.slice(entryCount));
      expect(rest.pictures, description).toEqual(pictures);
      expect(reopened.errors).toEqual([]);
    }
  },
);
