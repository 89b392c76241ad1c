import type { Route } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { until } from "../until";
import { phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const answerData = (answer: (route: Route) => unknown) => (game: Game) =>
  game.context.route("**/data/*", answer);

/** Runs in the page before anything else. */
function refuseWebGL(): void {
  const canvas = HTMLCanvasElement.prototype;
  const { getContext } = canvas;
  canvas.getContext = function (this: HTMLCanvasElement, kind: string) {
    return kind.startsWith("webgl") ? null : getContext.call(this, kind);
  } as typeof getContext;
}

function loseWebGL(): void {
  addEventListener("DOMContentLoaded", () =>
    document.querySelector("canvas")!.getContext("webgl2")!.getExtension("WEBGL_lose_context")!.loseContext(),
  );
}

function refusePrograms(): void {
  const context = WebGL2RenderingContext.prototype;
  const { getProgramParameter } = context;
  context.getProgramParameter = function (program, parameter) {
    return parameter !== this.LINK_STATUS && getProgramParameter.call(this, program, parameter);
  };
}

let losses = 6;

it.each([
  ["there is no line", "Tidak ada sambungan", answerData((route) => route.abort())],
  ["files are missing", "tidak bisa dimulai", answerData((route) => route.fulfill({ status: 404 }))],
  [
    "the line comes back and files are missing",
    "tidak bisa dimulai",
    answerData((route) => (losses-- > 0 ? route.abort() : route.fulfill({ status: 404 }))),
  ],
  ["the phone has no WebGL", "tidak bisa dimulai", (game: Game) => game.page.addInitScript(refuseWebGL)],
  [
    "the phone's driver refuses to draw",
    "tidak bisa dimulai",
    (game: Game) => game.page.addInitScript(refusePrograms),
  ],
  ["the phone keeps the GPU", "Gambarnya hilang", (game: Game) => game.page.addInitScript(loseWebGL)],
])("says one thing when %s, and a finger on it loads the page anew", async (_, text, cause) => {
  const game = await Game.open(phone);
  const { page } = game;
  await cause(game);
  await page.clock.install();
  await page.reload({ waitUntil: "commit" });
  const notice = page.getByRole("alert").filter({ hasText: text });
  await until(async () => {
    await page.clock.runFor(1000);
    return notice.count();
  });
  // Until then the page speaks of a slow line by itself.
  await page.clock.runFor(20_000);
  expect(await page.getByText(/ketuk/i).filter({ visible: true }).count()).toBe(1);
  await game.tapAndWaitForReload(notice);
});
