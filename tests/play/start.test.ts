import { readFileSync } from "node:fs";
import path from "node:path";
import type { Route } from "playwright-core";
import type { Connect } from "vite";
import { afterAll, beforeAll, expect, it, onTestFinished } from "vitest";
import { titleScreen } from "../../game/geometry";
import { until } from "../until";
import { findBuiltGame } from "./builtGame";
import { phone } from "./fingers";
import { Game, serveGame, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import type { GamePage } from "./inPage";
import { maxBrightness } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

it("starts although the script fails twice, and says what is wrong when it never comes", async () => {
  const game = await Game.open(phone);
  let failures = 2;
  await game.context.route("**/assets/*", (route) => (failures-- > 0 ? route.abort() : route.continue()));
  await game.openTitle();
  failures = Number.POSITIVE_INFINITY;
  await game.page.reload();
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("Tidak ada sambungan"));
  failures = 0;
  await game.tapAndWaitForReload(cover);
  await game.waitForScene("Title Screen");
});

it.each([
  ["the line is back", (route: Route) => route.abort()],
  ["the server is no longer busy", (route: Route) => route.fulfill({ status: 503 })],
  ["the player has logged in to the Wi-Fi", (route: Route) => route.fulfill({ body: "<html>" })],
])("goes on by itself when %s", async (_, refuse) => {
  const game = await Game.open();
  let isRefused = true;
  await game.context.route("**/data/*", (route) => (isRefused ? refuse(route) : route.continue()));
  await game.page.reload({ waitUntil: "commit" });
  await game.until("the notice", () => document.body?.textContent?.includes("Tidak ada sambungan"));
  isRefused = false;
  await game.waitForScene("Title Screen");
  expect(await game.page.getByRole("alert").count()).toBe(0);
});

/** Begins to load the page while its clock stands still, and lets so many seconds pass. */
async function startAndWait({ page }: Game, seconds: number): Promise<void> {
  await page.clock.install();
  await page.reload({ waitUntil: "commit" });
  await page.locator("#screen").waitFor({ state: "attached" });
  await page.clock.runFor(seconds * 1000);
  await page.clock.resume();
}

it.each([
  ["is never answered", () => {}],
  ["comes cut short", (route: Route) => route.fulfill({ contentType: "text/javascript", body: "(() => {" })],
  ["is the page of a Wi-Fi", (route: Route) => route.fulfill({ contentType: "text/html", body: "<html>" })],
])("asks for its script under another address when the first answer %s", async (_, answer) => {
  const game = await Game.open();
  // The browser keeps what it was given for an address.
  await game.context.route(/\/assets\/[^?]+$/, answer);
  await startAndWait(game, 0);
  await game.until("the documents", () => "$DOCUMENTS" in globalThis);
  await game.page.clock.runFor(30_000);
  await game.waitForScene("Title Screen");
});

it("asks only once for a script that comes slowly, as all of the line does", async () => {
  const game = await Game.open();
  const requests: Route[] = [];
  await game.context.route(/start\.js|\/assets\//, (route) => {
    requests.push(route);
  });
  await startAndWait(game, 15);
  await until(() => requests.length === 2);
  await requests.find((route) => route.request().url().includes("start.js"))!.continue();
  await game.until("the documents", () => "$DOCUMENTS" in globalThis);
  await game.page.clock.runFor(100_000);
  expect(requests.length).toBe(2);
  await requests.find((route) => route.request().url().includes("assets"))!.continue();
  await game.waitForScene("Title Screen");
});

it("waits for a tap when the script has come three times and can't run", async () => {
  const game = await Game.open(phone);
  let requests = 0;
  await game.context.route("**/assets/*", (route) =>
    ++requests > 3 ? route.continue() : route.fulfill({ contentType: "text/javascript", body: "(() => {" }),
  );
  await startAndWait(game, 0);
  const cover = game.page.locator("#cover.told");
  await until(async () => (await cover.textContent())?.includes("belum bisa dimulai"));
  await game.page.clock.runFor(300_000);
  expect([requests, await cover.textContent()]).toEqual([
    3,
    "Veyla belum bisa dimulai. Ketuk untuk mencoba lagi.",
  ]);
  await game.tapAndWaitForReload(cover);
  await game.waitForScene("Title Screen");
});

it.each([
  ["are never answered", () => {}],
  ["come only half", (route: Route) => route.fulfill({ body: "$DOCUMENTS = JSON.parse('{" })],
  ["are gone", (route: Route) => route.fulfill({ status: 404 })],
])("reads its documents one by one when those of the page %s", async (_, answer) => {
  const game = await Game.open();
  await game.context.route("**/data/start.js*", answer);
  await startAndWait(game, 0);
  await game.until("the script", () => "SceneManager" in globalThis);
  await game.page.clock.runFor(10_000);
  await game.page.clock.runFor(10_000);
  await game.waitForScene("Title Screen");
});

/** Sends the page as a server or a proxy changes it. */
async function changePageResponse(game: Game, change: (page: string) => object): Promise<void> {
  await game.context.route(
    ({ pathname }) => pathname === "/",
    async (route) => {
      const response = await route.fetch();
      await route.fulfill({ response, ...change(await response.text()) });
    },
  );
}

it.each([
  ["script", /veyla-[\w-]+/, "veyla-old"],
  ["documents", /start\.js\?\w+/g, "start.js?old"],
])("renews a page that the browser has kept and whose %s an update has replaced", async (_, name, old) => {
  const game = await Game.open();
  let pages = 0;
  game.page.on("framenavigated", () => pages++);
  const keep = (page: string) => page.replace(name, old).replace(/'sha256.*'/, "'unsafe-inline'");
  await changePageResponse(game, (page) => ({ body: pages ? page : keep(page) }));
  await game.page.reload({ waitUntil: "commit" });
  await until(() => pages === 2);
  await game.waitForScene("Title Screen");
});

/** Serves the game for one test, with redirects and the browser's cache, which routes do not have. */
async function serveOnce(respond: Connect.NextHandleFunction): Promise<string> {
  const server = await serveGame(respond);
  onTestFinished(() => server.close());
  return server.resolvedUrls!.local[0]!;
}

it("starts the new build although the browser has kept the complete old one", async () => {
  const page = readFileSync(path.join(findBuiltGame(), "index.html"), "utf8");
  const oldPage = page.replace(/assets\/veyla.*?js/, "old.js");
  let isUpdated = false;
  const address = await serveOnce(({ url }, response, next) => {
    if (url === "/old.js") response.end("SceneManager = {};");
    else if (url === "/" && !isUpdated) response.setHeader("Cache-Control", "max-age=1000").end(oldPage);
    else next();
  });
  const game = await Game.open();
  await game.page.goto(address);
  isUpdated = true;
  await game.page.goto("about:blank");
  let pages = 0;
  game.page.on("framenavigated", () => pages++);
  await game.page.goto(address, { waitUntil: "commit" });
  await until(() => pages === 2);
  await game.waitForScene("Title Screen");
});

it("adds the last slash that the address of a folder lacks, except when the server removes it again", async () => {
  let isSlashRemoved = false;
  const address = await serveOnce((request, response, next) => {
    const url = request.url!;
    if (!url.startsWith("/veyla")) {
      response.writeHead(404).end();
    } else if (url === "/veyla/" && isSlashRemoved) {
      response.writeHead(301, { Location: "/veyla" }).end();
    } else {
      request.url = url.replace(/^\/veyla\/?/, "/");
      next();
    }
  });
  const game = await Game.open();
  await game.page.goto(`${address}veyla?from=link#top`, { waitUntil: "commit" });
  await game.page.waitForURL(`${address}veyla/?from=link#top`, { waitUntil: "commit" });
  await game.waitForScene("Title Screen");

  isSlashRemoved = true;
  let pages = 0;
  game.page.on("framenavigated", () => pages++);
  await game.page.goto(`${address}veyla`, { waitUntil: "commit" });
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("Tidak ada sambungan"));
  expect(pages).toBe(1);
});

it("gives the title a tap that comes while the notice of a slow line fades", async () => {
  const game = await Game.open();
  let sendScript = () => {};
  const isTimeForScript = new Promise<void>((resolve) => {
    sendScript = resolve;
  });
  await game.context.route("**/assets/*", (route) => isTimeForScript.then(() => route.continue()));
  await startAndWait(game, 20);
  const cover = game.page.locator("#cover.told");
  await cover.waitFor();
  await game.page.addStyleTag({ content: "#cover { transition-duration: 1000s !important }" });
  sendScript();
  await game.waitForScene("Title Screen");
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  expect(await cover.count()).toBe(1);
});

it("leaves nothing over the title in a tab that was opened in the background, where nothing fades", async () => {
  const game = await Game.open();
  await game.page.addInitScript(() => {
    Object.defineProperty(document, "hidden", { value: true });
    const style = "<style>#cover { transition-duration: 1000s !important }</style>";
    addEventListener("DOMContentLoaded", () => document.head.insertAdjacentHTML("beforeend", style));
  });
  await game.openTitle();
  expect(await game.page.locator("#cover").count()).toBe(0);
});

it("runs no text that gets into the page", async () => {
  const { page } = await Game.open();
  await page.evaluate(
    () =>
      new Promise((resolve) => {
        document.body.insertAdjacentHTML("beforeend", `<img src="data:," onerror="document.title = 'run'">`);
        document.querySelector("img")!.addEventListener("error", resolve);
      }),
  );
  expect(await page.title()).toBe("Veyla");
});

it.each([
  ["is lost", 2, (route: Route, request: number) => (request === 1 ? route.abort() : route.continue())],
  ["is never answered", 2, (route: Route, request: number) => request > 1 && route.continue()],
  // Without its mark too.
  ["finds that an update has taken it away", 3, (route: Route) => route.fulfill({ status: 404 })],
])("shows the title's picture although the page's own request %s", async (_, expected, answer) => {
  const game = await Game.open();
  let requests = 0;
  await game.context.route("**/titlescreen_idle.webp*", (route) => answer(route, ++requests));
  await game.page.reload({ waitUntil: "commit" });
  await game.waitForScene("Title Screen");
  // However late it comes.
  await until(async () => {
    await game.runFrames(10);
    return (await maxBrightness(game)) > 200;
  });
  expect(requests).toBe(expected);
});

it("takes the first tap before fonts and the pictures of touched buttons have come, and tells no story in another face", async () => {
  const game = await Game.open();
  let sendFonts = () => {};
  const isTimeForFonts = new Promise<void>((resolve) => {
    sendFonts = resolve;
  });
  await game.context.route("**/titlescreen_hover.*", () => {});
  await game.context.route("**/Fonts/Rubik*", (route) => isTimeForFonts.then(() => route.continue()));
  // Without its mark a file may be an old one that the browser has kept.
  const losses: Record<string, number> = { "fonts.css": 3 };
  const loseFirst = (route: Route) => {
    const { pathname, search } = new URL(route.request().url());
    const name = path.basename(pathname);
    losses[name] = (losses[name] ?? 1) - 1;
    return search && losses[name] < 0 ? route.continue() : route.abort();
  };
  await game.context.route("**/Fonts/T*", loseFirst);
  await game.context.route("**/fonts.css*", loseFirst);
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  await game.runFrames(100);
  const isLoading = () => (globalThis as unknown as GamePage).SceneManager.scene?.loading;
  expect([await game.sceneName(), await game.page.evaluate(isLoading)]).toEqual(["Prologue", true]);
  // A black screen would seem to have crashed.
  expect(await maxBrightness(game)).toBeGreaterThan(0);
  sendFonts();
  await game.waitForScene("Prologue");
  const faces = () => Array.from(document.fonts, ({ status }) => status);
  const declared = readFileSync("public/resources/fonts.css", "utf8").match(/@font-face/g)!;
  expect(await game.page.evaluate(faces)).toEqual(declared.map(() => "loaded"));
});

it("reads its documents from one file although a proxy has minified the page, whose own scripts are then blocked", async () => {
  const game = await Game.open();
  await changePageResponse(game, (page) => ({ body: page.replace(/\n\s+/g, "\n") }));
  const requests: string[] = [];
  game.page.on("request", (request) => requests.push(request.url()));
  await game.openTitle();
  expect(await game.page.evaluate(() => "$START" in globalThis)).toBe(false);
  expect(requests.filter((address) => address.endsWith(".data"))).toEqual([]);
});

it("reads its texts as UTF-8 although the server declares the page as something else", async () => {
  const game = await Game.open();
  await changePageResponse(game, () => ({ contentType: "text/html; charset=iso-8859-1" }));
  await game.openTitle();
  const texts = await game.page.evaluate(() =>
    JSON.stringify((globalThis as unknown as { $DOCUMENTS: object }).$DOCUMENTS),
  );
  expect(texts).toContain("MEMUAT…");
});

it("tells a player whose browser cannot read the script", async () => {
  const game = await Game.open();
  await changePageResponse(game, (page) => ({ body: page.replace("var $START", "words to come") }));
  await game.context.route("**/assets/*", (route) => route.abort());
  await game.page.reload();
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("terlalu lama"));
});
