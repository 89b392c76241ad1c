import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, messageBox, titleScreen } from "../../game/geometry";
import { createTone } from "../createTone";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { findText, type GamePage } from "./inPage";
import { playRandomRoute } from "./randomRoute";
import { readUntilMessage } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

interface EarlierSave {
  where: string;
  slot: "slot1" | "slot2" | "slot3" | "slot4" | "slot5" | "slot6" | "slot7" | "slot8";
  /** The line that had come when the game was saved, as it read then. */
  shows: string;
  /** At a choice: the row that is taken, as it read then. */
  row?: string;
  /** A line of today's: whoever words it anew changes it here too. */
  next: string;
}

/** What a phone held after a road with eight saved games, in the first build that was given out. */
const stored = readStored("tests/play/earlierSaves.json");
/** Of a later build, whose saves had several lists for the music. */
const storedWithMusic = readStored("tests/play/earlierMusic.json");
const storedPlaces = readStored("tests/play/earlierPlaces.json");

/**
 * Of a build that made the rows of a menu one after the other: the first of three was there. Of the first build, where
 * the last row was taken and all were fading out. And of a build that could save the opening of the save menu as well.
 */
const storedWithMenu = readStored("tests/play/earlierMenu.json");

const saves: EarlierSave[] = [
  {
    where: "in the prologue, while a line types",
    slot: "slot1",
    shows: "Sandal Papa. Masih di depan pintu, menghadap ke luar.",
    next: "Kata Mama, biar orang kira ada laki-laki di rumah.",
  },
  {
    where: "at a choice of the large rows",
    slot: "slot2",
    shows: "Pagi. Nama saya Steven. Hobi saya…",
    row: " Belajar. Maklum, anak pertama dari tiga bersaudara…",
    next: "Maaf, saya ulang. Selamat pagi semuanya. Nama saya Steven, hobi belajar, anak pertama dari tiga bersaudara. Sekian dan terima kasih.",
  },
  {
    where: "at inline choices, in a scene reached by a call through two menus",
    slot: "slot3",
    shows: "…",
    row: "Kok lu bisa baca pikiran gue?",
    next: "Serius. Lu dukun?",
  },
  {
    where: "in a scene reached by a call through two menus",
    slot: "slot4",
    shows: "Jeleknya, yang ketebak langsung keluar lewat mulut.",
    next: "Jadi, maaf. Lagi.",
  },
  {
    where: "from the open log",
    slot: "slot5",
    shows:
      "Warnet, empat ribu sejam. Baunya mi instan, kipasnya berisik, dan bosnya nggak menoleh waktu aku masuk.",
    next: "Anak baru?",
  },
  {
    where: "after the settings and the save menu were entered twice",
    slot: "slot6",
    shows: "Baru dua pelanggan, HP-ku getar. Di layarnya cuma empat huruf: Mama.",
    next: "Stev, kamu di mana? Nasinya udah matang dari tadi. Pulang sekarang.",
  },
  {
    where: "while a third figure fades in",
    slot: "slot7",
    shows: "Kenalan dulu, biar nggak manggil “woi”. Gue Aliyah.",
    next: "Arvan.",
  },
  {
    where: "late in the story",
    slot: "slot8",
    shows: "Terus habis itu apa, Kak?",
    next: "Habis itu kamu bakal tahu sendiri. Kakak juga nebak-nebak terus, kok.",
  },
];

it.each(saves)("a game of the first build goes on: $where", async ({ slot, shows, row, next }) => {
  const game = await Game.open();
  await load(game, stored, slot);
  await game.until(`"${shows}"`, isLastMessage, shows);
  await game.runFrames(60);
  if (row) await game.tapText(row);
  // A tap ends the typing, another goes on; one line may be new.
  await readUntilMessage(game, next, 4);
  expect(game.errors).toEqual([]);
});

it.each<[string, EarlierSave["slot"], string?]>([
  ["was half made", "slot1", "Belajar. Saya masuk sini lewat beasiswa, lho…"],
  ["was fading out", "slot2"],
  [
    "was saved together with the tap on the save button",
    "slot3",
    "Belajar. Saya masuk sini lewat beasiswa, lho…",
  ],
])("a menu of an earlier build leads on that %s", async (_case, slot, row) => {
  const game = await Game.open();
  await load(game, storedWithMenu, slot);
  if (row) {
    await game.until("the menu", findText, row);
    await game.runFrames(60);
    await game.tapText(row);
  }
  await readUntilMessage(
    game,
    "Saya ulang, biar yang di belakang dengar. Selamat pagi, saya Steven. Hobi saya belajar. Saya masuk sini lewat beasiswa, dan saya mau jadi nomor satu. Bukan sombong. Memang itu syaratnya.",
  );
  expect(game.errors).toEqual([]);
});

it("a message of the first build stands where the box has its place today", async () => {
  const game = await Game.open();
  await load(game, stored, "slot8");
  await game.until("the message", isLastMessage, saves.at(-1)!.shows);
  await game.runFrames(5);
  expect(await game.page.evaluate(placeOfMessages)).toEqual(messageBox.message);
});

/** Roads of later builds, the rows that were taken there, and the games that were saved on the way. */
const roads: { build: string; seed: number; answers: string[]; stored: Record<string, string> }[] =
  JSON.parse(readFileSync("tests/play/roadSaves.json", "utf8"));

it.each(roads)("games of $build go on as the same road reads today", async ({ stored, ...road }) => {
  const ENTRIES = 6;
  let game = await Game.open();
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  const today = (await playRandomRoute(game, road)).log.join("\n");
  await game.page.evaluate((texts) => Object.assign(localStorage, texts), stored);
  for (const slot of [0, 1, 2, 3]) {
    game = await game.reopen();
    const { loadedLog: heard, log } = await playRandomRoute(game, { ...road, slot, maxEntries: ENTRIES });
    const [first, ...rest] = log;
    expect(rest.length).toBeGreaterThanOrEqual(ENTRIES - 1);
    // Lines may have come, gone or been worded anew since then: these stand together somewhere, behind what was heard.
    // The first may have been under way, and reads as it did.
    expect(today, `slot ${slot}`).toContain(rest.join("\n"));
    expect(heard, `slot ${slot}`).not.toContain(first);
    expect(game.errors).toEqual([]);
  }
});

/** Games of the last build in which these places had other names, and what each of them shows today. */
const places = [
  "Restaurant_Morning1",
  "Restaurant_Morning3",
  "ApartmentInside_Night",
  // Its former name has gone to the picture with the guests.
  "home_sofa",
  "LibraryStudyArea_Night2",
  "warnet",
].map((shows, slot) => ({ shows, slot }));

it.each(places)("a place that has got another name is still there: $shows", async ({ shows, slot }) => {
  let game = await Game.open();
  await game.page.evaluate((texts) => Object.assign(localStorage, texts), storedPlaces);
  // The road saves the game anew, in the first slot.
  for (const from of [slot, 0]) {
    game = await game.reopen();
    const { pictures } = await playRandomRoute(game, { seed: 1, slot: from, saveEvery: 1, maxEntries: 0 });
    expect(pictures.filter((picture) => picture.includes("/Backgrounds/"))).toEqual([
      `Graphics/Backgrounds/${shows} 0 0`,
    ]);
    expect(game.errors).toEqual([]);
  }
});

it("music of an earlier build goes on, on each layer at its place", async () => {
  const game = await Game.open();
  await game.page.route("**/Audio/Music/*.wav", (route) =>
    route.fulfill({ body: Buffer.from(createTone(9)) }),
  );
  await load(game, storedWithMusic, "slot1");
  await game.waitForScene("Prologue");
  await expect
    .poll(() => game.page.evaluate(playedMusic))
    .toEqual([
      { number: "0", name: "tune", volume: 0.5, isPlaying: true, isPastStart: true, isRandom: false },
      { number: "2", name: "birds", volume: 0.8, isPlaying: true, isPastStart: true, isRandom: true },
    ]);
  expect(game.errors).toEqual([]);
});

function readStored(path: string): Record<string, string> {
  return JSON.parse(readFileSync(path, "utf8"));
}

/** Gives the browser what another held, and loads a game from it as a player does. */
async function load(game: Game, texts: Record<string, string>, slot: EarlierSave["slot"]): Promise<void> {
  await game.page.evaluate((entries) => Object.assign(localStorage, entries), texts);
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.load);
  await game.waitForScene("Load Menu");
  await game.tapButton(loadMenu.buttons[slot]);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
}

/** On every layer that has some. */
function playedMusic(): object[] {
  const { AudioManager } = globalThis as unknown as GamePage;
  return Object.entries(AudioManager.audioLayers).map(([number, { name, buffer, customData }]) => {
    const { volume, isPlaying, currentTime } = buffer;
    return { number, name, volume, isPlaying, isPastStart: currentTime > 0.8, isRandom: customData !== null };
  });
}

function placeOfMessages(): object {
  const { x, y, width, height } = (globalThis as unknown as GamePage).SceneManager.scene!.messageAreas[0]!
    .layout.dstRect;
  return { x, y, width, height };
}

function isLastMessage(text: string): boolean {
  const { GameManager } = globalThis as unknown as GamePage;
  return GameManager.backlog.at(-1)?.message === text;
}
