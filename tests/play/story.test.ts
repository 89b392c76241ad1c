import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, galleryMenu, titleScreen } from "../../game/geometry";
import { readScripts } from "../../tools/documents/scripts";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage, ScreenObject } from "./inPage";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const rows = readScripts().flatMap(({ text }) => [...text.matchAll(/^> *"(.+)"/gm)].map(([, row]) => row!));

/** The rows of the menu on the screen; "the end" when the story waits for the tap behind its last line. */
function waysOn(rows: string[]): string[] | "the end" | null {
  const scene = (globalThis as unknown as GamePage).SceneManager.scene!;
  let { interpreter } = scene;
  while (interpreter?.subInterpreter) interpreter = interpreter.subInterpreter;
  if (interpreter?.waitingFor.input) return "the end";
  const shown: string[] = [];
  const search = (object: ScreenObject | null): void => {
    if (!object || object.visible === false) return;
    const { renderedLines, shownText } = object.behavior ?? {};
    const text = renderedLines?.map(({ content }) => content.map(({ value }) => value).join("")).join("\n");
    const row = rows.find((row) => row === (text ?? shownText));
    if (row && !shown.includes(row)) shown.push(row);
    object.subObjects.forEach(search);
  };
  search(scene);
  return shown.length > 0 ? shown : null;
}

function isLoaded(path: string): boolean {
  const { ResourceManager } = globalThis as unknown as {
    ResourceManager: { resourcesByPath: Record<string, { loaded: boolean } | undefined> };
  };
  return ResourceManager.resourcesByPath[path]?.loaded === true;
}

it.each([
  ["first", 0],
  ["last", -1],
])(
  "who always takes the %s row comes to an end that leads back to the title, and has seen home",
  async (_, place) => {
    const game = await Game.open();
    await game.tapButton(titleScreen.buttons.start);
    await game.runFrames(90);
    for (;;) {
      await game.skipUntil("a menu", waysOn, rows);
      const ways = await game.page.evaluate(waysOn, rows);
      if (ways === "the end") break;
      await game.skipAndChoose(ways!.at(place)!);
      await game.runFrames(30);
    }
    await game.runFrames(60);
    await game.tap(640, 300);
    await game.runFrames(40);
    await game.tapButton(confirmDialog.yes);
    await game.waitForScene("Title Screen");
    // The tenth picture of the gallery.
    await game.tapButton(titleScreen.buttons.cg);
    await game.waitForScene("CG Gallery");
    await game.tapButton(galleryMenu.buttons.page2);
    await game.runFrames(30);
    await game.until("the picture in full size", isLoaded, "Graphics/Pictures/Home");
    await game.tapButton(galleryMenu.buttons.slot2);
    await game.waitForScene("CG Gallery Image");
    expect(game.errors).toEqual([]);
  },
);
