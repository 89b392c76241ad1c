/*
 * Runs the game under conditions that a phone brings: touch, rotation, loss of the WebGL context
 * and forced colours. Most checks compare small thumbnails of the screen taken before and after a
 * disturbance, with a tolerance for slight differences in drawing. The context tests lose the
 * context, run frames, restore it and then expect the earlier picture.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import { settingsMenu, titleScreen } from "../../game/geometry";
import { Fingers, phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { messageBoxButton } from "./Player";
import {
  maxBrightness,
  maxDifference,
  openWithConversation,
  startConversation,
  takeThumbnail,
} from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** Resizes the page, and waits until the game has adapted. */
async function resize(game: Game, size: { width: number; height: number }): Promise<void> {
  // The listener is registered before the viewport changes, and the promise is awaited only
  // afterwards. In the opposite order, the event could fire before anything listens, and the wait
  // would never end.
  const resized = game.page.evaluate(
    () => new Promise<void>((resolve) => addEventListener("resize", () => resolve(), { once: true })),
  );
  await game.page.setViewportSize(size);
  await resized;
  await game.runFrames(2);
}

it("a short tap presses a button, a drag off a button does not, two fingers open the settings, and the phone can be rotated", async () => {
  const game = await Game.prepare(phone);
  await openWithConversation(game);
  const fingers = await Fingers.of(game);
  const { start } = titleScreen.buttons;
  // With 0 frames, the finger is lifted before the next frame runs.
  await fingers.tap([start.x + 50, start.y + 25], 0);
  await game.waitForScene("Prologue");
  await game.readUntil("Aliyah");
  await game.runFrames(60);
  const scene = await takeThumbnail(game);

  const save = messageBoxButton("save");
  // The drag begins on the save button and ends far from it. If it counted as a press, the save
  // menu would replace the scene and the thumbnail would differ.
  await fingers.drag([save.x + 50, save.y + 17], [640, 300], 3);
  await game.runFrames(60);
  expect(maxDifference(await takeThumbnail(game), scene)).toBeLessThan(12);

  await fingers.tapWithTwoFingers([500, 300], 3);
  await game.waitForScene("Settings Menu");
  // In portrait format the canvas has another size and position, so the next tap succeeds only if
  // the game has updated its conversion of touch positions.
  await resize(game, { width: 390, height: 844 });
  await game.tapButton(settingsMenu.buttons.back);
  await game.waitForScene("Prologue");
  await resize(game, phone.viewport);
  expect(maxDifference(await takeThumbnail(game), scene)).toBeLessThan(12);
  expect(game.errors).toEqual([]);
});

it("the screen is drawn again after the phone has deleted and restored the WebGL context", async () => {
  const game = await Game.prepare();
  await startConversation(game);
  await game.runFrames(60);
  const scene = await takeThumbnail(game);
  await game.setGpuContext("lost");
  await game.runFrames(30);
  // Browsers show a canvas without a WebGL context in white, so the game must hide the canvas.
  expect(await maxBrightness(game)).toBe(0);
  await game.setGpuContext("restored");
  await game.runFrames(30);
  expect(maxDifference(await takeThumbnail(game), scene)).toBeLessThan(12);
  // Reading on shows that the story still runs, not just that the old picture is back.
  await game.readUntil("Alvin");
  expect(game.errors).toEqual([]);
});

/**
 * Makes WebGL return null for new objects while the context is lost, as Safari does. Runs before the page's scripts.
 */
function behaveAsSafari(): void {
  const context = WebGL2RenderingContext.prototype;
  for (const name of ["createShader", "createProgram", "createBuffer", "createTexture"] as const) {
    // One signature stands for four methods. Only `createShader` takes an argument, and the others
    // ignore the extra one.
    const create = context[name] as (stage: number) => object;
    // This must be a `function`, because `this` has to be the context on which the page calls the
    // method.
    const createUnlessLost = function (this: WebGL2RenderingContext, stage: number) {
      return this.isContextLost() ? null : create.call(this, stage);
    };
    Object.assign(context, { [name]: createUnlessLost });
  }
}

it("the title screen appears although the phone deleted the WebGL context before the game's script had loaded", async () => {
  const game = await Game.open(phone);
  // Init scripts take effect at the next page load, so the reference thumbnail below still comes
  // from an undisturbed start.
  await game.page.addInitScript(behaveAsSafari);
  const title = await takeThumbnail(game);
  let sendScript = () => {};
  const isTimeForScript = new Promise<void>((resolve) => {
    sendScript = resolve;
  });
  // Holds back the game's files until `sendScript` is called, which leaves time to lose the
  // context first.
  await game.context.route("**/assets/*", (route) => isTimeForScript.then(() => route.continue()));
  // With the default setting, the reload would wait for the page's load event, which the held
  // script can delay, and `sendScript` would not be reached.
  await game.page.reload({ waitUntil: "commit" });
  await game.page.locator("#screen").waitFor({ state: "attached" });
  await game.setGpuContext("lost");
  sendScript();
  await game.waitForScene("Title Screen");
  await game.setGpuContext("restored");
  await game.runFrames(2);
  expect(maxDifference(await takeThumbnail(game), title)).toBeLessThan(12);
  expect(game.errors).toEqual([]);
});

it("the bars next to the canvas stay black in a high-contrast theme", async () => {
  const game = await Game.open({ ...phone, forcedColors: "active" });
  // The first three values are the red, green and blue of the top left pixel, which lies in a bar
  // and not on the canvas.
  expect((await takeThumbnail(game)).slice(0, 3)).toEqual([0, 0, 0]);
});
