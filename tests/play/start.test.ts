/*
 * Checks that the page starts under bad conditions: failing, slow, truncated or outdated files,
 * proxies that change the page, and browsers that cannot run it. Tests intercept requests through
 * Playwright's routes, or start their own server where caching or redirects matter. Waiting times
 * of the page pass on a simulated clock, so minutes take moments. The number of requests or
 * navigations is often checked as well, because a page that retries too often would also reach the
 * title screen.
 */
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

it("the page loads its script after two failures, and shows a notice when the script never arrives", async () => {
  const game = await Game.prepare(phone);
  let failures = 2;
  // With `failures` at 2, the first two requests see 2 and 1 and fail, and the third sees 0 and
  // passes.
  await game.context.route("**/assets/*", (route) => (failures-- > 0 ? route.abort() : route.continue()));
  await game.openTitle();
  // Infinity minus one is still Infinity, so every request fails until the test sets the number to
  // 0.
  failures = Number.POSITIVE_INFINITY;
  await game.page.reload();
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("Tidak ada sambungan"));
  failures = 0;
  await game.tapAndWaitForReload(cover);
  await game.waitForScene("Title Screen");
});

// The three cases fail in different ways: no response, an error status, and a successful response
// with the wrong content. The last one can only be noticed by looking at the content.
it.each([
  ["the connection is back", (route: Route) => route.abort()],
  ["the server is no longer busy", (route: Route) => route.fulfill({ status: 503 })],
  ["the player has logged in to the Wi-Fi", (route: Route) => route.fulfill({ body: "<html>" })],
])("the game starts automatically when %s", async (_, sendError) => {
  const game = await Game.prepare();
  let isFailing = true;
  await game.context.route("**/data/*", (route) => (isFailing ? sendError(route) : route.continue()));
  // The test continues as soon as the page's response begins, since it must see the notice while
  // the requests for data are still failing.
  await game.load({ waitUntil: "commit" });
  // So early in the loading, the document may not have a body yet, hence the `?.`.
  await game.until("the notice", () => document.body?.textContent?.includes("Tidak ada sambungan"));
  isFailing = false;
  await game.waitForScene("Title Screen");
  expect(await game.page.getByRole("alert").count()).toBe(0);
});

/** Loads the page with a simulated clock, and moves this clock forward by `seconds`. */
async function loadAndWait(game: Game, seconds: number): Promise<void> {
  const { page } = game;
  // The clock must be installed before the page loads, so that the timers of its scripts use it
  // from the beginning.
  await page.clock.install();
  await game.load({ waitUntil: "commit" });
  await page.locator("#screen").waitFor({ state: "attached" });
  // This fires all timers that are due within the given time without really waiting. Afterwards,
  // `resume` lets the clock run at normal speed, so later timers still fire.
  await page.clock.runFor(seconds * 1000);
  await page.clock.resume();
}

// A handler that does nothing leaves its request open forever, which differs from an error: the
// page must decide by itself that it has waited long enough.
it.each([
  ["never arrives", () => {}],
  ["is cut short", (route: Route) => route.fulfill({ contentType: "text/javascript", body: "(() => {" })],
  [
    "is the login page of a Wi-Fi",
    (route: Route) => route.fulfill({ contentType: "text/html", body: "<html>" }),
  ],
])("the page requests its script at another URL when the first response %s", async (_, answer) => {
  const game = await Game.prepare();
  // Send this response only for URLs without a query. The page retries with a query to bypass the browser's cache.
  await game.context.route(/\/assets\/[^?]+$/, answer);
  await loadAndWait(game, 0);
  await game.until("the documents", () => "$DOCUMENTS" in globalThis);
  // The page's delay before a retry passes on the simulated clock.
  await game.page.clock.runFor(30_000);
  await game.waitForScene("Title Screen");
});

it("the page requests its script only once when everything loads slowly", async () => {
  const game = await Game.prepare();
  const requests: Route[] = [];
  // The handler keeps the routes without answering them. The test later continues each one at the
  // moment it chooses.
  await game.context.route(/start\.js|\/assets\//, (route) => {
    requests.push(route);
  });
  await loadAndWait(game, 15);
  await until(() => requests.length === 2);
  await requests.find((route) => route.request().url().includes("start.js"))!.continue();
  await game.until("the documents", () => "$DOCUMENTS" in globalThis);
  // The script's request has no answer yet, but it must not be repeated. The documents took over
  // 15 simulated seconds here, whereas they came without delay in the test above, where the page
  // gave up on the silent request.
  await game.page.clock.runFor(100_000);
  expect(requests.length).toBe(2);
  await requests.find((route) => route.request().url().includes("assets"))!.continue();
  await game.waitForScene("Title Screen");
});

it("the page waits for a tap when the script has loaded three times and cannot run", async () => {
  const game = await Game.prepare(phone);
  let requests = 0;
  // Requests 1 to 3 get a script that breaks off. Request 4, which must come only after the
  // player's tap, gets the real one.
  await game.context.route("**/assets/*", (route) =>
    ++requests > 3 ? route.continue() : route.fulfill({ contentType: "text/javascript", body: "(() => {" }),
  );
  await loadAndWait(game, 0);
  const cover = game.page.locator("#cover.told");
  await until(async () => (await cover.textContent())?.includes("belum bisa dimulai"));
  // Five simulated minutes without a tap must not cause a fourth request. Otherwise the page would
  // load a script again and again that it cannot run.
  await game.page.clock.runFor(300_000);
  expect([requests, await cover.textContent()]).toEqual([
    3,
    "Veyla belum bisa dimulai. Ketuk untuk mencoba lagi.",
  ]);
  await game.tapAndWaitForReload(cover);
  await game.waitForScene("Title Screen");
});

// The three cases leave the page without usable documents: through silence, through a script that
// ends inside a string, and through an error status.
it.each([
  ["never arrives", () => {}],
  ["is cut short", (route: Route) => route.fulfill({ body: "$DOCUMENTS = JSON.parse('{" })],
  ["is missing", (route: Route) => route.fulfill({ status: 404 })],
])("the game loads its documents from separate files when start.js %s", async (_, answer) => {
  const game = await Game.prepare();
  await game.context.route("**/data/start.js*", answer);
  await loadAndWait(game, 0);
  // The game's script must run first, so that the simulated seconds below pass while it is already
  // waiting for the documents.
  await game.until("the script", () => "SceneManager" in globalThis);
  await game.page.clock.runFor(10_000);
  await game.page.clock.runFor(10_000);
  await game.waitForScene("Title Screen");
});

/** Changes the response for `index.html`, as a server or a proxy may do. */
async function changePageResponse(game: Game, change: (page: string) => object): Promise<void> {
  // Only the page itself has the path "/", so scripts and data pass unchanged. The fields that
  // `change` returns, such as `body` or `contentType`, override those of the real response.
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
])("a cached page reloads itself when an update has replaced its %s", async (_, name, oldName) => {
  const game = await Game.prepare();
  let navigations = 0;
  game.page.on("framenavigated", () => navigations++);
  // The page's security policy allows inline scripts by their hashes. Editing such a script can
  // change its hash, so the policy is relaxed here. Otherwise the browser could block the very
  // script that has to notice the update.
  const makeOutdated = (page: string) => page.replace(name, oldName).replace(/'sha256.*'/, "'unsafe-inline'");
  // `navigations` is 0 until the first response has been shown, so only the first page is
  // outdated. The reload gets the current one.
  await changePageResponse(game, (page) => ({ body: navigations ? page : makeOutdated(page) }));
  await game.load({ waitUntil: "commit" });
  await until(() => navigations === 2);
  await game.waitForScene("Title Screen");
});

/**
 * Starts a server with the game for one test, and returns the URL. Responses that Playwright intercepts cannot be
 * redirects, and browsers do not cache them.
 */
async function serveForTest(respond: Connect.NextHandleFunction): Promise<string> {
  const server = await serveGame(respond);
  // The server is closed even if the test fails, so it does not stay open during the following
  // tests.
  onTestFinished(() => server.close());
  // Vite's local URL ends with a slash, so callers can append a path such as `veyla` directly.
  return server.resolvedUrls!.local[0]!;
}

it("the new build starts although the browser has cached the complete old one", async () => {
  const page = readFileSync(path.join(findBuiltGame(), "index.html"), "utf8");
  const oldPage = page.replace(/assets\/veyla.*?js/, "old.js");
  let isUpdated = false;
  // The old page may be cached for 1000 seconds, and its script only defines an empty
  // `SceneManager`. It loads without an error but starts no game, so the page cannot rely on a
  // failed request to notice that it is outdated.
  const address = await serveForTest(({ url }, response, next) => {
    if (url === "/old.js") response.end("SceneManager = {};");
    else if (url === "/" && !isUpdated) response.setHeader("Cache-Control", "max-age=1000").end(oldPage);
    else next();
  });
  const game = await Game.prepare();
  await game.page.goto(address);
  isUpdated = true;
  // Leaving the page makes the second visit an ordinary navigation, for which the browser may use
  // its cache. The first visit has only filled this cache.
  await game.page.goto("about:blank");
  let navigations = 0;
  game.page.on("framenavigated", () => navigations++);
  await game.page.goto(address, { waitUntil: "commit" });
  // The counter starts after the first visit. The two navigations are the old page from the cache
  // and the page after its own reload.
  await until(() => navigations === 2);
  await game.waitForScene("Title Screen");
});

it("the page adds a missing slash at the end of a folder's URL, except when the server removes it again", async () => {
  let isSlashRemoved = false;
  const address = await serveForTest((request, response, next) => {
    const url = request.url!;
    // Everything outside the folder gets the status 404. A page that resolved its relative URLs
    // without the slash would therefore find none of its files.
    if (!url.startsWith("/veyla")) {
      response.writeHead(404).end();
    } else if (url === "/veyla/" && isSlashRemoved) {
      response.writeHead(301, { Location: "/veyla" }).end();
    } else {
      // "/veyla/data/start.js" becomes "/data/start.js", and "/veyla?from=link" becomes
      // "/?from=link", so the game's server can answer as if the folder did not exist.
      request.url = url.replace(/^\/veyla\/?/, "/");
      next();
    }
  });
  const game = await Game.prepare();
  await game.page.goto(`${address}veyla?from=link#top`, { waitUntil: "commit" });
  // The query and the part after "#" must survive when the slash is added.
  await game.page.waitForURL(`${address}veyla/?from=link#top`, { waitUntil: "commit" });
  await game.waitForScene("Title Screen");

  isSlashRemoved = true;
  let navigations = 0;
  game.page.on("framenavigated", () => navigations++);
  await game.page.goto(`${address}veyla`, { waitUntil: "commit" });
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("Tidak ada sambungan"));
  // The server now redirects "/veyla/" back to "/veyla". A page that insisted on its slash would
  // reload endlessly, so exactly one navigation is allowed, and the player sees the notice
  // instead.
  expect(navigations).toBe(1);
});

it("a tap reaches the title screen while the notice about a slow connection is fading out", async () => {
  const game = await Game.prepare();
  let sendScript = () => {};
  // The function passed to `Promise` runs immediately, so `sendScript` is the real resolver before
  // any request arrives. Requests wait for this promise, and those that come after its resolution
  // continue at once.
  const isTimeForScript = new Promise<void>((resolve) => {
    sendScript = resolve;
  });
  await game.context.route("**/assets/*", (route) => isTimeForScript.then(() => route.continue()));
  await loadAndWait(game, 20);
  const cover = game.page.locator("#cover.told");
  await cover.waitFor();
  // The cover would normally disappear too soon for a reliable tap. With this duration, it is
  // still fading when the start button is tapped.
  await game.page.addStyleTag({ content: "#cover { transition-duration: 1000s !important }" });
  sendScript();
  await game.waitForScene("Title Screen");
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  // The cover is still in the page, so the tap really went through it to the button.
  expect(await cover.count()).toBe(1);
});

it("the cover over the title screen is removed in a background tab, where it cannot fade out", async () => {
  const game = await Game.prepare();
  // This runs before the page's own scripts, which therefore see a hidden tab from the start. The
  // style has to wait for `DOMContentLoaded`, because the document may have no head before that.
  await game.page.addInitScript(() => {
    Object.defineProperty(document, "hidden", { value: true });
    const style = "<style>#cover { transition-duration: 1000s !important }</style>";
    addEventListener("DOMContentLoaded", () => document.head.insertAdjacentHTML("beforeend", style));
  });
  await game.openTitle();
  // The transition would last 1000 seconds, so the cover can only be gone if its removal does not
  // wait for the end of the fade.
  expect(await game.page.locator("#cover").count()).toBe(0);
});

it("scripts in HTML that is inserted into the page do not run", async () => {
  const { page } = await Game.open();
  await page.evaluate(
    () =>
      new Promise((resolve) => {
        document.body.insertAdjacentHTML("beforeend", `<img src="data:," onerror="document.title = 'run'">`);
        // The listener is added after the `onerror` attribute, and handlers run in the order in
        // which they were added. When the promise resolves, the attribute would already have
        // changed the title.
        document.querySelector("img")!.addEventListener("error", resolve);
      }),
  );
  expect(await page.title()).toBe("Veyla");
});

it.each([
  ["fails", 2, (route: Route, request: number) => (request === 1 ? route.abort() : route.continue())],
  ["never gets a response", 2, (route: Route, request: number) => request > 1 && route.continue()],
  // The third request is for the URL without a content hash.
  ["finds no file after an update", 3, (route: Route) => route.fulfill({ status: 404 })],
])("the title's picture appears although the page's own request for it %s", async (_, expected, answer) => {
  const game = await Game.prepare();
  let requests = 0;
  // Requests are counted from 1, and each handler gets the number to decide whether this request
  // may succeed.
  await game.context.route("**/titlescreen_idle.webp*", (route) => answer(route, ++requests));
  await game.load({ waitUntil: "commit" });
  await game.waitForScene("Title Screen");
  await until(async () => {
    await game.runFrames(10);
    // The screen counts as drawn once it contains a bright point. Checking every 10 frames allows
    // for a picture that arrives late.
    return (await maxBrightness(game)) > 200;
  });
  expect(requests).toBe(expected);
});

it("the title screen reacts before fonts and hover pictures have loaded, and the story waits for its fonts", async () => {
  const game = await Game.prepare();
  let sendFonts = () => {};
  const isTimeForFonts = new Promise<void>((resolve) => {
    sendFonts = resolve;
  });
  await game.context.route("**/titlescreen_hover.*", () => {});
  await game.context.route("**/Fonts/Rubik*", (route) => isTimeForFonts.then(() => route.continue()));
  // Number of requests that must still fail, by file name: three for fonts.css, one for other files. The test also
  // blocks requests without a content hash, which the browser could answer with an old cached file.
  const remainingFailures: Record<string, number> = { "fonts.css": 3 };
  const failFirst = (route: Route) => {
    const { pathname, search } = new URL(route.request().url());
    const name = path.basename(pathname);
    // For a file without an entry, the number goes from 1 to 0 at the first request, which fails,
    // and to -1 at the second, which passes if it has a query. For `fonts.css`, it goes through 2,
    // 1 and 0, so the fourth request is the first that can pass.
    remainingFailures[name] = (remainingFailures[name] ?? 1) - 1;
    return search && remainingFailures[name] < 0 ? route.continue() : route.abort();
  };
  await game.context.route("**/Fonts/T*", failFirst);
  await game.context.route("**/fonts.css*", failFirst);
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  // The title has already reacted to the tap. During these 100 frames the Rubik fonts are still
  // held back, so the Prologue must remain in its loading state.
  await game.runFrames(100);
  const isLoading = () => (globalThis as unknown as GamePage).SceneManager.scene?.loading;
  expect([await game.sceneName(), await game.page.evaluate(isLoading)]).toEqual(["Prologue", true]);
  // The loading screen must not be black, because a black screen looks like a crash.
  expect(await maxBrightness(game)).toBeGreaterThan(0);
  sendFonts();
  await game.waitForScene("Prologue");
  const faces = () => Array.from(document.fonts, ({ status }) => status);
  const declared = readFileSync("public/resources/fonts.css", "utf8").match(/@font-face/g)!;
  expect(await game.page.evaluate(faces)).toEqual(declared.map(() => "loaded"));
});

it("the game loads its documents from one file when a proxy has changed the inline scripts, which are then blocked", async () => {
  const game = await Game.prepare();
  // Removing the indentation keeps the scripts valid but changes their text, so their hashes no
  // longer match the page's security policy.
  await changePageResponse(game, (page) => ({ body: page.replace(/\n\s+/g, "\n") }));
  const requests: string[] = [];
  game.page.on("request", (request) => requests.push(request.url()));
  await game.openTitle();
  // `$START` comes from an inline script. Its absence proves that the browser has really blocked
  // these scripts, without which the next check would say nothing.
  expect(await game.page.evaluate(() => "$START" in globalThis)).toBe(false);
  expect(requests.filter((address) => address.endsWith(".data"))).toEqual([]);
});

it("texts are read as UTF-8 although the server declares another charset", async () => {
  const game = await Game.prepare();
  await changePageResponse(game, () => ({ contentType: "text/html; charset=iso-8859-1" }));
  await game.openTitle();
  const texts = await game.page.evaluate(() =>
    JSON.stringify((globalThis as unknown as { $DOCUMENTS: object }).$DOCUMENTS),
  );
  // The character "…" takes three bytes in UTF-8. Read in the declared charset, it would turn into
  // three other characters, and this text would not be found.
  expect(texts).toContain("MEMUAT…");
});

it("a browser that cannot parse the inline script shows that it is too old", async () => {
  const game = await Game.prepare();
  // The replacement is not valid JavaScript, so the whole inline script fails to parse, as it
  // would in a browser that does not know its syntax.
  await changePageResponse(game, (page) => ({ body: page.replace("var $START", "words to come") }));
  // The game's script is blocked too, so the message on the cover has to come from the page
  // itself.
  await game.context.route("**/assets/*", (route) => route.abort());
  await game.load();
  const cover = game.page.locator("#cover");
  await until(async () => (await cover.textContent())?.includes("terlalu lama"));
});
