import { afterAll, beforeAll, expect, it } from "vitest";
import { settingsMenu, titleScreen } from "../../game/geometry";
import { Fingers, phone } from "./fingers";
import { Game, startPlaying, stopPlaying } from "./Game";
import { boxButton } from "./Player";
import { beginConversation, brightest, difference, look, openConversation } from "./testScenes";

beforeAll(startPlaying);
afterAll(stopPlaying);

/** Lets the window have another size, and the game notice. */
async function turn(game: Game, size: { width: number; height: number }): Promise<void> {
  const resized = game.page.evaluate(
    () => new Promise<void>((resolve) => addEventListener("resize", () => resolve(), { once: true })),
  );
  await game.page.setViewportSize(size);
  await resized;
  await game.frames(2);
}

it("a finger taps, slips off a button and calls the settings with a second one; the phone turns", async () => {
  const game = await Game.open(phone);
  await openConversation(game);
  const fingers = await Fingers.of(game);
  const { start } = titleScreen.buttons;
  // Shorter than a frame.
  await fingers.tap([start.x + 50, start.y + 25], 0);
  await game.arrive("Prologue");
  await game.readUntil("Aliyah");
  await game.frames(60);
  const scene = await look(game);

  const save = boxButton("save");
  await fingers.drag([save.x + 50, save.y + 17], [640, 300], 3);
  await game.frames(60);
  expect(difference(await look(game), scene)).toBeLessThan(12);

  await fingers.tapWithTwo([500, 300], 3);
  await game.arrive("Settings Menu");
  await turn(game, { width: 390, height: 844 });
  await game.press(settingsMenu.buttons.back);
  await game.arrive("Prologue");
  await turn(game, phone.viewport);
  expect(difference(await look(game), scene)).toBeLessThan(12);
  expect(game.errors).toEqual([]);
});

it("the picture comes back when the phone has taken the GPU away in the middle of a line", async () => {
  const game = await Game.open();
  await beginConversation(game);
  await game.frames(60);
  const scene = await look(game);
  await game.turnGpu("lost");
  await game.frames(30);
  // Browsers show a white page in the place of what is lost.
  expect(await brightest(game)).toBe(0);
  await game.turnGpu("restored");
  await game.frames(30);
  expect(difference(await look(game), scene)).toBeLessThan(12);
  await game.readUntil("Alvin");
  expect(game.errors).toEqual([]);
});

/** Makes nothing on a GPU that is lost. Runs in the page before anything else. */
function behaveAsSafari(): void {
  const context = WebGL2RenderingContext.prototype;
  for (const name of ["createShader", "createProgram", "createBuffer", "createTexture"] as const) {
    const create = context[name] as (stage: number) => object;
    const createNow = function (this: WebGL2RenderingContext, stage: number) {
      return this.isContextLost() ? null : create.call(this, stage);
    };
    Object.assign(context, { [name]: createNow });
  }
}

it("the title comes although the phone has taken the GPU away before the game's script was there", async () => {
  const game = await Game.open(phone);
  await game.page.addInitScript(behaveAsSafari);
  const title = await look(game);
  let sendScript = () => {};
  const isTimeForScript = new Promise<void>((resolve) => {
    sendScript = resolve;
  });
  await game.context.route("**/assets/*", (route) => isTimeForScript.then(() => route.continue()));
  await game.page.reload({ waitUntil: "commit" });
  await game.page.locator("#screen").waitFor({ state: "attached" });
  await game.turnGpu("lost");
  sendScript();
  await game.arrive("Title Screen");
  await game.turnGpu("restored");
  await game.frames(2);
  expect(difference(await look(game), title)).toBeLessThan(12);
  expect(game.errors).toEqual([]);
});

it("the bars beside the picture stay black where the system has a high contrast", async () => {
  const game = await Game.open({ ...phone, forcedColors: "active" });
  expect((await look(game)).slice(0, 3)).toEqual([0, 0, 0]);
});
