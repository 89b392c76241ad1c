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
  /** Moment of the story at which the game was saved. */
  situation: string;
  slot: "slot1" | "slot2" | "slot3" | "slot4" | "slot5" | "slot6" | "slot7" | "slot8";
  /** Last message in the saved game. The current story may word this message differently. */
  message: string;
  /** Text of the choice row to tap after loading, as worded in the saved game. */
  row?: string;
  /** Message that follows in `game/story`. If you reword the message there, change it here too. */
  nextMessage: string;
}

/** Browser storage with eight saved games of the first published build. */
const stored = readStored("tests/play/earlierSaves.json");
/** Browser storage of a later build, which stored the music of a saved game in several lists. */
const storedWithMusic = readStored("tests/play/earlierMusic.json");
/** Browser storage of the last build in which some background pictures had their old names. */
const storedBackgrounds = readStored("tests/play/earlierPlaces.json");

/**
 * Browser storage with three games that were saved at a choice: before the second row appeared, while the rows were
 * fading out, and during the tap on the save button.
 */
const storedWithMenu = readStored("tests/play/earlierMenu.json");

const saves: EarlierSave[] = [
  {
    situation: "in the prologue, while a message is being typed",
    slot: "slot1",
    message: "Sandal Papa. Masih di depan pintu, menghadap ke luar.",
    nextMessage: "Kata Mama, biar orang kira ada laki-laki di rumah.",
  },
  {
    situation: "at a choice with large rows",
    slot: "slot2",
    message: "Pagi. Nama saya Steven. Hobi saya…",
    row: " Belajar. Maklum, anak pertama dari tiga bersaudara…",
    nextMessage:
      "Maaf, saya ulang. Selamat pagi semuanya. Nama saya Steven, hobi belajar, anak pertama dari tiga bersaudara. Sekian dan terima kasih.",
  },
  {
    situation: "at a choice inside the message box, in a scene that was called through two menus",
    slot: "slot3",
    message: "…",
    row: "Kok lu bisa baca pikiran gue?",
    nextMessage: "Serius. Lu dukun?",
  },
  {
    situation: "in a scene that was called through two menus",
    slot: "slot4",
    message: "Jeleknya, yang ketebak langsung keluar lewat mulut.",
    nextMessage: "Jadi, maaf. Lagi.",
  },
  {
    situation: "while the message log was open",
    slot: "slot5",
    message:
      "Warnet, empat ribu sejam. Baunya mi instan, kipasnya berisik, dan bosnya nggak menoleh waktu aku masuk.",
    nextMessage: "Anak baru?",
  },
  {
    situation: "after the settings and the save menu had been opened twice",
    slot: "slot6",
    message: "Baru dua pelanggan, HP-ku getar. Di layarnya cuma empat huruf: Mama.",
    nextMessage: "Stev, kamu di mana? Nasinya udah matang dari tadi. Pulang sekarang.",
  },
  {
    situation: "while a third character is fading in",
    slot: "slot7",
    message: "Kenalan dulu, biar nggak manggil “woi”. Gue Aliyah.",
    nextMessage: "Arvan.",
  },
  {
    situation: "late in the story",
    slot: "slot8",
    message: "Terus habis itu apa, Kak?",
    nextMessage: "Habis itu kamu bakal tahu sendiri. Kakak juga nebak-nebak terus, kok.",
  },
];

it.each(saves)(
  "a saved game of the first build continues: $situation",
  async ({ slot, message, row, nextMessage }) => {
    const game = await Game.prepare();
    await loadFromMenu(game, stored, slot);
    await game.until(`"${message}"`, isLastMessage, message);
    await game.runFrames(60);
    if (row) await game.tapText(row);
    // At most two taps lead to the next message. More are allowed, in case a message has been inserted since then.
    await readUntilMessage(game, nextMessage, 4);
    expect(game.errors).toEqual([]);
  },
);

it.each<[string, EarlierSave["slot"], string?]>([
  ["had created only its first row", "slot1", "Belajar. Saya masuk sini lewat beasiswa, lho…"],
  ["was fading out", "slot2"],
  ["was open during the tap on the save button", "slot3", "Belajar. Saya masuk sini lewat beasiswa, lho…"],
])("a game that an earlier build saved continues from a choice that %s", async (_situation, slot, row) => {
  const game = await Game.prepare();
  await loadFromMenu(game, storedWithMenu, slot);
  if (row) {
    await game.until("the choice", findText, row);
    await game.runFrames(60);
    await game.tapText(row);
  }
  await readUntilMessage(
    game,
    "Saya ulang, biar yang di belakang dengar. Selamat pagi, saya Steven. Hobi saya belajar. Saya masuk sini lewat beasiswa, dan saya mau jadi nomor satu. Bukan sombong. Memang itu syaratnya.",
  );
  expect(game.errors).toEqual([]);
});

it("a message that was saved by the first build appears at today's position", async () => {
  const game = await Game.prepare();
  await loadFromMenu(game, stored, "slot8");
  await game.until("the message", isLastMessage, saves.at(-1)!.message);
  await game.runFrames(5);
  expect(await game.page.evaluate(messageArea)).toEqual(messageBox.message);
});

/** Random routes that a test played in earlier builds, with the chosen rows and the saved games. */
const routes: { build: string; seed: number; answers: string[]; stored: Record<string, string> }[] =
  JSON.parse(readFileSync("tests/play/routeSaves.json", "utf8"));

it.each(routes)(
  "saved games of $build continue with the same messages as today's story",
  async ({ stored, ...route }) => {
    const ENTRIES = 6;
    const game = await Game.open();
    await game.tapButton(titleScreen.buttons.start);
    await game.waitForScene("Prologue");
    const today = (await playRandomRoute(game, route)).log.join("\n");
    await game.page.evaluate((texts) => Object.assign(localStorage, texts), stored);
    for (const slot of [0, 1, 2, 3]) {
      await game.openTitle();
      const { loadedLog, log } = await playRandomRoute(game, { ...route, slot, maxEntries: ENTRIES });
      const [first, ...rest] = log;
      expect(rest.length).toBeGreaterThanOrEqual(ENTRIES - 1);
      // The first message may have its old text, because the game was saved while this message was partly visible. All
      // later messages must occur in the current story, in the same order.
      expect(today, `slot ${slot}`).toContain(rest.join("\n"));
      expect(loadedLog, `slot ${slot}`).not.toContain(first);
      expect(game.errors).toEqual([]);
    }
  },
);

/** New name of each saved game's background picture, which was renamed after the game was saved. */
const backgrounds = [
  "Restaurant_Morning1",
  "Restaurant_Morning3",
  "ApartmentInside_Night",
  // The former name of this picture now belongs to another picture.
  "home_sofa",
  "LibraryStudyArea_Night2",
  "warnet",
].map((picture, slot) => ({ picture, slot }));

it.each(backgrounds)(
  "a saved background appears under the new name of its picture: $picture",
  async ({ picture, slot }) => {
    const game = await Game.prepare();
    await game.storeTexts(storedBackgrounds);
    // First load the old build's save, and save the game again in slot 0. Then load this new save.
    for (const loadedSlot of [slot, 0]) {
      await game.openTitle();
      const { pictures } = await playRandomRoute(game, {
        seed: 1,
        slot: loadedSlot,
        saveEvery: 1,
        maxEntries: 0,
      });
      expect(pictures.filter((name) => name.includes("/Backgrounds/"))).toEqual([
        `Graphics/Backgrounds/${picture} 0 0`,
      ]);
      expect(game.errors).toEqual([]);
    }
  },
);

it("music in a saved game of an earlier build continues on each layer at its saved position", async () => {
  const game = await Game.prepare();
  await game.page.route("**/Audio/Music/*.wav", (route) =>
    route.fulfill({ body: Buffer.from(createTone(9)) }),
  );
  await loadFromMenu(game, storedWithMusic, "slot1");
  await game.waitForScene("Prologue");
  await expect
    .poll(() => game.page.evaluate(musicLayers))
    .toEqual([
      { number: "0", name: "tune", volume: 0.5, isPlaying: true, isPastStart: true, isRandom: false },
      { number: "2", name: "birds", volume: 0.8, isPlaying: true, isPastStart: true, isRandom: true },
    ]);
  expect(game.errors).toEqual([]);
});

function readStored(path: string): Record<string, string> {
  return JSON.parse(readFileSync(path, "utf8"));
}

/** Opens the title screen with `texts` in the browser's storage, and loads the game in `slot` from the load menu. */
async function loadFromMenu(
  game: Game,
  texts: Record<string, string>,
  slot: EarlierSave["slot"],
): Promise<void> {
  await game.storeTexts(texts);
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.load);
  await game.waitForScene("Load Menu");
  await game.tapButton(loadMenu.buttons[slot]);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
}

/** Returns the state of the music on each layer. Runs in the page. */
function musicLayers(): object[] {
  const { AudioManager } = globalThis as unknown as GamePage;
  return Object.entries(AudioManager.audioLayers).map(([number, { name, buffer, customData }]) => {
    const { fullVolume: volume, isPlaying, currentTime } = buffer;
    return { number, name, volume, isPlaying, isPastStart: currentTime > 0.8, isRandom: customData !== null };
  });
}

function messageArea(): object {
  const { x, y, width, height } = (globalThis as unknown as GamePage).SceneManager.scene!.messageAreas[0]!
    .layout.dstRect;
  return { x, y, width, height };
}

function isLastMessage(text: string): boolean {
  const { GameManager } = globalThis as unknown as GamePage;
  return GameManager.backlog.at(-1)?.message === text;
}
