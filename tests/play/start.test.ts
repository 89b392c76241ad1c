import type { Route } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { titleScreen } from "../../game/geometry";
import { until } from "../until";
import { Game, startPlaying, stopPlaying } from "./Game";
import type { GamePage } from "./inPage";
import { look } from "./testScenes";

beforeAll(startPlaying);
afterAll(stopPlaying);

it("starts although the script fails twice, and says what is wrong when it never comes", async () => {
  const game = await Game.open();
  let failures = 2;
  await game.context.route("**/assets/*.js", (route) => (failures-- > 0 ? route.abort() : route.continue()));
  await game.start();
  failures = Number.POSITIVE_INFINITY;
  await game.page.reload();
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("Tidak ada sambungan"));
  failures = 0;
  await cover.click();
  await game.arrive("Title Screen");
});

it.each([
  ["the line is back", (route: Route) => route.abort()],
  ["the server is no longer busy", (route: Route) => route.fulfill({ status: 503 })],
])("goes on by itself when %s", async (_, refuse) => {
  const game = await Game.open();
  let isRefused = true;
  await game.context.route("**/data/*", (route) => (isRefused ? refuse(route) : route.continue()));
  await game.page.reload({ waitUntil: "commit" });
  await game.until("the notice", () => document.body?.textContent?.includes("Tidak ada sambungan"));
  isRefused = false;
  await game.arrive("Title Screen");
  expect(await game.page.getByRole("alert").count()).toBe(0);
});

it("reads the documents one by one when those of the page come only half, and blames no browser", async () => {
  const game = await Game.open();
  await game.context.route("**/data/start.js", (route) => route.fulfill({ body: "$START = JSON.parse('{" }));
  await game.page.addInitScript(() => {
    new MutationObserver(() => {
      if (document.querySelector("#cover.told")?.textContent?.includes("terlalu lama"))
        document.title = "blamed";
    }).observe(document, { subtree: true, attributes: true });
  });
  await game.page.reload({ waitUntil: "commit" });
  await game.arrive("Title Screen");
  expect(await game.page.title()).toBe("Veyla");
});

it.each([
  ["is lost", (route: Route) => route.abort()],
  ["is never answered", () => {}],
])("asks again for the title's picture when the page's own request %s", async (_, lose) => {
  const game = await Game.open();
  let requests = 0;
  await game.context.route("**/titlescreen_idle.webp", (route) =>
    ++requests === 1 ? lose(route) : route.continue(),
  );
  await game.page.reload({ waitUntil: "commit" });
  await game.arrive("Title Screen");
  await game.frames(60);
  expect(requests).toBe(2);
  expect(Math.max(...(await look(game)).filter((_, index) => index % 4 < 3))).toBeGreaterThan(200);
});

it("takes the first tap before fonts and the pictures of touched buttons have come, and no text in another face", async () => {
  const game = await Game.open();
  let sendFonts = () => {};
  const isTimeForFonts = new Promise<void>((resolve) => {
    sendFonts = resolve;
  });
  await game.context.route("**/titlescreen_hover.*", () => {});
  await game.context.route("**/Fonts/Rubik*", (route) => isTimeForFonts.then(() => route.continue()));
  await game.start();
  await game.press(titleScreen.buttons.start);
  await game.frames(100);
  const isLoading = () => (globalThis as unknown as GamePage).SceneManager.scene?.loading;
  expect([await game.scene(), await game.page.evaluate(isLoading)]).toEqual(["Prologue", true]);
  sendFonts();
  await game.arrive("Prologue");
});

it("tells a player whose browser cannot read the script", async () => {
  const game = await Game.open();
  await game.context.route("**/assets/*.js", (route) =>
    route.fulfill({ contentType: "text/javascript", body: "a script in words to come" }),
  );
  await game.page.reload();
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("terlalu lama"));
});
