import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, saveMenu, settingsMenu, titleScreen } from "../../game/geometry";
import { until } from "../until";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { messageBoxButton } from "./Player";
import { maxDifference, startConversation, takeThumbnail } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const { buttons } = settingsMenu;

/** Whether the picture of a question stands over the screen. */
const isAsking = (): boolean => {
  const { scene } = (globalThis as unknown as { SceneManager: { scene: { pictures: (object | null)[] } } })
    .SceneManager;
  return Boolean(scene.pictures[11]);
};

/** The options, without the way out of a game at the lower edge: 15 of 18 rows of 32 pixels. */
const upperPart = (picture: number[]): number[] => picture.slice(0, 15 * 32 * 4);

/** The sign behind a message moves all the time. */
const isSame = (a: number[], b: number[]): boolean => maxDifference(a, b) < 12;

it("every menu opens from the title, does not hide at the key that clears a scene, and leads back", async () => {
  const game = await Game.open();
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
    expect(isSame(await takeThumbnail(game), picture)).toBe(true);
    await game.tapButton(buttons.back);
    await game.waitForScene("Title Screen");
  }
  expect(game.errors).toEqual([]);
});

it("the settings look the same when their small pictures come late", async () => {
  const game = await Game.open();
  const openSettings = async (): Promise<void> => {
    await game.tapButton(titleScreen.buttons.options);
    await game.waitForScene("Settings Menu");
  };
  await openSettings();
  const settings = await takeThumbnail(game);
  let isLineGone = true;
  await game.context.route(/smallPictures|slider_/, (route) =>
    isLineGone ? route.abort() : route.continue(),
  );
  await game.openTitle();
  await openSettings();
  expect(isSame(await takeThumbnail(game), settings)).toBe(false);
  isLineGone = false;
  const runFramesAndCompare = async (): Promise<boolean> => {
    await game.runFrames(5);
    return isSame(await takeThumbnail(game), settings);
  };
  await until(runFramesAndCompare);
});

it("an empty place to load asks nothing", async () => {
  const game = await Game.open();
  await game.tapButton(titleScreen.buttons.load);
  await game.waitForScene("Load Menu");
  await game.tapButton(loadMenu.buttons.slot1);
  await game.runFrames(10);
  expect(await game.page.evaluate(isAsking)).toBe(false);
  await game.tapButton(loadMenu.buttons.back);
  await game.waitForScene("Title Screen");
});

it("a question takes no tap before it can be read, and covers the menu until it has faded out", async () => {
  const game = await Game.open();
  await game.tapButton(titleScreen.buttons.options);
  await game.waitForScene("Settings Menu");
  await game.tapButton(buttons.reset_global);
  await game.tapButton(confirmDialog.yes);
  await game.runFrames(40);
  expect(await game.page.evaluate(isAsking)).toBe(true);
  await game.tapButton(confirmDialog.no);
  await game.tapButton(buttons.back);
  await game.runFrames(40);
  expect(await game.sceneName()).toBe("Settings Menu");
  expect(await game.page.evaluate(isAsking)).toBe(false);
  await game.tapButton(buttons.back);
  await game.waitForScene("Title Screen");
});

it("automatic reading stays on at the title, and ends with a new story, which has no button for it", async () => {
  const game = await Game.open();
  const isReading = () =>
    game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.settings.autoMessage.enabled);
  await startConversation(game);
  await game.tapButton(messageBoxButton("auto"));
  await game.tapButton(messageBoxButton("settings"));
  await game.waitForScene("Settings Menu");
  await game.tapButton(buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");
  expect(await isReading()).toBe(true);
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  expect(await isReading()).toBe(false);
});

it("a player saves, reads the log, changes a setting, leaves, and comes back to the same line", async () => {
  const game = await Game.open();
  await startConversation(game);
  await game.runFrames(60);
  const scene = await takeThumbnail(game);

  await game.tapButton(messageBoxButton("log"));
  await game.runFrames(30);
  expect(isSame(await takeThumbnail(game), scene)).toBe(false);
  await game.tap(640, 300);
  await game.runFrames(30);
  expect(isSame(await takeThumbnail(game), scene)).toBe(true);

  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot3);
  await game.runFrames(30);
  await game.tapButton(saveMenu.buttons.back);
  await game.waitForScene("Prologue");
  await game.tapButton(messageBoxButton("settings"));
  await game.waitForScene("Settings Menu");
  await game.tapButton(buttons.skipmsg_seen_msg);
  await game.runFrames(10);
  const settings = upperPart(await takeThumbnail(game));
  await game.tapButton(buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");

  const later = await game.reopen();
  await later.tapButton(titleScreen.buttons.options);
  await later.waitForScene("Settings Menu");
  expect(isSame(upperPart(await takeThumbnail(later)), settings)).toBe(true);
  await later.tapButton(buttons.back);
  await later.waitForScene("Title Screen");
  await later.tapButton(titleScreen.buttons.load);
  await later.waitForScene("Load Menu");
  await later.tapButton(loadMenu.buttons.slot3);
  await later.runFrames(40);
  await later.tapButton(confirmDialog.yes);
  // It fades out and in.
  for (let last = await takeThumbnail(later), frame = 0; frame < 44; frame += 4) {
    await later.runFrames(4);
    const next = await takeThumbnail(later);
    expect(maxDifference(next, last)).toBeLessThan(100);
    last = next;
  }
  await later.waitForScene("Prologue");
  expect(isSame(await takeThumbnail(later), scene)).toBe(true);
  expect([...game.errors, ...later.errors]).toEqual([]);
});

/** As far as the question whether to load what was just saved. */
async function saveAndAskToLoad(game: Game): Promise<void> {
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

it("a look into the load menu leaves nothing in the games that are saved later", async () => {
  const game = await Game.open();
  await startConversation(game);
  await saveAndAskToLoad(game);
  await game.tapButton(confirmDialog.no);
  await game.runFrames(40);
  await game.tapButton(loadMenu.buttons.back);
  await game.waitForScene("Prologue");
  const saved = await game.page.evaluate(() =>
    JSON.stringify((globalThis as unknown as GamePage).GameManager.prepareSaveGame()),
  );
  expect(saved).toContain("Kalimat 1.");
  expect(saved).not.toContain("data:image");
});

/** Components and game objects that are still alive, after the browser has thrown away what nobody holds. */
async function countLiveObjects(game: Game): Promise<number> {
  const session = await game.context.newCDPSession(game.page);
  let count = 0;
  for (const expression of ["gs.Component.prototype", "gs.Object_Base.prototype"]) {
    const { result } = await session.send("Runtime.evaluate", { expression });
    const { objects } = await session.send("Runtime.queryObjects", { prototypeObjectId: result.objectId! });
    const { result: length } = await session.send("Runtime.callFunctionOn", {
      objectId: objects.objectId,
      functionDeclaration: "function () { return this.length; }",
    });
    count += length.value as number;
  }
  await session.detach();
  return count;
}

it("rounds through the menus, saving and loading, leave nothing behind", async () => {
  const game = await Game.open();
  await startConversation(game);
  const goRound = async () => {
    await saveAndAskToLoad(game);
    await game.tapButton(confirmDialog.yes);
    await game.runFrames(20);
    await game.waitForScene("Prologue");
  };
  await goRound();
  await goRound();
  const before = await countLiveObjects(game);
  for (let round = 0; round < 2; round++) await goRound();
  expect(await countLiveObjects(game)).toBe(before);
});
