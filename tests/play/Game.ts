import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Locator,
  type Page,
} from "playwright-core";
import { type Connect, type PreviewServer, preview } from "vite";
import { chromiumArguments, findChromium } from "../../tools/chromium.mjs";
import { findBuiltGame } from "./builtGame";
import { freezeTimeDuringFrames, type GamePage, installFrameStepping, recordNotices } from "./inPage";
import { Player } from "./Player";

const SMALL_WINDOW = { width: 640, height: 360 };

let browser: Browser | undefined;
let server: PreviewServer | undefined;

const passRequest: Connect.NextHandleFunction = (_request, _response, next) => next();

/** Serves the built game. `respond` may change a request or answer it. */
export async function serveGame(respond = passRequest): Promise<PreviewServer> {
  const configurePreviewServer = (server: PreviewServer) => void server.middlewares.use(respond);
  return preview({
    plugins: [{ name: "respond", configurePreviewServer }],
    build: { outDir: findBuiltGame() },
    preview: { port: 0, host: "127.0.0.1" },
    logLevel: "error",
  });
}

/** Serves the game and starts a browser for all games of a test file. */
export async function startServerAndBrowser(): Promise<void> {
  server = await serveGame();
  browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArguments, timeout: 0 });
}

export async function stopServerAndBrowser(): Promise<void> {
  // The last page may still be waiting for files that its test has changed.
  for (const context of browser?.contexts() ?? []) await context.unrouteAll({ behavior: "ignoreErrors" });
  await browser?.close();
  await server?.close();
}

/** The built game in a real Chromium. */
export class Game extends Player<Page> {
  private constructor(
    page: Page,
    readonly context: BrowserContext,
  ) {
    super(page);
  }

  static async open(device: BrowserContextOptions = {}, last?: Game): Promise<Game> {
    const context = last?.context ?? (await browser!.newContext({ viewport: SMALL_WINDOW, ...device }));
    context.setDefaultTimeout(0);
    const game = new Game(await context.newPage(), context);
    await last?.page.close();
    game.page.on("console", (message) => {
      if (message.type() === "error") game.errors.push(message.text());
    });
    game.page.on("pageerror", (error) => game.errors.push(error.stack ?? error.message));
    for (const script of [installFrameStepping, freezeTimeDuringFrames, recordNotices])
      await game.page.addInitScript(script);
    await game.openTitle();
    return game;
  }

  /** Loads the page and waits for the title. */
  async openTitle(): Promise<void> {
    await this.page.goto(server!.resolvedUrls!.local[0]);
    await this.waitForScene("Title Screen");
  }

  /** Waits for the next thing that the game tells over its picture. */
  async waitForNotice(): Promise<string | null> {
    await this.until("a notice", () => (globalThis as unknown as GamePage).notices.length);
    return this.page.evaluate(() => (globalThis as unknown as GamePage).notices.shift()!);
  }

  /** Touches something that loads the page anew. */
  async tapAndWaitForReload(notice: Locator): Promise<void> {
    await Promise.all([this.page.waitForEvent("load"), notice.tap()]);
  }

  /** Takes the GPU from the page, or gives it back, and waits until the page has heard of it. */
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

  /** The same player comes back: everything but the stored data is gone. */
  async reopen(): Promise<Game> {
    return Game.open({}, this);
  }
}
