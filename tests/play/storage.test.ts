import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, saveMenu, titleScreen } from "../../game/geometry";
import { phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { messageBoxButton } from "./Player";
import { startConversation } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

it("a full store and a damaged save are told to the player, and nothing is lost", async () => {
  const game = await Game.open();
  await startConversation(game);
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot1);
  await game.runFrames(10);
  const stored = () =>
    game.page.evaluate(() => Object.entries(localStorage).filter(([key]) => /SaveGame/.test(key)));
  const saved = await stored();
  expect(saved.length).toBeGreaterThan(0);

  await game.page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException("no room", "QuotaExceededError");
    };
  });
  await game.tapButton(saveMenu.buttons.slot1);
  expect(await game.waitForNotice()).toContain("belum tersimpan");
  expect(await stored()).toEqual(saved);

  const later = await game.reopen();
  await later.page.evaluate(() => {
    for (const [key, text] of Object.entries(localStorage)) {
      if (/SaveGame_\d+$/.test(key)) localStorage.setItem(key, text.slice(0, text.length / 2));
    }
  });
  await later.tapButton(titleScreen.buttons.load);
  await later.waitForScene("Load Menu");
  await later.tapButton(loadMenu.buttons.slot1);
  await later.runFrames(40);
  await later.tapButton(confirmDialog.yes);
  expect(await later.waitForNotice()).toContain("rusak");
  await later.runFrames(40);
  await later.tapButton(loadMenu.buttons.back);
  await later.waitForScene("Title Screen");
});

it("a save whose damage shows only when it goes on leads back to the title", async () => {
  const game = await Game.open(phone);
  await startConversation(game);
  await game.page.evaluate(() => {
    const { GameManager } = globalThis as unknown as GamePage;
    const { encodedObjectStore } = GameManager.prepareSaveGame() as { encodedObjectStore: object[] };
    for (const record of encodedObjectStore) if (record && "visual" in record) record.visual = null;
    GameManager.save(0);
    GameManager.load(0);
  });
  expect(await game.waitForNotice()).toContain("rusak");
  await game.tapAndWaitForReload(game.page.getByRole("alert"));
  await game.waitForScene("Title Screen");
  expect(game.errors).toEqual([expect.stringContaining("the saved game cannot go on")]);
});

/** What the test below puts into a saved game. */
interface CraftedPage extends Omit<GamePage, "SceneManager"> {
  SceneManager: {
    scene: { backgrounds: { addComponent(component: object): void }[]; interpreter: object };
  };
  RecordManager: { charactersArray: { index: string; name: string }[] };
  $tempFields: { start?: string };
  gs: { CallBack(name: string, object: object, data: unknown): unknown; EventEmitter: new () => object };
  ui: Record<`Component_${"Action" | "Animation" | "Binding"}Handler`, new () => object>;
}

const ELSEWHERE = "https://elsewhere.example/";

it("a saved game that somebody has crafted reaches the game's objects and nothing of the page", async () => {
  const game = await Game.open();
  await startConversation(game);
  await game.page.evaluate((elsewhere) => {
    const { GameManager, RecordManager, SceneManager, gs, ui } = globalThis as unknown as CraftedPage;
    const [background] = SceneManager.scene.backgrounds;
    const write = (targetField: string, name: string) => ({ sourceField: `o.${name}`, targetField });
    const start = {
      sourceField: "$dataFields.database.system.startInfo.scene.name",
      targetField: "$tempFields.start",
    };
    const page = "$gl.canvas.ownerDocument";
    // Writes an operation over that of a component, and another over the words for what it is called with.
    const load = { name: "createFromFile", target: null };
    const loader = Object.assign(new ui.Component_ActionHandler(), {
      object: {
        events: new gs.EventEmitter(),
        toString: gs.CallBack("stringValueOf", SceneManager.scene.interpreter, elsewhere),
      },
    });
    background!.addComponent(
      Object.assign(new ui.Component_BindingHandler(), {
        update: gs.CallBack("executeAction", loader, load),
      }),
    );
    Object.assign(background!, {
      load,
      markup: "<img src='data:,' onerror='globalThis.hasRun = true'>",
      address: "javascript:globalThis.hasRun = true",
      word: "crafted",
      bindings: [
        start,
        write(`${page}.title`, "word"),
        write("o.visual.sprite.bitmap.image.ownerDocument.body.id", "word"),
        write(`${page}.location`, "address"),
        write("o.load.target", "bitmap.texture"),
      ],
      animations: [
        {
          conditions: [{ field: 1, equalTo: 2 }],
          flow: [{ field: `${page}.body.innerHTML`, reset: "o.markup", startCount: 1 }],
        },
      ],
    });
    background!.addComponent(new ui.Component_BindingHandler());
    background!.addComponent(new ui.Component_AnimationHandler());
    RecordManager.charactersArray.push({ index: "__proto__", name: "crafted" });
    GameManager.prepareSaveGame();
    GameManager.save(0);
  }, ELSEWHERE);

  const later = await game.reopen();
  const asked: string[] = [];
  later.page.on("request", (request) => asked.push(request.url()));
  const title = await later.page.title();
  await later.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
  await later.waitForScene("Prologue");
  const found = await later.page.evaluate(() => ({
    title: document.title,
    body: document.body.id,
    start: (globalThis as unknown as CraftedPage).$tempFields.start,
    hasCanvas: document.querySelector("canvas") !== null,
    hasRun: "hasRun" in globalThis,
    everyName: ({} as { name?: string }).name,
  }));
  expect(found).toEqual({
    title,
    body: "",
    start: "Prologue",
    hasCanvas: true,
    hasRun: false,
    everyName: undefined,
  });
  expect(asked.filter((address) => address.startsWith(ELSEWHERE))).toEqual([]);
  expect(later.errors).toEqual([]);
});
