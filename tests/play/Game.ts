import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from "playwright-core";
import { type PreviewServer, preview } from "vite";
import { messageBox, type Rect } from "../../game/geometry";
import { chromiumArguments, findChromium } from "../../tools/chromium.mjs";

/** The names that the game publishes on its page, as far as the tests read them. */
interface GamePage {
  SceneManager: {
    scene: {
      sceneDocument?: { items: { name: string } };
      layoutName?: string;
      loading: boolean;
      layout?: object | null;
    } | null;
  };
  GameManager: { backlog: { message: string }[]; tempSettings: { skip: boolean } };
  Graphics: { frozen: boolean; frameCount: number; stopped: boolean; shownUploads: number; update(): void };
  /** Runs so many frames as fast as the machine can. */
  stepFrames(count: number): Promise<void>;
}

/** What the search for a text on the screen reads of an object. */
interface Placed {
  visible?: boolean;
  /** What a text reads like; the lines are those of a text with codes. */
  behavior?: {
    shownText?: string;
    renderedLines?: { content: { code: string | null; value: string }[] }[] | null;
  };
  dstRect?: { x: number; y: number; width: number; height: number };
  origin?: { x: number; y: number };
  subObjects: (Placed | null)[];
}

const SMALL_WINDOW = { width: 640, height: 360 };
const MAX_FRAMES = 3000;
const MAX_TAPS = 400;
/** What a screen needs to fade in. */
const SETTLE_FRAMES = 40;

let browser: Browser | undefined;
let server: PreviewServer | undefined;

/** Serves the built game (`dist`, or the setting GAME_FOLDER) and starts a browser for all games of a test file. */
export async function startPlaying(): Promise<void> {
  server = await preview({
    build: { outDir: process.env.GAME_FOLDER ?? "dist" },
    preview: { port: 0, host: "127.0.0.1" },
    logLevel: "error",
  });
  browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArguments });
}

export async function stopPlaying(): Promise<void> {
  await browser?.close();
  await server?.close();
}

/** A button of the story's message box, on the screen. */
export function boxButton(name: keyof typeof messageBox.buttons): Rect {
  const { buttons, picture } = messageBox;
  const { x, y, ...size } = buttons[name];
  return { x: picture.x + x, y: picture.y + y, ...size };
}

/**
 * The built game in a real browser, played by taps at game coordinates (1280 × 720). Time is frames that the test
 * steps, so a minute of play takes seconds.
 */
export class Game {
  /** Console errors and failures of the page; a test looks at them at its end. */
  readonly errors: string[] = [];

  private constructor(
    readonly page: Page,
    readonly context: BrowserContext,
  ) {}

  static async open(device: BrowserContextOptions = {}, last?: Game): Promise<Game> {
    const context = last?.context ?? (await browser!.newContext({ viewport: SMALL_WINDOW, ...device }));
    const game = new Game(await context.newPage(), context);
    await last?.page.close();
    game.page.on("console", (message) => {
      if (message.type() === "error") game.errors.push(message.text());
    });
    game.page.on("pageerror", (error) => game.errors.push(error.stack ?? error.message));
    await game.page.addInitScript(takeOverClock);
    await game.start();
    return game;
  }

  /** Loads the page and waits for the title. */
  async start(): Promise<void> {
    await this.page.goto(server!.resolvedUrls!.local[0]);
    await this.arrive("Title Screen");
  }

  /** Waits until a scene stands on the screen, ready for taps. */
  async arrive(name: string): Promise<void> {
    await this.until(`"${name}"`, isOpen, name);
    await this.frames(SETTLE_FRAMES);
  }

  /** The same player comes back: everything but the stored data is gone. */
  async reopen(): Promise<Game> {
    return Game.open({}, this);
  }

  async frames(count: number): Promise<void> {
    await this.page.evaluate((frames) => (globalThis as unknown as GamePage).stepFrames(frames), count);
  }

  /** Steps until something holds; fails with its name after 50 seconds of game time. */
  async until<T>(name: string, condition: (argument: T) => unknown, argument?: T): Promise<void> {
    for (let frame = 0; frame < MAX_FRAMES; frame += 5) {
      if (await this.page.evaluate(condition as (argument: unknown) => unknown, argument)) return;
      await this.frames(5);
    }
    throw new Error(`${name} did not come; the game is in ${await this.scene()}, ${this.errors.join("\n")}`);
  }

  async tap(x: number, y: number): Promise<void> {
    const { width, height } = this.page.viewportSize()!;
    const scale = Math.min(width / 1280, height / 720);
    const { mouse } = this.page;
    await mouse.move((width - 1280 * scale) / 2 + x * scale, (height - 720 * scale) / 2 + y * scale);
    await this.frames(2);
    await mouse.down();
    await this.frames(2);
    await mouse.up();
    await this.frames(2);
  }

  /** Taps the middle of a button. */
  press({ x, y, width, height }: Rect): Promise<void> {
    return this.tap(x + width / 2, y + height / 2);
  }

  /** Taps the middle of a text that stands on the screen, as a player finds it. */
  async tapText(text: string): Promise<void> {
    const place = await this.page.evaluate(findText, text);
    if (!place) throw new Error(`"${text}" is not on the screen`);
    await this.tap(place.x, place.y);
  }

  /** Rushes through the story until something holds, as a player who knows it. Each scene ends the skipping. */
  async skipUntil<T>(name: string, condition: (argument: T) => unknown, argument?: T): Promise<void> {
    for (let round = 0; round < MAX_TAPS; round++) {
      if (await this.page.evaluate(condition as (argument: unknown) => unknown, argument)) return;
      if (!(await this.page.evaluate(isSkipping))) await this.press(boxButton("skip"));
      await this.frames(20);
    }
    throw new Error(`${name} did not come; the last message was "${await this.lastMessage()}"`);
  }

  /** Rushes on to a menu and takes the row with this text. */
  async choose(text: string): Promise<void> {
    await this.skipUntil(`the choice "${text}"`, findText, text);
    await this.frames(SETTLE_FRAMES);
    await this.tapText(text);
  }

  hasText(text: string): Promise<boolean> {
    return this.page.evaluate(findText, text).then(Boolean);
  }

  /** Reads on, a tap for each message, until a text stands on the screen. */
  async readUntil(text: string): Promise<void> {
    for (let taps = 0; taps < MAX_TAPS; taps++) {
      if (await this.hasText(text)) return;
      await this.tap(640, 650);
      await this.frames(10);
    }
    throw new Error(`"${text}" did not come; the last message was "${await this.lastMessage()}"`);
  }

  /** The name of the scene document or layout on the screen. */
  scene(): Promise<string | undefined> {
    return this.page.evaluate(() => {
      const { scene } = (globalThis as unknown as GamePage).SceneManager;
      return scene?.sceneDocument?.items.name ?? scene?.layoutName;
    });
  }

  /** What was said last. */
  lastMessage(): Promise<string | undefined> {
    return this.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.backlog.at(-1)?.message);
  }
}

/** Whether a scene stands on the screen, ready for taps. */
function isOpen(name: string): boolean {
  const { SceneManager, Graphics } = globalThis as unknown as GamePage;
  const scene = SceneManager?.scene;
  const isNamed = scene?.sceneDocument?.items.name === name || scene?.layoutName === name;
  return isNamed && !scene.loading && Boolean(scene.layout) && !Graphics.frozen;
}

/** Whether these words are part of a message of the running scene. */
export function wasSaid(words: string): boolean {
  const { backlog } = (globalThis as unknown as GamePage).GameManager;
  return backlog.some(({ message }) => message.includes(words));
}

function isSkipping(): boolean {
  return (globalThis as unknown as GamePage).GameManager.tempSettings.skip;
}

/** Where the middle of a visible text is, in game coordinates. */
function findText(text: string): { x: number; y: number } | null {
  const read = ({ behavior }: Placed) =>
    behavior?.renderedLines
      ?.map(({ content }) => content.map(({ code, value }) => (code === null ? value : "")).join(""))
      .join("\n") ?? behavior?.shownText;
  const search = (object: Placed | null): { x: number; y: number } | null => {
    if (!object || object.visible === false) return null;
    const { dstRect, origin } = object;
    if (dstRect && read(object) === text) {
      return {
        x: (origin?.x ?? 0) + dstRect.x + dstRect.width / 2,
        y: (origin?.y ?? 0) + dstRect.y + dstRect.height / 2,
      };
    }
    for (const child of object.subObjects) {
      const found = search(child);
      if (found) return found;
    }
    return null;
  };
  return search((globalThis as unknown as GamePage).SceneManager.scene as unknown as Placed);
}

/**
 * Frames come when the test asks for them; between two of them loading goes on. Only the last one is drawn into the
 * window, which spares a software GPU most of its work.
 */
function takeOverClock(): void {
  let callbacks: FrameRequestCallback[] = [];
  let now = 0;
  let isShown = true;
  globalThis.requestAnimationFrame = (callback) => callbacks.push(callback);
  const context = WebGL2RenderingContext.prototype;
  const { drawElements } = context;
  context.drawElements = function (...drawing) {
    if (isShown || this.getParameter(this.FRAMEBUFFER_BINDING)) drawElements.apply(this, drawing);
  };
  const channel = new MessageChannel();
  const pause = () =>
    new Promise((resolve) => {
      channel.port1.onmessage = resolve;
      channel.port2.postMessage(null);
    });
  const page = globalThis as unknown as GamePage;
  // The game draws nothing while its picture stays the same, and does not know that the window lacks it.
  const show = () => {
    isShown = true;
    if (page.Graphics) page.Graphics.shownUploads = -1;
  };
  page.stepFrames = async (count) => {
    isShown = false;
    for (let frame = 1; frame <= count; frame++) {
      if (frame === count) show();
      now += 1000 / 60;
      const current = callbacks;
      callbacks = [];
      for (const callback of current) callback(now);
      await pause();
      if (!isShown && page.Graphics?.stopped) {
        show();
        page.Graphics.update();
      }
    }
  };
}
