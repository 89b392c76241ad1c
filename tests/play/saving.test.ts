/*
 * Checks that a saved game continues at the exact command where it was saved. The tests replace
 * the game's scenes with short ones, play them by taps and counted frames, and save and reload at
 * awkward moments. Each reload returns another `Game`, so the variable `game` must be reassigned
 * before the next step. The message log at the end shows whether a command was repeated, skipped
 * or run in the wrong order.
 */
import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, it } from "vitest";
import { playSceneFromMenu, showChoiceRows } from "../../game/builders/choices";
import { command, flatten, type Steps } from "../../game/builders/command";
import { callEvent, label } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import { showPicture } from "../../game/builders/pictures";
import { changeBackground, changeScene, showCharacter } from "../../game/builders/scenes";
import { characters } from "../../game/database/characters";
import { choiceMenu, saveMenu, titleScreen } from "../../game/geometry";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { messageBoxButton } from "./Player";
import { loggedMessages, openWithDocuments, readUntilMessage, saveAndReload } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const showMenuTo = (scene?: StorySceneName): Steps =>
  playSceneFromMenu([{ text: "Masuk", sceneUid: scene ? storyScenes[scene].uid : "" }]);

/**
 * Returns the commands of a scene that shows a message, calls the scene `next` through a menu, and then shows another
 * message.
 */
const createNestedScene = (name: string, next?: StorySceneName): Steps => [
  showMessage(0, `${name} mulai.`),
  showMenuTo(next),
  showMessage(0, `${name} selesai.`),
];

/**
 * Each scene calls the next one between its two messages, down to "Scene 3", which is three calls
 * deep. The closing messages therefore appear in reverse order, and only if loading has restored
 * every waiting caller. "Salah." stands behind the label that the test does not choose, so it must
 * not appear.
 */
const scenes: Partial<Record<StorySceneName, Steps>> = {
  Prologue: [
    showMessage(0, "Tanpa kotak."),
    callEvent("Show Message Box"),
    changeBackground("class"),
    showCharacter(characters.Alvin.uid, { x: 104, y: -96 }, { softEasing: false }),
    showMessage(characters.Alvin.uid, "Kak?"),
    // The background stays the same, so the screen must not change during the crossfade.
    changeBackground("class"),
    showPicture(1, "HomeThumb", { at: "topLeft", atOnce: true }),
    showMessage(0, "Kalimat ini cukup panjang, jadi belum selesai diketik waktu permainan disimpan."),
    showChoiceRows([
      { text: "Kiri", label: "kiri" },
      { text: "Kanan", label: "kanan" },
    ]),
    label("kiri"),
    showMessage(0, "Salah."),
    label("kanan"),
    createNestedScene("Satu", "Scene 1"),
    command("vn.ChoiceTimer", { enabled: 1, visible: 1, minutes: 0, seconds: 4 }),
    showChoiceRows([{ text: "Cepat!", label: "habis" }]),
    label("habis"),
    showMessage(0, "Waktu habis."),
  ],
  "Scene 1": createNestedScene("Dua", "Scene 2"),
  "Scene 2": createNestedScene("Tiga", "Scene 3"),
  "Scene 3": createNestedScene("Empat"),
};

const chooseFirstRow = async (game: Game): Promise<void> => {
  // The menu gets 60 frames before the tap, which lands 40 to the right of and 20 below the corner
  // of its first row.
  await game.runFrames(60);
  await game.tap(choiceMenu.firstRow.x + 40, choiceMenu.firstRow.y + 20);
};

it("a game continues exactly where it was saved: during a fade, a message or a choice, in nested scenes, with a timer", async () => {
  let game = await Game.prepare();
  await openWithDocuments(game, { scenes });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  await readUntilMessage(game, "Tanpa kotak.");
  game = await saveAndReload(game);
  await readUntilMessage(game, "Kak?");
  await game.tap(640, 650);
  // The number of frames matters: the save must happen after the tap has ended "Kak?" but before
  // the long sentence is typed completely. With many more frames, this step would only save a
  // finished message.
  await game.runFrames(26);
  game = await saveAndReload(game);
  await game.readUntil("Kanan");
  // The choice stays open for 40 frames and is saved unanswered. After loading, its rows must
  // still react to the tap on "Kanan".
  await game.runFrames(40);
  game = await saveAndReload(game);
  await game.tapText("Kanan");
  // Each round ends a scene's first message and enters the next scene through its menu: "Satu"
  // belongs to the Prologue, "Dua" to "Scene 1" and "Tiga" to "Scene 2". The third tap on a row
  // therefore leads to "Empat" in "Scene 3".
  for (const name of ["Satu", "Dua", "Tiga"]) {
    await readUntilMessage(game, `${name} mulai.`);
    await game.tap(640, 650);
    await chooseFirstRow(game);
  }
  await readUntilMessage(game, "Empat mulai.");
  await game.tap(640, 650);
  await game.runFrames(90);
  // This save happens in the innermost scene while its menu is open, so it must contain the
  // positions of all three callers as well.
  game = await saveAndReload(game);
  await chooseFirstRow(game);
  await readUntilMessage(game, "Satu selesai.");
  // The log is compared as a whole, so it must also survive each of the reloads. A message that a
  // reload showed twice would appear here as an additional entry.
  expect(await loggedMessages(game)).toEqual([
    ...[
      "Tanpa kotak.",
      "Kak?",
      "Kalimat ini cukup panjang, jadi belum selesai diketik waktu permainan disimpan.",
    ],
    "", // the choice
    ...["Satu mulai.", "Dua mulai.", "Tiga mulai.", "Empat mulai."],
    ...["Empat selesai.", "Tiga selesai.", "Dua selesai.", "Satu selesai."],
  ]);
  await game.readUntil("Cepat!");
  game = await saveAndReload(game);
  // Nobody taps the row here, so only the timer can lead to the next message. At 60 frames per
  // second, its 4 seconds are 240 frames, and 320 frames leave a margin.
  await game.runFrames(320);
  expect(await game.lastMessage()).toBe("Waktu habis.");
  expect(game.errors).toEqual([]);
});

/**
 * Browser storage of an earlier build, with a saved game from the scenes of the next test. The saved game also contains
 * the ended scene "Prologue", which loading must ignore.
 */
const stored: Record<string, string> = JSON.parse(readFileSync("tests/play/earlierBox.json", "utf8"));

// "Scene 1" does not show the message box itself but inherits it from the Prologue through
// `keepObjects`. The common event shows its message between "Dua." and "Tiga.", and is still
// running at the second save.
it("a saved game keeps the message box of the previous scene, and continues after a common event that was running", async () => {
  let game = await Game.prepare();
  await openWithDocuments(game, {
    scenes: {
      Prologue: [
        callEvent("Show Message Box"),
        showMessage(0, "Satu."),
        changeScene("Scene 1", { keepObjects: true }),
      ],
      "Scene 1": [
        changeBackground("class"),
        showMessage(0, "Dua."),
        callEvent("Toggle Log"),
        showMessage(0, "Tiga."),
      ],
    },
    events: {
      "Toggle Log": {
        startCondition: 1,
        conditionEnabled: true,
        commands: flatten([showMessage(0, "Acara.")]),
      },
    },
  });
  await game.tapButton(titleScreen.buttons.start);
  await readUntilMessage(game, "Dua.");
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot1);
  await game.runFrames(40);
  // The first round adds nothing to the storage and loads the game saved above. The second round
  // overwrites it with the stored texts. Both must continue in the same way.
  for (const entries of [{}, stored]) {
    await game.page.evaluate((texts) => Object.assign(localStorage, texts), entries);
    game = await game.reopen();
    // The game is loaded through its own manager instead of the load menu. Index 0 is the slot
    // that the button `slot1` has filled.
    await game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
    await game.waitForScene("Scene 1");
    await readUntilMessage(game, "Acara.");
    game = await saveAndReload(game);
    await readUntilMessage(game, "Tiga.");
    // "Acara." must appear exactly once: a second entry would mean that loading had started the
    // event again instead of continuing it.
    expect(await loggedMessages(game)).toEqual(["Dua.", "Acara.", "Tiga."]);
    expect(game.errors).toEqual([]);
  }
});
