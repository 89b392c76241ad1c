import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, saveMenu, titleScreen } from "../../game/geometry";
import { phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { messageBoxButton } from "./Player";
import { startConversation } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

it("a notice appears when a saved game is damaged or the storage is full, and a full storage leaves the slot unchanged", async () => {
  const game = await Game.prepare();
  await startConversation(game);
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot1);
  await game.runFrames(10);
  const savedEntries = () =>
    game.page.evaluate(() => Object.entries(localStorage).filter(([key]) => /SaveGame/.test(key)));
  const saved = await savedEntries();
  expect(saved.length).toBeGreaterThan(0);

  await game.page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException("storage is full", "QuotaExceededError");
    };
  });
  await game.tapButton(saveMenu.buttons.slot1);
  expect(await game.waitForNotice()).toContain("belum tersimpan");
  expect(await savedEntries()).toEqual(saved);

  const reopened = await game.reopen();
  await reopened.page.evaluate(() => {
    for (const [key, text] of Object.entries(localStorage)) {
      if (/SaveGame_\d+$/.test(key)) localStorage.setItem(key, text.slice(0, text.length / 2));
    }
  });
  await reopened.tapButton(titleScreen.buttons.load);
  await reopened.waitForScene("Load Menu");
  await reopened.tapButton(loadMenu.buttons.slot1);
  await reopened.runFrames(40);
  await reopened.tapButton(confirmDialog.yes);
  expect(await reopened.waitForNotice()).toContain("rusak");
  await reopened.runFrames(40);
  await reopened.tapButton(loadMenu.buttons.back);
  await reopened.waitForScene("Title Screen");
});

it("a saved game that fails only after it has been loaded shows a notice that leads back to the title", async () => {
  const game = await Game.prepare(phone);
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
  expect(game.errors).toEqual([expect.stringContaining("the saved game is damaged")]);
});

/** Global names with which the next test creates a malicious saved game. */
interface MaliciousPage extends Omit<GamePage, "SceneManager"> {
  SceneManager: {
    scene: { backgrounds: { addComponent(component: object): void }[]; interpreter: object };
  };
  RecordManager: { charactersArray: { index: string; name: string }[] };
  $tempFields: { start?: string };
  gs: { CallBack(name: string, object: object, data: unknown): unknown; EventEmitter: new () => object };
  ui: Record<`Component_${"Action" | "Animation" | "Binding"}Handler`, new () => object>;
}

const OTHER_SERVER = "https://elsewhere.example/";

it("a malicious saved game can only change the game's own objects, not the page", async () => {
  const game = await Game.prepare();
  await startConversation(game);
  await game.page.evaluate((otherServer) => {
    const { GameManager, RecordManager, SceneManager, gs, ui } = globalThis as unknown as MaliciousPage;
    const [background] = SceneManager.scene.backgrounds;
    const write = (targetField: string, name: string) => ({ sourceField: `o.${name}`, targetField });
    const start = {
      sourceField: "$dataFields.database.system.startInfo.scene.name",
      targetField: "$tempFields.start",
    };
    const page = "$gl.canvas.ownerDocument";
    // Tries to load a file from the attacker's server, by calling `createFromFile` in each frame with an object whose
    // `toString` returns the URL.
    const load = { name: "createFromFile", target: null };
    const loader = Object.assign(new ui.Component_ActionHandler(), {
      object: {
        events: new gs.EventEmitter(),
        toString: gs.CallBack("stringValueOf", SceneManager.scene.interpreter, otherServer),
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
  }, OTHER_SERVER);

  const reopened = await game.reopen();
  const requestedUrls: string[] = [];
  reopened.page.on("request", (request) => requestedUrls.push(request.url()));
  const title = await reopened.page.title();
  await reopened.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
  await reopened.waitForScene("Prologue");
  const found = await reopened.page.evaluate(() => ({
    title: document.title,
    body: document.body.id,
    start: (globalThis as unknown as MaliciousPage).$tempFields.start,
    hasCanvas: document.querySelector("canvas") !== null,
    hasRun: "hasRun" in globalThis,
    inheritedName: ({} as { name?: string }).name,
  }));
  expect(found).toEqual({
    title,
    body: "",
    start: "Prologue",
    hasCanvas: true,
    hasRun: false,
    inheritedName: undefined,
  });
  expect(requestedUrls.filter((address) => address.startsWith(OTHER_SERVER))).toEqual([]);
  expect(reopened.errors).toEqual([]);
});
