/*
 * Drives the preview mode that shows a single command of a scene without playing up to it. The
 * request is stored in `$PARAMS.preview`, and `interpreter.preview()` reads it again on each call,
 * so changing the request and calling the method moves the preview. The test first names a command
 * by its position and later by its uid.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import { showMessage } from "../../game/builders/messages";
import { changeBackground } from "../../game/builders/scenes";
import { storyScenes } from "../../game/names/scenes";
import { until } from "../until";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { openWithDocuments, takeThumbnail } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const scene = { uid: storyScenes["Scene 1"].uid };
/**
 * Each message gets its own text as uid, so a request can name it directly, as in "Tiga.".
 */
const messages = ["Satu.", "Dua.", "Tiga.", "Empat."].map((text) => ({ ...showMessage(0, text), uid: text }));

it("the live preview shows the requested command, repeats it, shows another one, continues after a tap, and can then start again", async () => {
  const game = await Game.prepare();
  await openWithDocuments(game, { scenes: { "Scene 1": [changeBackground("class"), ...messages] } });
  // The pointer counts from 0 and includes the background command: 0 is the background, 1 is
  // "Satu." and 2 is "Dua.".
  const first = { scene, pointer: 2, settings: { animationDisabled: true } };
  // The request must exist before the game starts, so it is set by an init script, which takes
  // effect with the reload below.
  await game.page.addInitScript((preview) => {
    (globalThis as unknown as GamePage).$PARAMS = { preview };
  }, first);
  await game.page.reload();
  // While the scripts are still loading, `Graphics` does not exist yet, hence the optional access.
  await game.until("the preview", () => (globalThis as unknown as GamePage).Graphics?.stopped);
  expect(await game.lastMessage()).toBe("Dua.");
  const repeatPreview = () =>
    game.page.evaluate(() => (globalThis as unknown as GamePage).SceneManager.scene!.interpreter.preview());
  await repeatPreview();
  await game.until("the repeated preview", () => (globalThis as unknown as GamePage).Graphics.stopped);
  expect(await game.lastMessage()).toBe("Dua.");
  // Wait until the scene is visible, because the browser shows a drawn frame with a delay.
  const maxRed = async () => Math.max(...(await takeThumbnail(game)).filter((_, index) => index % 4 === 0));
  // Every fourth value of the thumbnail is a red component, and a bright one shows that the
  // picture is no longer black.
  await until(async () => (await maxRed()) > 200);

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
  // The request still names "Tiga.", so the preview goes back although the story has reached
  // "Empat.".
  await repeatPreview();
  await game.runFrames(90);
  expect(await game.lastMessage()).toBe("Tiga.");
  expect(game.errors).toEqual([]);
});
