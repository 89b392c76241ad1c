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
import { loggedMessages, reloadWithDocuments } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const { x, y, width, height } = messageBoxButton("log");
const button = [x + width / 2, y + height / 2] as const;
const nowhere = [640, 300] as const;

const isLogOpen = (game: Game): Promise<boolean> =>
  game.page.evaluate(() => (globalThis as unknown as GamePage).SceneManager.objectById("backlog") !== null);

/** Two scenes in a row. The first one's last line waits. */
async function openStory(): Promise<{ game: Game; fingers: Fingers }> {
  const game = await Game.open(phone);
  const line = (text: string) => [callEvent("Show Message Box"), showMessage(0, text)];
  await reloadWithDocuments(game, {
    scenes: {
      Prologue: [line("Satu."), changeScene("Scene 1", { keepObjects: false })],
      "Scene 1": [line("Dua."), showMessage(0, "Tiga.")],
    },
  });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  await game.until("the first line", () => (globalThis as unknown as GamePage).GameManager.backlog.length);
  return { game, fingers: await Fingers.of(game) };
}

/** The log opens and closes (Space hides nothing beneath it), and two fingers open the settings. */
async function expectAllWorks(game: Game, fingers: Fingers): Promise<void> {
  for (const frames of [1, 2]) {
    await fingers.tap(button, frames);
    expect(await isLogOpen(game)).toBe(true);
    await game.page.keyboard.down("Space");
    await game.runFrames(5);
    await game.page.keyboard.up("Space");
    await fingers.tap(nowhere, frames);
    await game.runFrames(5);
    expect(await isLogOpen(game)).toBe(false);
  }
  await fingers.tapWithTwoFingers(nowhere, 1);
  await game.waitForScene("Settings Menu");
  expect(game.errors).toEqual([]);
}

it.each(["auto", "skip"] as const)("%s passes no line that the log covers", async (mode) => {
  const { game, fingers } = await openStory();
  await game.page.evaluate((isAuto) => {
    const { settings, tempSettings } = (globalThis as unknown as GamePage).GameManager;
    if (isAuto) settings.autoMessage.enabled = true;
    else tempSettings.skip = true;
  }, mode === "auto");
  await fingers.tap(button, 1);
  await game.runFrames(400);
  expect([await game.sceneName(), await loggedMessages(game), await isLogOpen(game)]).toEqual([
    "Prologue",
    ["Satu."],
    true,
  ]);
  await fingers.tap(nowhere, 1);
  await game.waitForScene("Scene 1");
  await game.runFrames(300);
  expect(await loggedMessages(game)).toContain("Dua.");
  await expectAllWorks(game, fingers);
});

const ways: Record<string, (game: Game, fingers: Fingers) => Promise<unknown>> = {
  "the story itself, just after the tap on its last line": async (_game, fingers) => {
    await fingers.tap([640, 650], 1);
    await fingers.tap(button, 1);
  },
  "a page": async (game, fingers) => {
    await fingers.tap(button, 1);
    await game.page.evaluate(() => {
      const { scene } = (globalThis as unknown as GamePage).SceneManager;
      scene!.behavior.switchGameScene(null, { name: "Scene 1" });
    });
  },
  loading: async (game, fingers) => {
    await fingers.tap([640, 650], 1);
    await game.waitForScene("Scene 1");
    await game.runFrames(30);
    await fingers.tap(button, 1);
    await game.runFrames(3);
    await game.page.evaluate(() => {
      const { GameManager } = globalThis as unknown as GamePage;
      GameManager.prepareSaveGame();
      GameManager.save(0);
      GameManager.load(0);
    });
    await game.runFrames(30);
  },
};

it.each(Object.entries(ways))(
  "a log that goes with its scene leaves nothing behind: %s",
  async (_way, leave) => {
    const { game, fingers } = await openStory();
    await leave(game, fingers);
    await game.waitForScene("Scene 1");
    await game.runFrames(60);
    expect(await isLogOpen(game)).toBe(false);
    await expectAllWorks(game, fingers);
  },
);

/** Saved by a build in which a log that had gone with its scene still counted as open, or could not be closed. */
const stored: Record<string, string> = JSON.parse(readFileSync("tests/play/earlierLog.json", "utf8"));

it.each([0, 1])("a game of an earlier build is cured that could not close its log: %i", async (slot) => {
  let game = await Game.open(phone);
  await game.page.evaluate((texts) => Object.assign(localStorage, texts), stored);
  game = await game.reopen();
  await game.page.evaluate((number) => (globalThis as unknown as GamePage).GameManager.load(number), slot);
  await game.waitForScene("Scene 2");
  await expectAllWorks(game, await Fingers.of(game));
});
