/*
 * Taps through the game's menus in a browser and checks where each path leads and what the screen
 * shows. Pictures are compared as small thumbnails with a tolerance, so a test first takes a
 * reference, changes something, and compares again. Frame counts between taps are part of the
 * tests: a dialog ignores taps while it fades in, so 40 frames pass before it is answered. The
 * last tests look behind the screen, at the content of a saved game and at the objects left in
 * memory.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, saveMenu, settingsMenu, titleScreen } from "../../game/geometry";
import { optionAreas } from "../../game/screens/settingsOptions";
import { until } from "../until";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { messageBoxButton } from "./Player";
import { maxDifference, startConversation, takeThumbnail } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const { buttons } = settingsMenu;

/** Returns whether a confirmation dialog is open. Runs in the page. */
const isDialogOpen = (): boolean => {
  // Runs as text in the page, so it can use only the page's globals. An empty or missing entry in
  // `pictures` both count as no dialog.
  const { scene } = (globalThis as unknown as { SceneManager: { scene: { pictures: (object | null)[] } } })
    .SceneManager;
  return Boolean(scene.pictures[11]);
};

/** Removes the bottom 3 of a thumbnail's 18 rows of pixels. They show buttons that exist only during a game. */
const withoutBottomRows = (thumbnail: number[]): number[] => thumbnail.slice(0, 15 * 32 * 4);

/** Returns whether two thumbnails are equal, apart from small animations such as the caret at the end of a message. */
const looksSame = (a: number[], b: number[]): boolean => maxDifference(a, b) < 12;

it("every menu of the title screen opens, stays visible when Space is pressed, and leads back", async () => {
  const game = await Game.open();
  // One game goes through all three menus, so each round must end at the title screen for the next
  // one to find its button.
  for (const [button, menu] of [
    ["load", "Load Menu"],
    ["options", "Settings Menu"],
    ["cg", "CG Gallery"],
  ] as const) {
    await game.tapButton(titleScreen.buttons[button]);
    await game.waitForScene(menu);
    const picture = await takeThumbnail(game);
    await game.page.keyboard.down("Space");
    await game.runFrames(3);
    await game.page.keyboard.up("Space");
    expect(looksSame(await takeThumbnail(game), picture)).toBe(true);
    await game.tapButton(buttons.back);
    await game.waitForScene("Title Screen");
  }
  expect(game.errors).toEqual([]);
});

it("the settings menu looks the same after its small pictures have loaded late", async () => {
  const game = await Game.open();
  const openSettings = async (): Promise<void> => {
    await game.tapButton(titleScreen.buttons.options);
    await game.waitForScene("Settings Menu");
  };
  await openSettings();
  const settings = await takeThumbnail(game);
  let isOffline = true;
  // The handler reads `isOffline` at each request, so changing the variable later lets requests
  // through without removing the route.
  await game.context.route(/smallPictures|slider_/, (route) =>
    isOffline ? route.abort() : route.continue(),
  );
  await game.openTitle();
  await openSettings();
  // Proves that the blocked pictures make a visible difference. Without this check, the final
  // comparison could succeed even if nothing had been blocked.
  expect(looksSame(await takeThumbnail(game), settings)).toBe(false);
  isOffline = false;
  // Nothing reloads the page or taps after the connection returns, so the game itself must request
  // the pictures again. Each attempt runs five more frames, which gives it the chance to show what
  // has arrived.
  const runFramesAndCompare = async (): Promise<boolean> => {
    await game.runFrames(5);
    return looksSame(await takeThumbnail(game), settings);
  };
  await until(runFramesAndCompare);
});

it("a tap on an empty slot of the load menu opens no dialog", async () => {
  const game = await Game.open();
  await game.tapButton(titleScreen.buttons.load);
  await game.waitForScene("Load Menu");
  await game.tapButton(loadMenu.buttons.slot1);
  // A dialog would need some frames to appear, so an immediate check could miss it.
  await game.runFrames(10);
  expect(await game.page.evaluate(isDialogOpen)).toBe(false);
  await game.tapButton(loadMenu.buttons.back);
  await game.waitForScene("Title Screen");
});

it("a dialog ignores taps while it fades in, and blocks the menu until it has faded out", async () => {
  const game = await Game.open();
  await game.tapButton(titleScreen.buttons.options);
  await game.waitForScene("Settings Menu");
  await game.tapButton(buttons.reset_global);
  // Comes straight after the tap that opens the dialog. If it counted, the dialog would be gone
  // after the 40 frames below.
  await game.tapButton(confirmDialog.yes);
  await game.runFrames(40);
  expect(await game.page.evaluate(isDialogOpen)).toBe(true);
  await game.tapButton(confirmDialog.no);
  // The dialog is still fading out here, so this tap must be lost. The same tap works further
  // down, once the dialog has gone.
  await game.tapButton(buttons.back);
  await game.runFrames(40);
  expect(await game.sceneName()).toBe("Settings Menu");
  expect(await game.page.evaluate(isDialogOpen)).toBe(false);
  await game.tapButton(buttons.back);
  await game.waitForScene("Title Screen");
});

it("auto mode stays on at the title screen, and a new story turns it off", async () => {
  const game = await Game.prepare();
  const isAutoMode = () =>
    game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.settings.autoMessage.enabled);
  await startConversation(game);
  await game.tapButton(messageBoxButton("auto"));
  await game.tapButton(messageBoxButton("settings"));
  await game.waitForScene("Settings Menu");
  await game.tapButton(buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");
  // Checked on both sides of the start button, which shows that starting a story turns the mode
  // off, and not the return to the title.
  expect(await isAutoMode()).toBe(true);
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  expect(await isAutoMode()).toBe(false);
});

it("saved games and settings remain after the page is closed, and the loaded game looks the same", async () => {
  const game = await Game.prepare();
  await startConversation(game);
  await game.runFrames(60);
  // Reference for two comparisons: after the log has closed, and after the save has been loaded in
  // the reopened game.
  const scene = await takeThumbnail(game);

  await game.tapButton(messageBoxButton("log"));
  await game.runFrames(30);
  expect(looksSame(await takeThumbnail(game), scene)).toBe(false);
  await game.tap(640, 300);
  await game.runFrames(30);
  expect(looksSame(await takeThumbnail(game), scene)).toBe(true);

  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot3);
  await game.runFrames(30);
  await game.tapButton(saveMenu.buttons.back);
  await game.waitForScene("Prologue");
  await game.tapButton(messageBoxButton("settings"));
  await game.waitForScene("Settings Menu");
  await game.tapButton(optionAreas.skipmsg_seen_msg);
  await game.runFrames(10);
  // The menu was opened from a story here but will be opened from the title screen later, so the
  // rows with differing buttons are cut from both pictures. Of 18 × 32 × 4 = 2304 values, the
  // first 15 × 32 × 4 = 1920 remain.
  const settings = withoutBottomRows(await takeThumbnail(game));
  await game.tapButton(buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");

  const reopened = await game.reopen();
  await reopened.tapButton(titleScreen.buttons.options);
  await reopened.waitForScene("Settings Menu");
  expect(looksSame(withoutBottomRows(await takeThumbnail(reopened)), settings)).toBe(true);
  await reopened.tapButton(buttons.back);
  await reopened.waitForScene("Title Screen");
  await reopened.tapButton(titleScreen.buttons.load);
  await reopened.waitForScene("Load Menu");
  await reopened.tapButton(loadMenu.buttons.slot3);
  await reopened.runFrames(40);
  await reopened.tapButton(confirmDialog.yes);
  // The screen must fade to the loaded game without a sudden change.
  for (let last = await takeThumbnail(reopened), frame = 0; frame < 44; frame += 4) {
    await reopened.runFrames(4);
    const next = await takeThumbnail(reopened);
    // The loop makes 11 such comparisons, 4 frames apart, over 44 frames. A slow fade changes
    // little in each step, while a sudden cut would exceed the limit in one of them.
    expect(maxDifference(next, last)).toBeLessThan(100);
    last = next;
  }
  await reopened.waitForScene("Prologue");
  expect(looksSame(await takeThumbnail(reopened), scene)).toBe(true);
  expect([...game.errors, ...reopened.errors]).toEqual([]);
});

/** Saves the game, and opens the dialog that asks whether to load the new save. */
async function saveAndOpenLoadDialog(game: Game): Promise<void> {
  // Must start in the story, where the message box has its buttons. Saving first is necessary,
  // because an empty slot opens no dialog. At the end the dialog has faded in and waits for the
  // caller's answer.
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot1);
  await game.runFrames(10);
  await game.tapButton(saveMenu.buttons.back);
  await game.waitForScene("Prologue");
  await game.tapButton(messageBoxButton("load"));
  await game.waitForScene("Load Menu");
  await game.tapButton(loadMenu.buttons.slot1);
  await game.runFrames(40);
}

it("a game that is saved after a visit to the load menu contains no thumbnails", async () => {
  const game = await Game.prepare();
  await startConversation(game);
  await saveAndOpenLoadDialog(game);
  await game.tapButton(confirmDialog.no);
  await game.runFrames(40);
  await game.tapButton(loadMenu.buttons.back);
  await game.waitForScene("Prologue");
  const saved = await game.page.evaluate(() =>
    JSON.stringify((globalThis as unknown as GamePage).GameManager.prepareSaveGame()),
  );
  // `prepareSaveGame` returns null if saving is impossible, and the text "null" would pass the
  // next check. Finding the sentence proves that a real state was captured.
  expect(saved).toContain("Kalimat 1.");
  expect(saved).not.toContain("data:image");
});

/** Returns the number of components and game objects that remain in memory after a garbage collection. */
async function countLiveObjects(game: Game): Promise<number> {
  const session = await game.context.newCDPSession(game.page);
  let count = 0;
  for (const expression of ["gs.Component.prototype", "gs.Object_Base.prototype"]) {
    const { result } = await session.send("Runtime.evaluate", { expression });
    const { objects } = await session.send("Runtime.queryObjects", { prototypeObjectId: result.objectId! });
    // The result of the query is an array that stays in the page. Only its length is fetched, not
    // the objects.
    const { result: length } = await session.send("Runtime.callFunctionOn", {
      objectId: objects.objectId,
      functionDeclaration: "function () { return this.length; }",
    });
    count += length.value as number;
  }
  // Handles to the query results belong to the session. Detaching releases them, so they do not
  // keep the counted objects alive until the next count.
  await session.detach();
  return count;
}

it("repeated saving and loading in the menus leaks no objects", async () => {
  const game = await Game.prepare();
  await startConversation(game);
  const saveAndLoad = async () => {
    await saveAndOpenLoadDialog(game);
    await game.tapButton(confirmDialog.yes);
    await game.runFrames(20);
    await game.waitForScene("Prologue");
  };
  // Two rounds run before the first count, so that objects which are created once and then kept do
  // not look like a leak. After that the count must match exactly: one object lost in each round
  // would give `before + 2`.
  await saveAndLoad();
  await saveAndLoad();
  const before = await countLiveObjects(game);
  for (let round = 0; round < 2; round++) await saveAndLoad();
  expect(await countLiveObjects(game)).toBe(before);
});
