import type { Route } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { screenUids, storyScenes } from "../../game/names/scenes";
import { seededRandom } from "../seededRandom";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** What the tour uses of the game's page. */
interface TourPage {
  gs: {
    Object_Layout: new (name: string) => object;
    GlobalEventManager: { handlers: Record<string, object[][]> };
  };
  SceneManager: {
    nextScene: object;
    scene: {
      loading: boolean;
      behavior: {
        switchGameScene(sender: null, params: { uid: string; clear?: boolean; savePrevious?: boolean }): void;
      };
    };
    previousScenes: object[];
    objectsById: Record<string, object[]>;
    switchTo(scene: object, savePrevious?: boolean): void;
    returnToPrevious(): void;
  };
  GameManager: { prepareSaveGame(): object | null; save(slot: number): void; load(slot: number): void };
  LanguageManager: { languages: object[]; selectLanguage(language: object): void };
  ResourceManager: {
    contexts: Set<object>;
    prefetchPictures(paths: string[]): void;
    resourcesByPath: Record<string, { loaded: boolean; error: boolean }>;
  };
  Graphics: { viewport: { objects: object[] }; frozen: boolean };
  /** On the GPU just now. */
  textureCount: number;
}

const MENUS = [
  "settingsMenuLayout",
  "loadMenuLayout",
  "saveMenuLayout",
  "languageMenuLayout",
  "cgGalleryLayout",
];
const OWN_MENUS = ["Settings Menu", "Save Menu", "Load Menu"] as const;
const SCENES = ["Prologue", "Scene 1", "Scene 2", "Scene 3"] as const;

function trackTextureCount(): void {
  const page = globalThis as unknown as TourPage;
  page.textureCount = 0;
  const context = WebGL2RenderingContext.prototype;
  const { createTexture, deleteTexture } = context;
  context.createTexture = function () {
    page.textureCount++;
    return createTexture.call(this);
  };
  context.deleteTexture = function (texture) {
    if (texture) page.textureCount--;
    deleteTexture.call(this, texture);
  };
}

/** Whether the game has arrived where it was last told to go. */
function isSettled(): boolean {
  const { Graphics, SceneManager } = globalThis as unknown as TourPage;
  const { scene, nextScene } = SceneManager;
  return scene === nextScene && !scene.loading && !Graphics.frozen;
}

/** Goes to a scene for good, from wherever the tour is. */
async function visit(
  game: Game,
  name: keyof typeof storyScenes | "Title Screen",
  uid: string,
): Promise<void> {
  await game.page.evaluate((uid) => {
    const { SceneManager } = globalThis as unknown as TourPage;
    SceneManager.scene.behavior.switchGameScene(null, { uid, clear: true });
  }, uid);
  await game.waitForScene(name);
}

/** Opens one of the game's own menus over the scene, and comes back. */
async function lookInto(game: Game, menu: (typeof OWN_MENUS)[number]): Promise<void> {
  await game.page.evaluate((uid) => {
    const { SceneManager } = globalThis as unknown as TourPage;
    SceneManager.scene.behavior.switchGameScene(null, { uid, savePrevious: true });
  }, screenUids[menu]);
  await game.waitForScene(menu);
  await game.page.evaluate(() => (globalThis as unknown as TourPage).SceneManager.returnToPrevious());
  await game.runFrames(10);
  await game.until("the scene under the menu", isSettled);
}

/** Wanders through scenes, menus, saved games and languages. */
async function wander(game: Game, random: () => number, steps: number): Promise<void> {
  const pick = <Entry>(list: readonly Entry[]): Entry => list[Math.floor(random() * list.length)];
  for (let step = 0; step < steps; step++) {
    const name = pick(SCENES);
    await visit(game, name, storyScenes[name].uid);
    for (let tap = 0; tap < 4; tap++) await game.tap(640, 300);
    await lookInto(game, pick(OWN_MENUS));
    const [slot, menu, language, way] = [
      Math.floor(random() * 3),
      pick(MENUS),
      Math.floor(random() * 2),
      random(),
    ];
    await game.page.evaluate(
      ([slot, menu, language]) => {
        const { gs, GameManager, LanguageManager, SceneManager } = globalThis as unknown as TourPage;
        if (GameManager.prepareSaveGame()) GameManager.save(slot as number);
        LanguageManager.selectLanguage(LanguageManager.languages[language as number]);
        SceneManager.switchTo(new gs.Object_Layout(menu as string), true);
      },
      [slot, menu, language],
    );
    await game.runFrames(30);
    await game.until(menu, isSettled);
    await game.page.evaluate(
      ([slot, way]) => {
        const { GameManager, SceneManager } = globalThis as unknown as TourPage;
        if (way < 0.5) SceneManager.returnToPrevious();
        else GameManager.load(slot);
      },
      [slot, way],
    );
    await game.runFrames(30);
    await game.until("the scene under the menu", isSettled);
  }
}

/** What the game holds when it stands at the title, in the first language. */
async function takeStock(game: Game): Promise<Record<string, number>> {
  await game.page.evaluate(() => {
    const { LanguageManager } = globalThis as unknown as TourPage;
    LanguageManager.selectLanguage(LanguageManager.languages[0]);
  });
  await visit(game, "Title Screen", screenUids["Title Screen"]);
  await game.runFrames(60);
  // How much is there for the next scenes is the line's affair.
  await game.page.evaluate(() => (globalThis as unknown as TourPage).ResourceManager.prefetchPictures([]));
  // The GPU gives up their room with the next picture.
  await game.runFrames(2);
  // A title stands before the pictures of its touched buttons have come.
  await game.until("every picture", () => {
    const { resourcesByPath } = (globalThis as unknown as TourPage).ResourceManager;
    return Object.values(resourcesByPath).every((resource) => resource.loaded);
  });
  return game.page.evaluate(() => {
    const page = globalThis as unknown as TourPage;
    return {
      contexts: [...page.ResourceManager.contexts].length,
      resources: Object.keys(page.ResourceManager.resourcesByPath).length,
      textures: page.textureCount,
      drawables: page.Graphics.viewport.objects.length,
      listeners: Object.values(page.gs.GlobalEventManager.handlers).flat(2).length,
      ids: Object.values(page.SceneManager.objectsById).flat().length,
      elements: document.querySelectorAll("*").length,
    };
  });
}

it("a long tour through scenes, menus, saved games and languages leaves nothing behind", async () => {
  const game = await Game.open();
  await game.page.addInitScript(trackTextureCount);
  await game.openTitle();
  const random = seededRandom(7);
  await wander(game, random, 6);
  const before = await takeStock(game);
  await wander(game, random, 12);
  expect(await takeStock(game)).toEqual(before);
  expect(game.errors).toEqual([]);
});

it("gets through on a line that loses every tenth file once, and shows everything at the end", async () => {
  const game = await Game.open();
  let count = 0;
  const lost = new Set<string>();
  const loseSome = (route: Route) => {
    const address = route.request().url();
    if (count++ % 10 !== 3 || lost.has(address)) return route.continue();
    lost.add(address);
    return route.abort();
  };
  await game.context.route(/\/(data|resources)\//, loseSome);
  await game.openTitle();
  await wander(game, seededRandom(3), 6);
  await visit(game, "Scene 1", storyScenes["Scene 1"].uid);
  const isWhole = () =>
    Object.values((globalThis as unknown as TourPage).ResourceManager.resourcesByPath).every(
      (resource) => !("image" in resource) || !resource.error,
    );
  await game.until("the last lost picture", isWhole);
  expect(lost.size).toBeGreaterThan(3);
});
