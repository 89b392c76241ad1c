import sharp from "sharp";
import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, messageBox, saveMenu, titleScreen } from "../../game/geometry";
import { compileScene } from "../../tools/documents/compileScene";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage, ScreenObject } from "./inPage";
import { messageBoxButton } from "./Player";
import {
  maxDifference,
  readUntilMessage,
  reloadWithDocuments,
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

/** How dark the letters of the message are, in a window of half the game's size. */
async function darkestLetter(game: Game): Promise<number> {
  const { x, y, width, height } = messageBox.message;
  const clip = { x: x / 2, y: y / 2, width: width / 2, height: height / 2 };
  const { channels } = await sharp(await game.page.screenshot({ clip })).stats();
  return channels[0]!.min;
}

function hasPicture(name: string): boolean {
  const search = (object: ScreenObject | null): boolean =>
    object?.image === name || Boolean(object?.subObjects.some(search));
  return search((globalThis as unknown as GamePage).SceneManager.scene);
}

it("the last line of a road stays, and a tap asks whether to leave, as often as the player says no; the next game knows nothing of this one", async () => {
  let game = await Game.open();
  const steps = compileScene({ scene: "Prologue", file: "prologue.txt", text: script }, []);
  await reloadWithDocuments(game, { scenes: { Prologue: steps } });
  await game.tap(950, 220);
  await readUntilMessage(game, "Besok lagi, ya.");
  await game.runFrames(60);
  const ending = await takeThumbnail(game);
  const isUnchanged = async () => maxDifference(await takeThumbnail(game), ending) < 12;

  // Menus and the log take their taps for themselves.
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
  for (let question = 0; question < 2; question++) {
    await game.tap(640, 300);
    await game.runFrames(40);
    expect(await isUnchanged()).toBe(false);
    // Without the warning that somebody gets who leaves in the middle.
    expect(await game.page.evaluate(hasPicture, "Prompt_Ending")).toBe(true);
    // The question covers the message as well.
    expect(await darkestLetter(game)).toBeGreaterThan(60);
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
