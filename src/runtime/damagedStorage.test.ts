/*
 * Damages one entry of a player's storage per round and checks that the game still starts with the
 * rest intact. The `localStorage` stub works on `stored`, which each round replaces with a copy of
 * `whole` in which one entry has passed through a function from `damages`. A new game then loads
 * it and is compared with results read from the undamaged copy. `random` picks entry, damage and
 * slots, and its fixed start value repeats the same sequence of rounds in each run.
 */
import { readFileSync } from "node:fs";
import { beforeAll, beforeEach, expect, it, vi } from "vitest";
import { registerClasses } from "../catalogue";
import { GameStorage } from "../engine/platform/GameStorage";
import { provide, type Services } from "../services";
import { GameManager } from "./GameManager";
import { createParameters } from "./parameters";
import { readSaveGame } from "./saveGames";

vi.mock("../engine/platform/notice", () => ({ showNotice: vi.fn() }));

/** Undamaged storage of a player, with saved games in the first eight slots. */
const whole: Readonly<Record<string, string>> = JSON.parse(
  readFileSync("tests/play/earlierSaves.json", "utf8"),
);
const slots = [0, 1, 2, 3, 4, 5, 6, 7];
const DAMAGES = Number(process.env.DAMAGES ?? 100);
let stored: Record<string, string>;

let state = 7;
/**
 * The mask keeps the state between 0 and 2147483647, so the remainder is never negative. From 7
 * the state becomes 1282168116, shifted 5008469, and `random(8)` returns 5. An additional call
 * changes all damages after it.
 */
const random = (limit: number): number => {
  state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
  return (state >> 8) % limit;
};

const damages: Record<string, (text: string) => string> = {
  "changed letter": (text) => {
    const index = random(text.length);
    // Flips one of the lowest 15 bits, so the character always differs: with bit 1, "a" (97)
    // becomes "c" (99).
    const letter = String.fromCharCode(text.charCodeAt(index) ^ (1 << random(15)));
    return text.slice(0, index) + letter + text.slice(index + 1);
  },
  "cut end": (text) => text.slice(0, random(text.length)),
  "missing middle": (text) => {
    const index = random(text.length);
    return text.slice(0, index) + text.slice(index + 1 + random(200));
  },
  "swapped text": () => Object.values(whole)[random(Object.keys(whole).length)]!,
  "strange data": () => ["", "null", "0", "[]", "{}", '"text"', "globalThis.hasRun = true"][random(7)]!,
  "strange field": (text) =>
    text.replace(/:("[^"]*"|\d+|true|false)/, `:${["null", "[]", "{}", '"a"'][random(4)]}`),
};

function start(): GameManager {
  const game = new GameManager();
  game.loadPlayerData();
  return game;
}

beforeAll(() => registerClasses());

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored[key] ?? null,
    setItem: (key: string, text: string) => {
      stored[key] = text;
    },
    removeItem: (key: string) => delete stored[key],
  });
  provide({
    $PARAMS: createParameters(),
    GameStorage: new GameStorage(),
    Graphics: { isFullscreen: () => false },
    RecordManager: { charactersArray: [{ index: "anna" }], cgGalleryArray: [{ index: "cg" }] },
    DataManager: { getDocumentSummary: () => ({ items: { name: "Scene", chapterUid: "one" } }) },
  } as unknown as Partial<Services>);
});

it("the game starts with any damaged entry in its storage and keeps all other entries", () => {
  stored = { ...whole };
  start();
  const games = slots.map((slot) => JSON.stringify(readSaveGame(`SaveGame_${slot}`)));
  // A null here would also match an unreadable game in the comparisons below, so all eight slots
  // must be readable first.
  expect(games).not.toContain("null");
  const read = Object.keys(start().globalData.messages).length;
  for (let count = 0; count < DAMAGES; count++) {
    const key = Object.keys(whole)[random(Object.keys(whole).length)]!;
    const kind = Object.keys(damages)[random(Object.keys(damages).length)]!;
    const text = damages[kind]!(whole[key]!);
    stored = { ...whole, [key]: text };
    const where = `damage ${count}, ${kind}: ${key.slice(37)}`;
    const game = start();
    // `??` keeps slot 0 and draws a random slot only if the damaged entry is none of these games.
    const other = slots.find((slot) => key.endsWith(`SaveGame_${slot}`)) ?? random(slots.length);
    for (const slot of new Set([other, random(slots.length)])) {
      const isDamaged = key.endsWith(`SaveGame_${slot}`);
      // The damage "swapped text" may put the valid game of another slot into this one.
      const possible = isDamaged ? [...games, "null"] : [games[slot]];
      expect(possible, where).toContain(JSON.stringify(readSaveGame(`SaveGame_${slot}`)));
    }
    const isShown = ({ date }: { date: string }) => date !== "";
    expect(game.saveGameSlots.filter(isShown).length, where).toBe(slots.length);
    if (!key.endsWith("globalData")) expect(Object.keys(game.globalData.messages).length, where).toBe(read);
    expect(game.settings.messageSpeed, where).toBeTypeOf("number");
    // A second start reads what the first one left in storage and must arrive at the same
    // settings.
    expect(start().settings, where).toEqual(game.settings);
  }
  // One of the strange texts sets this variable if it is ever run as code.
  expect(globalThis).not.toHaveProperty("hasRun");
});
