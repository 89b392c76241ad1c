import sharp from "sharp";
import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, messageBox, saveMenu, titleScreen } from "../../game/geometry";
import { compileScene } from "../../tools/documents/compileScene";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage, ScreenObject } from "./inPage";
import { messageBoxButton } from "./Player";
import {
  maxDifference,
  openWithDocuments,
  readUntilMessage,
  saveAndReload,
  takeThumbnail,
} from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const script = `
[background class]
[box on]
[if "Tidak Kerja Kelompok" off]
Alvin: Kak?
[else]
Alvin: Kakak lagi?
[end if]
[switch "Tidak Kerja Kelompok" on]
Steven: Besok lagi, ya.
[ending]`;

/**
 * Returns the brightness of the darkest pixel in the message area. The page is half as large as the game, so all
 * coordinates are halved.
 */
async function minMessageBrightness(game: Game): Promise<number> {
  const { x, y, width, height } = messageBox.message;
  const clip = { x: x / 2, y: y / 2, width: width / 2, height: height / 2 };
  const { channels } = await sharp(await game.takeScreenshot({ clip })).stats();
  return channels[0]!.min;
}

/** Returns whether the scene contains an object that shows this picture. Runs in the page. */
function hasPicture(name: string): boolean {
  const search = (object: ScreenObject | null): boolean =>
    object?.image === name || Boolean(object?.subObjects.some(search));
  return search((globalThis as unknown as GamePage).SceneManager.scene);
}

it("each tap on the last message asks whether to leave, and a new game starts with reset variables", async () => {
  let game = await Game.prepare();
  const steps = compileScene({ scene: "Prologue", file: "prologue.txt", text: script }, []);
  await openWithDocuments(game, { scenes: { Prologue: steps } });
  await game.tap(950, 220);
  await readUntilMessage(game, "Besok lagi, ya.");
  await game.runFrames(60);
  const ending = await takeThumbnail(game);
  const isUnchanged = async () => maxDifference(await takeThumbnail(game), ending) < 12;

  // Taps in menus and in the message log must not open the dialog that asks whether to return to the title.
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.back);
  await game.waitForScene("Prologue");
  expect(await isUnchanged()).toBe(true);
  await game.tapButton(messageBoxButton("log"));
  await game.runFrames(30);
  expect(await isUnchanged()).toBe(false);
  await game.tap(640, 300);
  await game.runFrames(60);
  expect(await isUnchanged()).toBe(true);

  game = await saveAndReload(game);
  for (let attempt = 0; attempt < 2; attempt++) {
    await game.tap(640, 300);
    await game.runFrames(40);
    expect(await isUnchanged()).toBe(false);
    // At the end of the story, the dialog has its own picture, which does not warn that progress will be lost.
    expect(await game.page.evaluate(hasPicture, "Prompt_Ending")).toBe(true);
    // The dialog must also cover the message. An uncovered message has darker pixels.
    expect(await minMessageBrightness(game)).toBeGreaterThan(60);
    await game.tapButton(confirmDialog.no);
    await game.runFrames(60);
    expect(await isUnchanged()).toBe(true);
  }
  await game.tap(640, 300);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");
  await game.tapButton(titleScreen.buttons.start);
  await readUntilMessage(game, "Kak?");
  expect(game.errors).toEqual([]);
});
