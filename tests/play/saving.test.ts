import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, it } from "vitest";
import { showChoiceRows, showMenu } from "../../game/builders/choices";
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
import { loggedMessages, readUntilMessage, reloadWithDocuments, saveAndReload } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const menuTo = (scene?: StorySceneName): Steps =>
  showMenu([{ text: "Masuk", sceneUid: scene ? storyScenes[scene].uid : "" }]);

/** Says something, plays the next scene from a menu, and says something again once that has come back. */
const layer = (name: string, next?: StorySceneName): Steps => [
  showMessage(0, `${name} mulai.`),
  menuTo(next),
  showMessage(0, `${name} selesai.`),
];

const scenes: Partial<Record<StorySceneName, Steps>> = {
  Prologue: [
    showMessage(0, "Tanpa kotak."),
    callEvent("Show Message Box"),
    changeBackground("class"),
    showCharacter(characters.Alvin.uid, { x: 104, y: -96 }, { softEasing: false }),
    showMessage(characters.Alvin.uid, "Kak?"),
    // It covers the same picture, so the screen must not change while it fades in.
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
    layer("Satu", "Scene 1"),
    command("vn.ChoiceTimer", { enabled: 1, visible: 1, minutes: 0, seconds: 4 }),
    showChoiceRows([{ text: "Cepat!", label: "habis" }]),
    label("habis"),
    showMessage(0, "Waktu habis."),
  ],
  "Scene 1": layer("Dua", "Scene 2"),
  "Scene 2": layer("Tiga", "Scene 3"),
  "Scene 3": layer("Empat"),
};

const chooseFirstRow = async (game: Game): Promise<void> => {
  await game.runFrames(60);
  await game.tap(choiceMenu.firstRow.x + 40, choiceMenu.firstRow.y + 20);
};

it("goes on exactly where it was saved: without a message box, in a fade, in a line, at a choice, four menus deep, short of time", async () => {
  let game = await Game.open();
  await reloadWithDocuments(game, { scenes });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  await readUntilMessage(game, "Tanpa kotak.");
  game = await saveAndReload(game);
  await readUntilMessage(game, "Kak?");
  await game.tap(640, 650);
  await game.runFrames(26);
  game = await saveAndReload(game);
  await game.readUntil("Kanan");
  await game.runFrames(40);
  game = await saveAndReload(game);
  await game.tapText("Kanan");
  for (const name of ["Satu", "Dua", "Tiga"]) {
    await readUntilMessage(game, `${name} mulai.`);
    await game.tap(640, 650);
    await chooseFirstRow(game);
  }
  await readUntilMessage(game, "Empat mulai.");
  await game.tap(640, 650);
  await game.runFrames(90);
  game = await saveAndReload(game);
  await chooseFirstRow(game);
  await readUntilMessage(game, "Satu selesai.");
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
  await game.runFrames(320);
  expect(await game.lastMessage()).toBe("Waktu habis.");
  expect(game.errors).toEqual([]);
});

/** What a phone held of the same scenes in a build that saved them with all of the scene that had ended. */
const stored: Record<string, string> = JSON.parse(readFileSync("tests/play/earlierBox.json", "utf8"));

it("goes on with a message box that an ended scene has left, and behind a called event that may also begin by itself", async () => {
  let game = await Game.open();
  await reloadWithDocuments(game, {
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
  for (const earlier of [{}, stored]) {
    await game.page.evaluate((texts) => Object.assign(localStorage, texts), earlier);
    game = await game.reopen();
    await game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
    await game.waitForScene("Scene 1");
    await readUntilMessage(game, "Acara.");
    game = await saveAndReload(game);
    await readUntilMessage(game, "Tiga.");
    expect(await loggedMessages(game)).toEqual(["Dua.", "Acara.", "Tiga."]);
    expect(game.errors).toEqual([]);
  }
});
