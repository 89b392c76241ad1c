import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, it } from "vitest";
import { choices, menu } from "../../game/builders/choices";
import { command, flatten, type Steps } from "../../game/builders/command";
import { callEvent, label } from "../../game/builders/flow";
import { say } from "../../game/builders/messages";
import { showPicture } from "../../game/builders/pictures";
import { background, changeScene, join } from "../../game/builders/scenes";
import { characters } from "../../game/database/characters";
import { choiceMenu, saveMenu, titleScreen } from "../../game/geometry";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { Game, startPlaying, stopPlaying } from "./Game";
import type { GamePage } from "./inPage";
import { boxButton } from "./Player";
import { readUntilSaid, said, saveAndComeBack, startWith } from "./testScenes";

beforeAll(startPlaying);
afterAll(stopPlaying);

const menuTo = (scene?: StorySceneName): Steps =>
  menu([{ text: "Masuk", sceneUid: scene ? storyScenes[scene].uid : "" }]);

/** Says something, plays the next scene from a menu, and says something again once that has come back. */
const layer = (name: string, next?: StorySceneName): Steps => [
  say(0, `${name} mulai.`),
  menuTo(next),
  say(0, `${name} selesai.`),
];

const scenes: Partial<Record<StorySceneName, Steps>> = {
  Prologue: [
    say(0, "Tanpa kotak."),
    callEvent("Show Message Box"),
    background("class"),
    join(characters.Alvin.uid, { x: 104, y: -96 }, { gently: false }),
    say(characters.Alvin.uid, "Kak?"),
    // It covers the same picture, so the screen must not change while it fades in.
    background("class"),
    showPicture(1, "HomeThumb", { at: "topLeft", atOnce: true }),
    say(0, "Kalimat ini cukup panjang, jadi belum selesai diketik waktu permainan disimpan."),
    choices([
      { text: "Kiri", label: "kiri" },
      { text: "Kanan", label: "kanan" },
    ]),
    label("kiri"),
    say(0, "Salah."),
    label("kanan"),
    layer("Satu", "Scene 1"),
    command("vn.ChoiceTimer", { enabled: 1, visible: 1, minutes: 0, seconds: 4 }),
    choices([{ text: "Cepat!", label: "habis" }]),
    label("habis"),
    say(0, "Waktu habis."),
  ],
  "Scene 1": layer("Dua", "Scene 2"),
  "Scene 2": layer("Tiga", "Scene 3"),
  "Scene 3": layer("Empat"),
};

const chooseFirstRow = async (game: Game): Promise<void> => {
  await game.frames(60);
  await game.tap(choiceMenu.firstRow.x + 40, choiceMenu.firstRow.y + 20);
};

it("goes on exactly where it was saved: without a message box, in a fade, in a line, at a choice, four menus deep, short of time", async () => {
  let game = await Game.open();
  await startWith(game, { scenes });
  await game.press(titleScreen.buttons.start);
  await game.arrive("Prologue");
  await readUntilSaid(game, "Tanpa kotak.");
  game = await saveAndComeBack(game);
  await readUntilSaid(game, "Kak?");
  await game.tap(640, 650);
  await game.frames(26);
  game = await saveAndComeBack(game);
  await game.readUntil("Kanan");
  await game.frames(40);
  game = await saveAndComeBack(game);
  await game.tapText("Kanan");
  for (const name of ["Satu", "Dua", "Tiga"]) {
    await readUntilSaid(game, `${name} mulai.`);
    await game.tap(640, 650);
    await chooseFirstRow(game);
  }
  await readUntilSaid(game, "Empat mulai.");
  await game.tap(640, 650);
  await game.frames(90);
  game = await saveAndComeBack(game);
  await chooseFirstRow(game);
  await readUntilSaid(game, "Satu selesai.");
  expect(await said(game)).toEqual([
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
  game = await saveAndComeBack(game);
  await game.frames(320);
  expect(await game.lastMessage()).toBe("Waktu habis.");
  expect(game.errors).toEqual([]);
});

/** What a phone held of the same scenes in a build that saved them with all of the scene that had ended. */
const stored: Record<string, string> = JSON.parse(readFileSync("tests/play/earlierBox.json", "utf8"));

it("goes on with a message box that an ended scene has left, and behind a called event that may also begin by itself", async () => {
  let game = await Game.open();
  await startWith(game, {
    scenes: {
      Prologue: [callEvent("Show Message Box"), say(0, "Satu."), changeScene("Scene 1", { handOver: true })],
      "Scene 1": [background("class"), say(0, "Dua."), callEvent("Toggle Log"), say(0, "Tiga.")],
    },
    events: {
      "Toggle Log": { startCondition: 1, conditionEnabled: true, commands: flatten([say(0, "Acara.")]) },
    },
  });
  await game.press(titleScreen.buttons.start);
  await readUntilSaid(game, "Dua.");
  await game.press(boxButton("save"));
  await game.arrive("Save Menu");
  await game.press(saveMenu.buttons.slot1);
  await game.frames(40);
  for (const earlier of [{}, stored]) {
    await game.page.evaluate((texts) => Object.assign(localStorage, texts), earlier);
    game = await game.reopen();
    await game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
    await game.arrive("Scene 1");
    await readUntilSaid(game, "Acara.");
    game = await saveAndComeBack(game);
    await readUntilSaid(game, "Tiga.");
    expect(await said(game)).toEqual(["Dua.", "Acara.", "Tiga."]);
    expect(game.errors).toEqual([]);
  }
});
