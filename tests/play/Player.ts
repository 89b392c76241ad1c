import { messageBox, type Rect } from "../../game/geometry";
import { until } from "../until";
import { findText, type GamePage, isSceneLoading, isSceneReady, isSkipping } from "./inPage";

/** Methods that `Player` needs to control a browser's page. Playwright's `Page` and `WebDriverPage` have them. */
export interface PlayedPage {
  evaluate<Result, Argument>(
    run: (argument: Argument) => Result | Promise<Result>,
    argument?: Argument,
  ): Promise<Result>;
  viewportSize(): { width: number; height: number } | null;
  mouse: {
    move(x: number, y: number): Promise<void>;
    down(): Promise<void>;
    up(): Promise<void>;
  };
}

const MAX_TAPS = 400;
/** Number of frames after which a new screen has faded in. */
const FADE_IN_FRAMES = 40;

/** Returns the area of a button in the story's message box, in game coordinates. */
export function messageBoxButton(name: keyof typeof messageBox.buttons): Rect {
  const { buttons, picture } = messageBox;
  const { x, y, ...size } = buttons[name];
  return { x: picture.x + x, y: picture.y + y, ...size };
}

/**
 * Plays the game by taps at points in game coordinates (1280 × 720). Frames of the game run only when a test requests
 * them, and as fast as possible, so a minute of play takes seconds.
 */
export class Player<Page extends PlayedPage = PlayedPage> {
  /** Console errors and uncaught exceptions of the page. Only `Game` records them. */
  readonly errors: string[] = [];

  constructor(readonly page: Page) {}

  /** Runs frames until the scene or layout with this name has faded in and reacts to taps. */
  async waitForScene(name: string): Promise<void> {
    await this.until(`"${name}"`, isSceneReady, name);
    await this.runFrames(FADE_IN_FRAMES);
  }

  async runFrames(count: number): Promise<void> {
    await this.page.evaluate((frames) => (globalThis as unknown as GamePage).stepFrames(frames), count);
  }

  /**
   * Runs frames until `condition` returns something truthy in the page. If this does not happen, the error contains
   * `description` and the state of the game.
   */
  async until<T>(description: string, condition: (argument: T) => unknown, argument?: T): Promise<void> {
    const findOrRunFrames = async (): Promise<unknown> => {
      const found = await this.page.evaluate(condition as (argument: unknown) => unknown, argument);
      if (!found) await this.runFrames(5);
      return found;
    };
    await until(findOrRunFrames, async () => `${description}; ${await this.describeState()}`);
  }

  /** Returns the current scene, the last message and the page's errors, for the message of an error. */
  private async describeState(): Promise<string> {
    const isLoading = await this.page.evaluate(isSceneLoading);
    const scene = `the current scene is "${await this.sceneName()}"${isLoading ? ", which is still loading" : ""}`;
    return [`${scene}; the last message is "${await this.lastMessage()}"`, ...new Set(this.errors)].join(
      "\n",
    );
  }

  /** Runs frames until the current scene has loaded its files. */
  private waitForLoading(): Promise<void> {
    const isLoaded = (): boolean => !(globalThis as unknown as GamePage).SceneManager.scene?.loading;
    return this.until("the end of loading", isLoaded);
  }

  async tap(x: number, y: number): Promise<void> {
    const { width, height } = this.page.viewportSize()!;
    const scale = Math.min(width / 1280, height / 720);
    const { mouse } = this.page;
    await mouse.move((width - 1280 * scale) / 2 + x * scale, (height - 720 * scale) / 2 + y * scale);
    await this.runFrames(2);
    await mouse.down();
    await this.runFrames(2);
    await mouse.up();
    await this.runFrames(2);
  }

  /** Taps the centre of a button. */
  tapButton({ x, y, width, height }: Rect): Promise<void> {
    return this.tap(x + width / 2, y + height / 2);
  }

  /** Taps the centre of a visible text. */
  async tapText(text: string): Promise<void> {
    const center = await this.page.evaluate(findText, text);
    if (!center) throw new Error(`"${text}" is not on the screen`);
    await this.tap(center.x, center.y);
  }

  /**
   * Skips through the story until `condition` returns something truthy in the page. Taps the skip button again whenever
   * skip mode has ended, for example after a change of scene.
   */
  async skipUntil<T>(description: string, condition: (argument: T) => unknown, argument?: T): Promise<void> {
    for (let round = 0; round < MAX_TAPS; round++) {
      if (await this.page.evaluate(condition as (argument: unknown) => unknown, argument)) return;
      if (!(await this.page.evaluate(isSkipping))) await this.tapButton(messageBoxButton("skip"));
      await this.runFrames(20);
      await this.waitForLoading();
    }
    throw new Error(`${description} did not appear; ${await this.describeState()}`);
  }

  /** Skips to the choice that has a row with this text, and taps the row. */
  async skipAndChoose(text: string): Promise<void> {
    await this.skipUntil(`the choice "${text}"`, findText, text);
    await this.runFrames(FADE_IN_FRAMES);
    await this.tapText(text);
  }

  hasText(text: string): Promise<boolean> {
    return this.page.evaluate(findText, text).then(Boolean);
  }

  /** Taps to continue the story until `text` is visible. */
  async readUntil(text: string): Promise<void> {
    for (let taps = 0; taps < MAX_TAPS; taps++) {
      if (await this.hasText(text)) return;
      await this.tap(640, 650);
      await this.runFrames(10);
      await this.waitForLoading();
    }
    throw new Error(`"${text}" did not appear; ${await this.describeState()}`);
  }

  /** Returns the name of the current scene. For a scene that consists only of a layout, returns the layout's name. */
  sceneName(): Promise<string | undefined> {
    return this.page.evaluate(() => {
      const scene = (globalThis as unknown as Partial<GamePage>).SceneManager?.scene;
      return scene?.sceneDocument?.items.name ?? scene?.layoutName;
    });
  }

  /** Returns the text of the last entry in the message log. */
  lastMessage(): Promise<string | undefined> {
    return this.page.evaluate(
      () => (globalThis as unknown as Partial<GamePage>).GameManager?.backlog?.at(-1)?.message,
    );
  }
}
