import type { Route } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { screenUids, storyScenes } from "../../game/names/scenes";
import { seededRandom } from "../seededRandom";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** The page's global names that these tests use. */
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
  textureCount: number;
}

/** Layouts of the engine's own menus. */
const LAYOUT_MENUS = [
  "settingsMenuLayout",
  "loadMenuLayout",
  "saveMenuLayout",
  "languageMenuLayout",
  "cgGalleryLayout",
];
/** Menus of this game. Unlike the engine's menus, they are scenes. */
const SCENE_MENUS = ["Settings Menu", "Save Menu", "Load Menu"] as const;
const SCENES = ["Prologue", "Scene 1", "Scene 2", "Scene 3"] as const;

/** Keeps the number of textures on the GPU in `textureCount`. Runs before the page's scripts. */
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

/** Returns whether the last requested scene is loaded and visible. */
function isNextSceneReady(): boolean {
  const { Graphics, SceneManager } = globalThis as unknown as TourPage;
  const { scene, nextScene } = SceneManager;
  return scene === nextScene && !scene.loading && !Graphics.frozen;
}

/** Changes to a scene, and discards all previous scenes. */
async function switchToScene(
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

async function openAndCloseMenu(game: Game, menu: (typeof SCENE_MENUS)[number]): Promise<void> {
  await game.page.evaluate((uid) => {
    const { SceneManager } = globalThis as unknown as TourPage;
    SceneManager.scene.behavior.switchGameScene(null, { uid, savePrevious: true });
  }, screenUids[menu]);
  await game.waitForScene(menu);
  await game.page.evaluate(() => (globalThis as unknown as TourPage).SceneManager.returnToPrevious());
  await game.runFrames(10);
  await game.until("the scene under the menu", isNextSceneReady);
}

/** Randomly changes between scenes, menus, saved games and languages. */
async function visitRandomScreens(game: Game, random: () => number, steps: number): Promise<void> {
  const pick = <Entry>(list: readonly Entry[]): Entry => list[Math.floor(random() * list.length)];
  for (let step = 0; step < steps; step++) {
    const name = pick(SCENES);
    await switchToScene(game, name, storyScenes[name].uid);
    for (let tap = 0; tap < 4; tap++) await game.tap(640, 300);
    await openAndCloseMenu(game, pick(SCENE_MENUS));
    const [slot, menu, language, choice] = [
      Math.floor(random() * 3),
      pick(LAYOUT_MENUS),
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
    await game.until(menu, isNextSceneReady);
    await game.page.evaluate(
      ([slot, choice]) => {
        const { GameManager, SceneManager } = globalThis as unknown as TourPage;
        if (choice < 0.5) SceneManager.returnToPrevious();
        else GameManager.load(slot);
      },
      [slot, choice],
    );
    await game.runFrames(30);
    await game.until("the scene under the menu", isNextSceneReady);
  }
}

/** Changes to the title screen and the first language, and returns how many objects of each kind remain in memory. */
async function countRemainingObjects(game: Game): Promise<Record<string, number>> {
  await game.page.evaluate(() => {
    const { LanguageManager } = globalThis as unknown as TourPage;
    LanguageManager.selectLanguage(LanguageManager.languages[0]);
  });
  await switchToScene(game, "Title Screen", screenUids["Title Screen"]);
  await game.runFrames(60);
  // Discard the prefetched pictures, because their number depends on the speed of the connection.
  await game.page.evaluate(() => (globalThis as unknown as TourPage).ResourceManager.prefetchPictures([]));
  // The next frame deletes the textures of these pictures.
  await game.runFrames(2);
  // Wait for the hover pictures of the title screen's buttons, which load after the screen has appeared.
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

it("repeated changes of scenes, menus, saved games and languages leak no objects", async () => {
  const game = await Game.prepare();
  await game.page.addInitScript(trackTextureCount);
  await game.openTitle();
  const random = seededRandom(7);
  await visitRandomScreens(game, random, 6);
  const before = await countRemainingObjects(game);
  await visitRandomScreens(game, random, 12);
  expect(await countRemainingObjects(game)).toEqual(before);
  expect(game.errors).toEqual([]);
});

it("all pictures appear in the end although one of ten requests fails", async () => {
  const game = await Game.prepare();
  let count = 0;
  const failedUrls = new Set<string>();
  const failSome = (route: Route) => {
    const url = route.request().url();
    if (count++ % 10 !== 3 || failedUrls.has(url)) return route.continue();
    failedUrls.add(url);
    return route.abort();
  };
  await game.context.route(/\/(data|resources)\//, failSome);
  await game.openTitle();
  await visitRandomScreens(game, seededRandom(3), 6);
  await switchToScene(game, "Scene 1", storyScenes["Scene 1"].uid);
  const areAllLoaded = () =>
    Object.values((globalThis as unknown as TourPage).ResourceManager.resourcesByPath).every(
      (resource) => !("image" in resource) || !resource.error,
    );
  await game.until("the last picture", areAllLoaded);
  expect(failedUrls.size).toBeGreaterThan(3);
});
