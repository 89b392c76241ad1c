import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, galleryMenu, titleScreen } from "../../game/geometry";
import { readScripts } from "../../tools/documents/scripts";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage, ScreenObject } from "./inPage";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** Texts of all choice rows in the story scripts. */
const allRows = readScripts().flatMap(({ text }) =>
  [...text.matchAll(/^> *"(.+?)" *->/gm)].map(([, row]) => row!),
);

/**
 * Returns the visible rows of a choice, "the end" after the last message of the story, or null otherwise. Runs in the
 * page.
 */
function findRowsOrEnd(allRows: string[]): string[] | "the end" | null {
  const scene = (globalThis as unknown as GamePage).SceneManager.scene!;
  let { interpreter } = scene;
  while (interpreter?.subInterpreter) interpreter = interpreter.subInterpreter;
  if (interpreter?.waitingFor.input) return "the end";
  const shown: string[] = [];
  const search = (object: ScreenObject | null): void => {
    if (!object || object.visible === false) return;
    const { renderedLines, shownText } = object.behavior ?? {};
    const text = renderedLines?.map(({ content }) => content.map(({ value }) => value).join("")).join("\n");
    const row = allRows.find((row) => row === (text ?? shownText));
    if (row && !shown.includes(row)) shown.push(row);
    object.subObjects.forEach(search);
  };
  search(scene);
  return shown.length > 0 ? shown : null;
}

function isResourceLoaded(path: string): boolean {
  const { ResourceManager } = globalThis as unknown as {
    ResourceManager: { resourcesByPath: Record<string, { loaded: boolean } | undefined> };
  };
  return ResourceManager.resourcesByPath[path]?.loaded === true;
}

it.each([
  ["first", 0],
  ["last", -1],
])(
  "choosing the %s row of every choice leads to an ending, and unlocks the picture of the home in the gallery",
  async (_, index) => {
    const game = await Game.open();
    await game.tapButton(titleScreen.buttons.start);
    await game.runFrames(90);
    for (;;) {
      await game.skipUntil("a choice", findRowsOrEnd, allRows);
      const rows = await game.page.evaluate(findRowsOrEnd, allRows);
      if (rows === "the end") break;
      await game.skipAndChoose(rows!.at(index)!);
      await game.runFrames(30);
    }
    await game.runFrames(60);
    await game.tap(640, 300);
    await game.runFrames(40);
    await game.tapButton(confirmDialog.yes);
    await game.waitForScene("Title Screen");
    // Open the picture of the home, which is the second one on page 2 of the gallery.
    await game.tapButton(titleScreen.buttons.cg);
    await game.waitForScene("CG Gallery");
    await game.tapButton(galleryMenu.buttons.page2);
    await game.runFrames(30);
    await game.until("the picture in full size", isResourceLoaded, "Graphics/Pictures/Home");
    await game.tapButton(galleryMenu.buttons.slot2);
    await game.waitForScene("CG Gallery Image");
    expect(game.errors).toEqual([]);
  },
);
