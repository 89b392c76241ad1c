import { afterAll, beforeAll, expect, it } from "vitest";
import { Game, startPlaying, stopPlaying } from "./Game";

beforeAll(startPlaying);
afterAll(stopPlaying);

it("starts a new game from the title", async () => {
  const game = await Game.open();
  await game.tap(950, 220);
  await game.until("the prologue", () => (globalThis as any).GameManager.backlog.length > 0);
  expect(await game.lastMessage()).toBe("Papa bilang cuma sebentar.");
  expect(game.errors).toEqual([]);
}, 60_000);
