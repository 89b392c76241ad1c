import { expect } from "vitest";
import { flatten, type Steps } from "../../game/builders/command";
import { callEvent } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import { changeBackground } from "../../game/builders/scenes";
import { characters } from "../../game/database/characters";
import { titleScreen } from "../../game/geometry";
import { type EventName, eventUids } from "../../game/names/events";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { createStartScript, parseStartScript } from "../../src/startScript";
import { until } from "../until";
import type { Game } from "./Game";
import type { GamePage } from "./inPage";

interface TestDocuments {
  scenes: Partial<Record<StorySceneName, Steps>>;
  /** New values for fields of common events, by the event's name. */
  events?: Partial<Record<EventName, object>>;
}

type Documents = Record<string, { items: { commands?: object; data?: object } }>;

/**
 * Opens the title screen with test data: `scenes` replaces commands of scenes, `events` replaces fields of common
 * events.
 */
export async function openWithDocuments(game: Game, { scenes, events = {} }: TestDocuments): Promise<void> {
  await game.context.route("**/data/scenes.json*", async (route) => {
    const response = await route.fetch();
    const documents: Documents = await response.json();
    for (const [name, steps] of Object.entries(scenes)) {
      documents[storyScenes[name as StorySceneName].uid].items.commands = flatten(steps);
    }
    await route.fulfill({ response, json: documents });
  });
  await game.context.route("**/data/start.js*", async (route) => {
    const response = await route.fetch();
    const start = parseStartScript(await response.text());
    for (const [name, record] of Object.entries(events)) {
      Object.assign((start.documents as Documents)[eventUids[name as EventName]].items.data!, record);
    }
    await route.fulfill({ response, body: createStartScript(start) });
  });
  await game.openTitle();
}

/** Replaces the story by one in which Aliyah and Alvin take turns to speak, and opens the title screen. */
export async function openWithConversation(game: Game): Promise<void> {
  const speakers = [characters.Aliyah, characters.Alvin, characters.Aliyah];
  const messages = speakers.map(({ uid }, index) => showMessage(uid, `Kalimat ${index + 1}.`));
  await openWithDocuments(game, {
    scenes: { Prologue: [changeBackground("class"), callEvent("Show Message Box"), messages] },
  });
}

/** Like `openWithConversation`, but also starts the story, up to its first message. */
export async function startConversation(game: Game): Promise<void> {
  await openWithConversation(game);
  await game.tapButton(titleScreen.buttons.start);
  await game.readUntil("Aliyah");
}

/** Returns all messages in the message log, oldest first. */
export const loggedMessages = (game: Game): Promise<string[]> =>
  game.page.evaluate(() =>
    (globalThis as unknown as GamePage).GameManager.backlog.map(({ message }) => message),
  );

/**
 * Taps to continue the story until `message` is the last entry of the message log. Waits 60 frames before each tap,
 * because a tap at the end of a message could skip the message before the test finds it in the log.
 */
export async function readUntilMessage(game: Game, message: string, maxTaps = 12): Promise<void> {
  for (let taps = 0; (await game.lastMessage()) !== message; taps++) {
    if (taps > maxTaps)
      throw new Error(
        `"${message}" did not appear, but "${(await loggedMessages(game)).slice(-4).join('", "')}"`,
      );
    await game.runFrames(60);
    if ((await game.lastMessage()) !== message) await game.tap(640, 650);
  }
}

/**
 * Returns a screenshot of only 32 by 18 pixels, with four values from 0 to 255 for each pixel: red, green, blue, alpha.
 */
export async function takeThumbnail(game: Game): Promise<number[]> {
  const image = (await game.takeScreenshot()).toString("base64");
  return game.page.evaluate(async (data) => {
    const response = await fetch(`data:image/png;base64,${data}`);
    const options = { resizeWidth: 32, resizeHeight: 18, resizeQuality: "high" } as const;
    const bitmap = await createImageBitmap(await response.blob(), options);
    const context = new OffscreenCanvas(32, 18).getContext("2d")!;
    context.drawImage(bitmap, 0, 0);
    return [...context.getImageData(0, 0, 32, 18).data];
  }, image);
}

/** Returns the largest red, green or blue value on the screen, from 0 to 255. */
export const maxBrightness = async (game: Game): Promise<number> =>
  Math.max(...(await takeThumbnail(game)).filter((_, index) => index % 4 < 3));

/**
 * Saves the game immediately, without the save menu, and loads the save in a new page. Expects that the screen looks
 * the same and that there are no errors.
 */
export async function saveAndReload(game: Game): Promise<Game> {
  const expected = await takeThumbnail(game);
  await game.page.evaluate(() => {
    const { GameManager } = globalThis as unknown as GamePage;
    GameManager.prepareSaveGame();
    GameManager.save(0);
  });
  const next = await game.reopen();
  await next.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
  await next.until("the saved scene", () => {
    const { SceneManager, Graphics } = globalThis as unknown as GamePage;
    return Boolean(SceneManager.scene!.sceneDocument && SceneManager.scene!.layout) && !Graphics.frozen;
  });
  // Wait until the screen has faded in. Small differences are allowed, because the loaded message may already show a
  // few more letters.
  const runFramesAndCompare = async () => {
    await next.runFrames(5);
    return maxDifference(await takeThumbnail(next), expected);
  };
  await until(async () => (await runFramesAndCompare()) < 50);
  // For some frames after loading, the game ignores taps, so that the player first sees the scene.
  await next.runFrames(20);
  expect([...game.errors, ...next.errors]).toEqual([]);
  return next;
}

/** Returns the largest difference between two thumbnails in any value, from 0 to 255. */
export const maxDifference = (a: number[], b: number[]): number =>
  Math.max(...a.map((value, index) => Math.abs(value - b[index]!)));
