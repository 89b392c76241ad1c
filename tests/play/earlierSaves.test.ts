import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, titleScreen } from "../../game/geometry";
import { Game, startPlaying, stopPlaying } from "./Game";

beforeAll(startPlaying);
afterAll(stopPlaying);

interface EarlierSave {
  where: string;
  slot: "slot1" | "slot2" | "slot3" | "slot4" | "slot5" | "slot6" | "slot7" | "slot8";
  shows: string;
  /** At a choice: the row that is taken. */
  row?: string;
  next: string;
}

/** What a player's phone held after a road with eight saved games, in the first build that was given out. */
const { saves, stored } = JSON.parse(readFileSync("tests/play/earlierSaves.json", "utf8")) as {
  saves: EarlierSave[];
  stored: Record<string, string>;
};

it.each(saves)("a game of the first build goes on: $where", async ({ slot, shows, row, next }) => {
  const game = await Game.open();
  await game.page.evaluate((texts) => Object.assign(localStorage, texts), stored);
  await game.start();
  await game.press(titleScreen.buttons.load);
  await game.arrive("Load Menu");
  await game.press(loadMenu.buttons[slot]);
  await game.frames(40);
  await game.press(confirmDialog.yes);
  await game.until(`"${shows}"`, lastMessageIs, shows);
  await game.frames(60);
  if (row) await game.tapText(row);
  for (let taps = 0; (await game.lastMessage()) === shows && taps < 2; taps++) await game.tap(640, 650);
  await game.until(`"${next}"`, lastMessageIs, next);
  expect(game.errors).toEqual([]);
});

function lastMessageIs(text: string): boolean {
  const { GameManager } = globalThis as unknown as { GameManager: { backlog: { message: string }[] } };
  return GameManager.backlog.at(-1)?.message === text;
}
