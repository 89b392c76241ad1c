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
  /** Fields of the events' records; what is not given stays. */
  events?: Partial<Record<EventName, object>>;
}

type Documents = Record<string, { items: { commands?: object; data?: object } }>;

/** Puts scenes and common events of a test in the place of the game's, and starts the page anew with them. */
export async function reloadWithDocuments(game: Game, { scenes, events = {} }: TestDocuments): Promise<void> {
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

/** Begins the story with a scene in which Aliyah and Alvin take turns in a message box. */
export async function reloadWithConversation(game: Game): Promise<void> {
  const speakers = [characters.Aliyah, characters.Alvin, characters.Aliyah];
  const lines = speakers.map(({ uid }, index) => showMessage(uid, `Kalimat ${index + 1}.`));
  await reloadWithDocuments(game, {
    scenes: { Prologue: [changeBackground("class"), callEvent("Show Message Box"), lines] },
  });
}

/** The same, up to the first line, which waits. */
export async function startConversation(game: Game): Promise<void> {
  await reloadWithConversation(game);
  await game.tapButton(titleScreen.buttons.start);
  await game.readUntil("Aliyah");
}

/** All messages since the scene began. */
export const loggedMessages = (game: Game): Promise<string[]> =>
  game.page.evaluate(() =>
    (globalThis as unknown as GamePage).GameManager.backlog.map(({ message }) => message),
  );

/** Reads on until a message has been typed out and waits. A line that ends just while a finger taps would be lost. */
export async function readUntilMessage(game: Game, message: string, maxTaps = 12): Promise<void> {
  for (let taps = 0; (await game.lastMessage()) !== message; taps++) {
    if (taps > maxTaps)
      throw new Error(
        `"${message}" did not come, but "${(await loggedMessages(game)).slice(-4).join('", "')}"`,
      );
    await game.runFrames(60);
    if ((await game.lastMessage()) !== message) await game.tap(640, 650);
  }
}

/** The screen as a coarse picture: the channels of 32 by 18 places. */
export async function takeThumbnail(game: Game): Promise<number[]> {
  const image = (await game.page.screenshot()).toString("base64");
  return game.page.evaluate(async (data) => {
    const response = await fetch(`data:image/png;base64,${data}`);
    const options = { resizeWidth: 32, resizeHeight: 18, resizeQuality: "high" } as const;
    const bitmap = await createImageBitmap(await response.blob(), options);
    const context = new OffscreenCanvas(32, 18).getContext("2d")!;
    context.drawImage(bitmap, 0, 0);
    return [...context.getImageData(0, 0, 32, 18).data];
  }, image);
}

/** The largest value of any colour on the screen, from 0 to 255. */
export const maxBrightness = async (game: Game): Promise<number> =>
  Math.max(...(await takeThumbnail(game)).filter((_, index) => index % 4 < 3));

/** Saves without any menu, so at any moment; closes the page, opens it anew and loads. */
export async function saveAndReload(game: Game): Promise<Game> {
  const last = await takeThumbnail(game);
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
  // The text under way is a few letters longer. The picture fades in, on a busy machine after a while.
  const runFramesAndCompare = async () => {
    await next.runFrames(5);
    return maxDifference(await takeThumbnail(next), last);
  };
  await until(async () => (await runFramesAndCompare()) < 50);
  // Until then a tap counts for one that was meant for the menu.
  await next.runFrames(20);
  expect([...game.errors, ...next.errors]).toEqual([]);
  return next;
}

/** Of the most different places, on the scale from 0 to 255. */
export const maxDifference = (a: number[], b: number[]): number =>
  Math.max(...a.map((value, index) => Math.abs(value - b[index]!)));
