import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, saveMenu, settingsMenu, titleScreen } from "../../game/geometry";
import { until } from "../until";
import { Game, startPlaying, stopPlaying } from "./Game";
import type { GamePage } from "./inPage";
import { boxButton } from "./Player";
import { beginConversation, difference, look } from "./testScenes";

beforeAll(startPlaying);
afterAll(stopPlaying);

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
const isSame = (a: number[], b: number[]): boolean => difference(a, b) < 12;

it("every menu opens from the title, does not hide at the key that clears a scene, and leads back", async () => {
  const game = await Game.open();
  for (const [button, menu] of [
    ["load", "Load Menu"],
    ["options", "Settings Menu"],
    ["cg", "CG Gallery"],
  ] as const) {
    await game.press(titleScreen.buttons[button]);
    await game.arrive(menu);
    const picture = await look(game);
    await game.page.keyboard.down("Space");
    await game.frames(3);
    await game.page.keyboard.up("Space");
    expect(isSame(await look(game), picture)).toBe(true);
    await game.press(buttons.back);
    await game.arrive("Title Screen");
  }
  expect(game.errors).toEqual([]);
});

it("the settings look the same when their small pictures come late", async () => {
  const game = await Game.open();
  const openSettings = async (): Promise<void> => {
    await game.press(titleScreen.buttons.options);
    await game.arrive("Settings Menu");
  };
  await openSettings();
  const settings = await look(game);
  let isLineGone = true;
  await game.context.route(/smallPictures|slider_/, (route) =>
    isLineGone ? route.abort() : route.continue(),
  );
  await game.start();
  await openSettings();
  expect(isSame(await look(game), settings)).toBe(false);
  isLineGone = false;
  const compare = async (): Promise<boolean> => {
    await game.frames(5);
    return isSame(await look(game), settings);
  };
  await until(compare);
});

it("an empty place to load asks nothing", async () => {
  const game = await Game.open();
  await game.press(titleScreen.buttons.load);
  await game.arrive("Load Menu");
  await game.press(loadMenu.buttons.slot1);
  await game.frames(10);
  expect(await game.page.evaluate(isAsking)).toBe(false);
  await game.press(loadMenu.buttons.back);
  await game.arrive("Title Screen");
});

it("a question takes no tap before it can be read, and covers the menu until it has faded out", async () => {
  const game = await Game.open();
  await game.press(titleScreen.buttons.options);
  await game.arrive("Settings Menu");
  await game.press(buttons.reset_global);
  await game.press(confirmDialog.yes);
  await game.frames(40);
  expect(await game.page.evaluate(isAsking)).toBe(true);
  await game.press(confirmDialog.no);
  await game.press(buttons.back);
  await game.frames(40);
  expect(await game.scene()).toBe("Settings Menu");
  expect(await game.page.evaluate(isAsking)).toBe(false);
  await game.press(buttons.back);
  await game.arrive("Title Screen");
});

it("automatic reading stays on at the title, and ends with a new story, which has no button for it", async () => {
  const game = await Game.open();
  const isReading = () =>
    game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.settings.autoMessage.enabled);
  await beginConversation(game);
  await game.press(boxButton("auto"));
  await game.press(boxButton("settings"));
  await game.arrive("Settings Menu");
  await game.press(buttons.title);
  await game.frames(40);
  await game.press(confirmDialog.yes);
  await game.arrive("Title Screen");
  expect(await isReading()).toBe(true);
  await game.press(titleScreen.buttons.start);
  await game.arrive("Prologue");
  expect(await isReading()).toBe(false);
});

it("a player saves, reads the log, changes a setting, leaves, and comes back to the same line", async () => {
  const game = await Game.open();
  await beginConversation(game);
  await game.frames(60);
  const scene = await look(game);

  await game.press(boxButton("log"));
  await game.frames(30);
  expect(isSame(await look(game), scene)).toBe(false);
  await game.tap(640, 300);
  await game.frames(30);
  expect(isSame(await look(game), scene)).toBe(true);

  await game.press(boxButton("save"));
  await game.arrive("Save Menu");
  await game.press(saveMenu.buttons.slot3);
  await game.frames(30);
  await game.press(saveMenu.buttons.back);
  await game.arrive("Prologue");
  await game.press(boxButton("settings"));
  await game.arrive("Settings Menu");
  await game.press(buttons.skipmsg_seen_msg);
  await game.frames(10);
  const settings = upperPart(await look(game));
  await game.press(buttons.title);
  await game.frames(40);
  await game.press(confirmDialog.yes);
  await game.arrive("Title Screen");

  const later = await game.reopen();
  await later.press(titleScreen.buttons.options);
  await later.arrive("Settings Menu");
  expect(isSame(upperPart(await look(later)), settings)).toBe(true);
  await later.press(buttons.back);
  await later.arrive("Title Screen");
  await later.press(titleScreen.buttons.load);
  await later.arrive("Load Menu");
  await later.press(loadMenu.buttons.slot3);
  await later.frames(40);
  await later.press(confirmDialog.yes);
  // It fades out and in.
  for (let last = await look(later), frame = 0; frame < 44; frame += 4) {
    await later.frames(4);
    const next = await look(later);
    expect(difference(next, last)).toBeLessThan(100);
    last = next;
  }
  await later.arrive("Prologue");
  expect(isSame(await look(later), scene)).toBe(true);
  expect([...game.errors, ...later.errors]).toEqual([]);
});

/** As far as the question whether to load what was just saved. */
async function saveAndAskToLoad(game: Game): Promise<void> {
  await game.press(boxButton("save"));
  await game.arrive("Save Menu");
  await game.press(saveMenu.buttons.slot1);
  await game.frames(10);
  await game.press(saveMenu.buttons.back);
  await game.arrive("Prologue");
  await game.press(boxButton("load"));
  await game.arrive("Load Menu");
  await game.press(loadMenu.buttons.slot1);
  await game.frames(40);
}

it("a look into the load menu leaves nothing in the games that are saved later", async () => {
  const game = await Game.open();
  await beginConversation(game);
  await saveAndAskToLoad(game);
  await game.press(confirmDialog.no);
  await game.frames(40);
  await game.press(loadMenu.buttons.back);
  await game.arrive("Prologue");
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
  await beginConversation(game);
  const goRound = async () => {
    await saveAndAskToLoad(game);
    await game.press(confirmDialog.yes);
    await game.frames(20);
    await game.arrive("Prologue");
  };
  await goRound();
  await goRound();
  const before = await countLiveObjects(game);
  for (let round = 0; round < 2; round++) await goRound();
  expect(await countLiveObjects(game)).toBe(before);
});
