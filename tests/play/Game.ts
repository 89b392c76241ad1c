import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Locator,
  type Page,
  type PageScreenshotOptions,
} from "playwright-core";
import { type Connect, type PreviewServer, preview } from "vite";
import { onTestFinished } from "vitest";
import { chromiumArguments, findChromium } from "../../tools/chromium.mjs";
import { findBuiltGame } from "./builtGame";
import {
  freezeTimeDuringFrames,
  type GamePage,
  installFrameStepping,
  recordNotices,
  skipCanvas,
} from "./inPage";
import { Player } from "./Player";

const SMALL_WINDOW = { width: 640, height: 360 };
/**
 * Time limit for the browser's own actions, such as loading a page. On a busy machine, the slowest took seven seconds.
 */
const BROWSER_LIMIT_MS = 120_000;

let browser: Browser | undefined;
let server: PreviewServer | undefined;

const passRequest: Connect.NextHandleFunction = (_request, _response, next) => next();

/** Starts a server for the built game. `respond` receives each request first, and may change or answer it. */
export async function serveGame(respond = passRequest): Promise<PreviewServer> {
  const configurePreviewServer = (server: PreviewServer) => void server.middlewares.use(respond);
  return preview({
    plugins: [{ name: "respond", configurePreviewServer }],
    build: { outDir: findBuiltGame() },
    preview: { port: 0, host: "127.0.0.1" },
    logLevel: "error",
  });
}

/** Starts the server and the browser that all games of a test file share. */
export async function startServerAndBrowser(): Promise<void> {
  server = await serveGame();
  // On a machine without a GPU, compositing the page in software is faster than with WebGL.
  const args = [...chromiumArguments, "--disable-gpu-compositing"];
  browser = await chromium.launch({ executablePath: findChromium(), args, timeout: 0 });
}

export async function stopServerAndBrowser(): Promise<void> {
  await browser?.close();
  await server?.close();
}

/** Closes the pages of a test when the test ends, because many open pages slow down the tests after it. */
function closeAfterTest(context: BrowserContext): void {
  onTestFinished(async () => {
    // The test may already have closed the browser.
    if (!browser?.isConnected()) return;
    // A page may still wait for intercepted requests. These requests then fail; ignore their errors.
    await context.unrouteAll({ behavior: "ignoreErrors" });
    await context.close();
  });
}

/** Closes the page when it no longer answers, for example because of an infinite loop. The test then fails. */
async function closeIfBlocked(page: Page): Promise<void> {
  const close = () => {
    const reason = `the page has not answered for ${BROWSER_LIMIT_MS / 1000} seconds; is there an infinite loop?`;
    // Not every failing call repeats the reason, so also log it.
    console.error(reason);
    void page.close({ reason });
  };
  while (!page.isClosed()) {
    const timer = setTimeout(close, BROWSER_LIMIT_MS);
    // This call also fails when the page is closed or reloaded.
    await page.evaluate(() => {}).catch(() => {});
    clearTimeout(timer);
    await new Promise((resolve) => setTimeout(resolve, 1000));
  }
}

/** The built game in a page of Chromium. */
export class Game extends Player<Page> {
  private constructor(
    page: Page,
    readonly context: BrowserContext,
  ) {
    super(page);
  }

  /** Opens the title screen. */
  static async open(device?: BrowserContextOptions): Promise<Game> {
    const game = await Game.prepare(device);
    await game.openTitle();
    return game;
  }

  /**
   * Opens an empty page. A test can then intercept requests or add scripts before it loads the game, for example with
   * `openTitle`.
   */
  static async prepare(device: BrowserContextOptions = {}, previous?: Game): Promise<Game> {
    const context = previous?.context ?? (await browser!.newContext({ viewport: SMALL_WINDOW, ...device }));
    if (!previous) closeAfterTest(context);
    context.setDefaultTimeout(BROWSER_LIMIT_MS);
    const game = new Game(await context.newPage(), context);
    await previous?.page.close();
    void closeIfBlocked(game.page);
    game.page.on("console", (message) => {
      if (message.type() === "error") game.errors.push(message.text());
    });
    game.page.on("pageerror", (error) => game.errors.push(error.stack ?? error.message));
    for (const script of [installFrameStepping, skipCanvas, freezeTimeDuringFrames, recordNotices])
      await game.page.addInitScript(script);
    return game;
  }

  /** Adds `texts` to the browser's storage when the game loads for the first time. */
  async storeTexts(texts: Record<string, string>): Promise<void> {
    await this.page.addInitScript((entries) => {
      if (localStorage.length === 0) Object.assign(localStorage, entries);
    }, texts);
  }

  async load(options?: { waitUntil: "commit" }): Promise<void> {
    await this.page.goto(server!.resolvedUrls!.local[0], options);
  }

  /** Loads the page and waits for the title screen. */
  async openTitle(): Promise<void> {
    await this.load();
    await this.waitForScene("Title Screen");
  }

  /** Draws the last frame to the canvas and returns a screenshot of the page. */
  async takeScreenshot(options?: PageScreenshotOptions): Promise<Buffer> {
    await this.page.evaluate(() => (globalThis as unknown as GamePage).drawCanvas());
    return this.page.screenshot(options);
  }

  /** Waits for the next unread notice that the game shows over the canvas, and returns its text. */
  async waitForNotice(): Promise<string | null> {
    await this.until("a notice", () => (globalThis as unknown as GamePage).notices.length);
    return this.page.evaluate(() => (globalThis as unknown as GamePage).notices.shift()!);
  }

  /** Taps a notice that reloads the page, and waits until the page has loaded. */
  async tapAndWaitForReload(notice: Locator): Promise<void> {
    await Promise.all([this.page.waitForEvent("load"), notice.tap()]);
  }

  /** Loses or restores the page's WebGL context, and waits for the browser's event. */
  async setGpuContext(event: "lost" | "restored"): Promise<void> {
    await this.page.evaluate(async (event) => {
      const canvas = document.querySelector("canvas")!;
      const happened = new Promise((resolve) =>
        canvas.addEventListener(`webglcontext${event}`, resolve, { once: true }),
      );
      const page = globalThis as { gpu?: WEBGL_lose_context };
      page.gpu ??= canvas.getContext("webgl2")!.getExtension("WEBGL_lose_context")!;
      if (event === "lost") page.gpu.loseContext();
      else page.gpu.restoreContext();
      await happened;
    }, event);
  }

  /** Closes the page and opens the game in a new page. Saved games and other stored data remain. */
  async reopen(): Promise<Game> {
    const game = await Game.prepare({}, this);
    await game.openTitle();
    return game;
  }
}
