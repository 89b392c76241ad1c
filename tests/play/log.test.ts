/*
 * Plays short stories by touch in a browser, to check that the open message log holds the story
 * back and that it closes when the scene changes. Two of the tests start from `openStory`, which
 * stops at a waiting message, and the third starts from stored saves of an earlier build. Each of
 * them ends with `expectWorkingControls`, which leaves the game in the settings menu, so no step
 * that needs the story can follow it.
 */
import { readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, it } from "vitest";
import { callEvent } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import { changeScene } from "../../game/builders/scenes";
import { titleScreen } from "../../game/geometry";
import { Fingers, phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { messageBoxButton } from "./Player";
import { loggedMessages, openWithDocuments } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const { x, y, width, height } = messageBoxButton("log");
const logButton = [x + width / 2, y + height / 2] as const;
/** Point of the screen at which there is no button. */
const emptyPoint = [640, 300] as const;

/**
 * Looks the log up by its id, so a log that is invisible but still registered counts as open.
 */
const isLogOpen = (game: Game): Promise<boolean> =>
  game.page.evaluate(() => (globalThis as unknown as GamePage).SceneManager.objectById("backlog") !== null);

/** Starts a story of two scenes, and plays the first scene up to its only message, which waits for a tap. */
async function openStory(): Promise<{ game: Game; fingers: Fingers }> {
  const game = await Game.prepare(phone);
  const showBoxWithMessage = (text: string) => [callEvent("Show Message Box"), showMessage(0, text)];
  await openWithDocuments(game, {
    scenes: {
      Prologue: [showBoxWithMessage("Satu."), changeScene("Scene 1", { keepObjects: false })],
      "Scene 1": [showBoxWithMessage("Dua."), showMessage(0, "Tiga.")],
    },
  });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  // An empty backlog has the length 0, which is falsy, so the wait goes on until a message has
  // been logged.
  await game.until("the first message", () => (globalThis as unknown as GamePage).GameManager.backlog.length);
  return { game, fingers: await Fingers.of(game) };
}

/**
 * Expects that taps open and close the message log, that Space has no effect while the log is open, and that a tap with
 * two fingers opens the settings.
 */
async function expectWorkingControls(game: Game, fingers: Fingers): Promise<void> {
  for (const frames of [1, 2]) {
    await fingers.tap(logButton, frames);
    expect(await isLogOpen(game)).toBe(true);
    // The key stays down for five frames, so that the game has frames in which it can see the key
    // as pressed.
    await game.page.keyboard.down("Space");
    await game.runFrames(5);
    await game.page.keyboard.up("Space");
    await fingers.tap(emptyPoint, frames);
    await game.runFrames(5);
    expect(await isLogOpen(game)).toBe(false);
  }
  await fingers.tapWithTwoFingers(emptyPoint, 1);
  await game.waitForScene("Settings Menu");
  expect(game.errors).toEqual([]);
}

it.each(["auto", "skip"] as const)(
  "%s mode does not continue the story while the log is open",
  async (mode) => {
    const { game, fingers } = await openStory();
    // The function runs in the page and cannot see `mode`, so the choice is passed as an argument.
    await game.page.evaluate((isAuto) => {
      const { settings, tempSettings } = (globalThis as unknown as GamePage).GameManager;
      if (isAuto) settings.autoMessage.enabled = true;
      else tempSettings.skip = true;
    }, mode === "auto");
    await fingers.tap(logButton, 1);
    await game.runFrames(400);
    // One comparison of all three values shows the whole state if it fails. A second message or
    // another scene would mean that the story went on behind the log.
    expect([await game.sceneName(), await loggedMessages(game), await isLogOpen(game)]).toEqual([
      "Prologue",
      ["Satu."],
      true,
    ]);
    // This tap only closes the log. No other tap follows before the next scene, so it is the mode
    // that must continue the story.
    await fingers.tap(emptyPoint, 1);
    await game.waitForScene("Scene 1");
    await game.runFrames(300);
    // The mode keeps running and may have logged "Tiga." too by now, so the list is not compared
    // as a whole.
    expect(await loggedMessages(game)).toContain("Dua.");
    await expectWorkingControls(game, fingers);
  },
);

/** Ways in which the scene can change while the log is open. */
const sceneChanges: Record<string, (game: Game, fingers: Fingers) => Promise<unknown>> = {
  "an earlier tap on the last message": async (_game, fingers) => {
    // The first tap finishes the last message of the scene, and the log is opened right after it,
    // before the change to the next scene is awaited.
    await fingers.tap([640, 650], 1);
    await fingers.tap(logButton, 1);
  },
  "a host page": async (game, fingers) => {
    await fingers.tap(logButton, 1);
    await game.page.evaluate(() => {
      const { scene } = (globalThis as unknown as GamePage).SceneManager;
      scene!.behavior.switchGameScene(null, { name: "Scene 1" });
    });
  },
  "loading a game": async (game, fingers) => {
    await fingers.tap([640, 650], 1);
    await game.waitForScene("Scene 1");
    await game.runFrames(30);
    await fingers.tap(logButton, 1);
    await game.runFrames(3);
    await game.page.evaluate(() => {
      const { GameManager } = globalThis as unknown as GamePage;
      // The order matters: `save` writes what `prepareSaveGame` has captured, and `load` then
      // reads the same slot. The log is open at the capture, so the test also covers a state that
      // was saved with an open log.
      GameManager.prepareSaveGame();
      GameManager.save(0);
      GameManager.load(0);
    });
    // The scene has the same name before and after loading, so waiting for "Scene 1" cannot show
    // that the load is done. These frames give it time.
    await game.runFrames(30);
  },
};

it.each(Object.entries(sceneChanges))(
  "the log closes when %s changes the scene, and all controls work afterwards",
  async (_cause, changeToNextScene) => {
    const { game, fingers } = await openStory();
    await changeToNextScene(game, fingers);
    await game.waitForScene("Scene 1");
    await game.runFrames(60);
    expect(await isLogOpen(game)).toBe(false);
    await expectWorkingControls(game, fingers);
  },
);

/** Browser storage of a build with a fault: the log stayed open after a change of scene, and could not be closed. */
const stored: Record<string, string> = JSON.parse(readFileSync("tests/play/earlierLog.json", "utf8"));

it.each([0, 1])(
  "a saved game of an earlier build, whose log could not be closed, loads with a working log: slot %i",
  async (slot) => {
    const game = await Game.prepare(phone);
    // The texts are stored before the title screen opens, so that the game finds the old saves
    // when it starts.
    await game.storeTexts(stored);
    await game.openTitle();
    await game.page.evaluate((number) => (globalThis as unknown as GamePage).GameManager.load(number), slot);
    await game.waitForScene("Scene 2");
    await expectWorkingControls(game, await Fingers.of(game));
  },
);
