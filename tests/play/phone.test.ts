import { afterAll, beforeAll, expect, it } from "vitest";
import { settingsMenu, titleScreen } from "../../game/geometry";
import { Game, startPlaying, stopPlaying } from "./Game";
import { boxButton } from "./Player";
import { beginConversation, difference, look, openConversation } from "./testScenes";

beforeAll(startPlaying);
afterAll(stopPlaying);

type Place = readonly [x: number, y: number];

/** Fingers on the screen, at game coordinates. */
async function useFingers(game: Game) {
  const session = await game.context.newCDPSession(game.page);
  const { width, height } = game.page.viewportSize()!;
  const scale = Math.min(width / 1280, height / 720);
  const touch = async (type: "touchStart" | "touchMove" | "touchEnd", ...places: Place[]) => {
    const touchPoints = places.map(([x, y], id) => ({
      id,
      x: (width - 1280 * scale) / 2 + x * scale,
      y: (height - 720 * scale) / 2 + y * scale,
    }));
    await session.send("Input.dispatchTouchEvent", { type, touchPoints });
  };
  return {
    down: (...places: Place[]) => touch("touchStart", ...places),
    move: (...places: Place[]) => touch("touchMove", ...places),
    lift: () => touch("touchEnd"),
  };
}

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
  const phone = {
    viewport: { width: 844, height: 390 },
    deviceScaleFactor: 3,
    hasTouch: true,
    isMobile: true,
  };
  const game = await Game.open(phone);
  await openConversation(game);
  const finger = await useFingers(game);
  const { start } = titleScreen.buttons;
  // Shorter than a frame.
  await finger.down([start.x + 50, start.y + 25]);
  await finger.lift();
  await game.arrive("Prologue");
  await game.readUntil("Aliyah");
  await game.frames(60);
  const scene = await look(game);

  const save = boxButton("save");
  await finger.down([save.x + 50, save.y + 17]);
  await game.frames(3);
  await finger.move([640, 300]);
  await game.frames(3);
  await finger.lift();
  await game.frames(60);
  expect(difference(await look(game), scene)).toBeLessThan(12);

  await finger.down([500, 300]);
  await finger.down([500, 300], [800, 300]);
  await game.frames(3);
  await finger.lift();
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
  const happens = (event: string, act: "loseContext" | "restoreContext") =>
    game.page.evaluate(
      async ([event, act]) => {
        const canvas = document.querySelector("canvas")!;
        const happened = new Promise((resolve) => canvas.addEventListener(event, resolve, { once: true }));
        const page = globalThis as { gpu?: WEBGL_lose_context | null };
        page.gpu ??= canvas.getContext("webgl2")!.getExtension("WEBGL_lose_context");
        page.gpu![act]();
        await happened;
      },
      [event, act] as const,
    );
  await happens("webglcontextlost", "loseContext");
  await game.frames(30);
  await happens("webglcontextrestored", "restoreContext");
  await game.frames(30);
  expect(difference(await look(game), scene)).toBeLessThan(12);
  await game.readUntil("Alvin");
  expect(game.errors).toEqual([]);
});
