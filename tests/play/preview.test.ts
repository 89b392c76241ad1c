import { afterAll, beforeAll, expect, it } from "vitest";
import { showMessage } from "../../game/builders/messages";
import { changeBackground } from "../../game/builders/scenes";
import { storyScenes } from "../../game/names/scenes";
import { until } from "../until";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { reloadWithDocuments, takeThumbnail } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const scene = { uid: storyScenes["Scene 1"].uid };
const messages = ["Satu.", "Dua.", "Tiga.", "Empat."].map((text) => ({ ...showMessage(0, text), uid: text }));

it("shows an editor the command that it asks for, also once more, then another, and plays on with a tap", async () => {
  const game = await Game.open();
  await reloadWithDocuments(game, { scenes: { "Scene 1": [changeBackground("class"), ...messages] } });
  const first = { scene, pointer: 2, settings: { animationDisabled: true } };
  await game.page.addInitScript((preview) => {
    (globalThis as unknown as GamePage).$PARAMS = { preview };
  }, first);
  await game.page.reload();
  await game.until("the picture", () => (globalThis as unknown as GamePage).Graphics?.stopped);
  expect(await game.lastMessage()).toBe("Dua.");
  await game.page.evaluate(() =>
    (globalThis as unknown as GamePage).SceneManager.scene!.interpreter.preview(),
  );
  await game.until("the picture again", () => (globalThis as unknown as GamePage).Graphics.stopped);
  expect(await game.lastMessage()).toBe("Dua.");
  // The browser shows what was drawn last a moment later.
  const brightest = async () =>
    Math.max(...(await takeThumbnail(game)).filter((_, index) => index % 4 === 0));
  await until(async () => (await brightest()) > 200);

  await game.page.evaluate(
    (preview) => {
      const { $PARAMS, SceneManager } = globalThis as unknown as GamePage;
      $PARAMS.preview = preview;
      SceneManager.scene!.interpreter.preview();
    },
    { scene, uid: "Tiga." },
  );
  await game.runFrames(90);
  expect(await game.lastMessage()).toBe("Tiga.");
  await game.tap(640, 300);
  await game.tap(640, 300);
  await game.runFrames(90);
  expect(await game.lastMessage()).toBe("Empat.");
  expect(game.errors).toEqual([]);
});
