/*
 * Breaks the start of the game in six ways and expects a single notice that reloads the page when
 * tapped. Each row gives the words for the title, a text from the notice, and a function that
 * causes the fault. The cause must be in place before `load`, because routes and init scripts act
 * only on what is loaded afterwards.
 */
import type { Route } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { until } from "../until";
import { phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** Returns a function that lets `answer` handle all of a game's requests for documents. */
const interceptDocuments = (answer: (route: Route) => unknown) => (game: Game) =>
  game.context.route("**/data/*", answer);

/** Makes `getContext` return null for WebGL. Runs before the page's scripts. */
function disableWebGL(): void {
  const canvas = HTMLCanvasElement.prototype;
  const { getContext } = canvas;
  canvas.getContext = function (this: HTMLCanvasElement, kind: string) {
    // Covers "webgl" and "webgl2", while other kinds such as "2d" still work.
    return kind.startsWith("webgl") ? null : getContext.call(this, kind);
  } as typeof getContext;
}

/**
 * Waits until the canvas has been parsed. A context lost in this way stays lost until
 * `restoreContext` is called.
 */
function loseContextAtStart(): void {
  addEventListener("DOMContentLoaded", () =>
    document.querySelector("canvas")!.getContext("webgl2")!.getExtension("WEBGL_lose_context")!.loseContext(),
  );
}

function breakShaderLinking(): void {
  const context = WebGL2RenderingContext.prototype;
  const { getProgramParameter } = context;
  // Reports every link as failed and passes other queries on.
  context.getProgramParameter = function (program, parameter) {
    return parameter !== this.LINK_STATUS && getProgramParameter.call(this, program, parameter);
  };
}

/**
 * Counts down across requests: the first six are aborted, and from the seventh on the answer is
 * 404.
 */
let remainingFailures = 6;

it.each([
  ["there is no connection", "Tidak ada sambungan", interceptDocuments((route) => route.abort())],
  ["files are missing", "tidak bisa dimulai", interceptDocuments((route) => route.fulfill({ status: 404 }))],
  [
    "the connection returns but files are missing",
    "tidak bisa dimulai",
    interceptDocuments((route) => (remainingFailures-- > 0 ? route.abort() : route.fulfill({ status: 404 }))),
  ],
  ["the phone has no WebGL", "tidak bisa dimulai", (game: Game) => game.page.addInitScript(disableWebGL)],
  [
    "the phone's graphics driver cannot link shaders",
    "tidak bisa dimulai",
    (game: Game) => game.page.addInitScript(breakShaderLinking),
  ],
  [
    "the phone does not restore the WebGL context",
    "Gambarnya hilang",
    (game: Game) => game.page.addInitScript(loseContextAtStart),
  ],
])("when %s, exactly one notice appears, and a tap on it reloads the page", async (_, text, cause) => {
  const game = await Game.prepare(phone);
  const { page } = game;
  await cause(game);
  // Page timers now follow the test's clock, so the seconds below pass without real waiting.
  await page.clock.install();
  await game.load({ waitUntil: "commit" });
  const notice = page.getByRole("alert").filter({ hasText: text });
  await until(async () => {
    await page.clock.runFor(1000);
    return notice.count();
  });
  // Wait 20 more seconds, in case a second notice, about a slow connection, wrongly appears.
  await page.clock.runFor(20_000);
  // Searches the whole page, not just `notice`, so a second notice with other words would raise
  // the count.
  expect(await page.getByText(/ketuk/i).filter({ visible: true }).count()).toBe(1);
  await game.tapAndWaitForReload(notice);
});
