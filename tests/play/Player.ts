import { messageBox, type Rect } from "../../game/geometry";
import { until } from "../until";
import { findText, type GamePage, isSceneReady, isSkipping } from "./inPage";

/** What a player needs of a browser's page, whoever drives it. */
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
/** What a screen needs to fade in. */
const SETTLE_FRAMES = 40;

/** A button of the story's message box, on the screen. */
export function messageBoxButton(name: keyof typeof messageBox.buttons): Rect {
  const { buttons, picture } = messageBox;
  const { x, y, ...size } = buttons[name];
  return { x: picture.x + x, y: picture.y + y, ...size };
}

/**
 * Plays the game in a page by taps at game coordinates (1280 × 720). Time is frames that the test steps, so a minute
 * of play takes seconds.
 */
export class Player<Page extends PlayedPage = PlayedPage> {
  /** Console errors and failures of the page; a test looks at them at its end. */
  readonly errors: string[] = [];

  constructor(readonly page: Page) {}

  /** Waits until a scene stands on the screen, ready for taps. */
  async waitForScene(name: string): Promise<void> {
    await this.until(`"${name}"`, isSceneReady, name);
    await this.runFrames(SETTLE_FRAMES);
  }

  async runFrames(count: number): Promise<void> {
    await this.page.evaluate((frames) => (globalThis as unknown as GamePage).stepFrames(frames), count);
  }

  /** Steps until something holds: files take as long as they take, however fast the frames are stepped. */
  async until<T>(name: string, condition: (argument: T) => unknown, argument?: T): Promise<void> {
    const look = async (): Promise<unknown> => {
      const found = await this.page.evaluate(condition as (argument: unknown) => unknown, argument);
      if (!found) await this.runFrames(5);
      return found;
    };
    await until(look, () => [name, ...this.errors].join("\n"));
  }

  /** What is being loaded needs time that no frame takes. */
  private waitForLoading(): Promise<void> {
    const isLoaded = (): boolean => !(globalThis as unknown as GamePage).SceneManager.scene?.loading;
    return this.until("what is being loaded", isLoaded);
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

  /** Taps the middle of a button. */
  tapButton({ x, y, width, height }: Rect): Promise<void> {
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
      if (!(await this.page.evaluate(isSkipping))) await this.tapButton(messageBoxButton("skip"));
      await this.runFrames(20);
      await this.waitForLoading();
    }
    throw new Error(`${name} did not come; the last message was "${await this.lastMessage()}"`);
  }

  /** Rushes on to a menu and takes the row with this text. */
  async skipAndChoose(text: string): Promise<void> {
    await this.skipUntil(`the choice "${text}"`, findText, text);
    await this.runFrames(SETTLE_FRAMES);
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
      await this.runFrames(10);
      await this.waitForLoading();
    }
    throw new Error(`"${text}" did not come; the last message was "${await this.lastMessage()}"`);
  }

  /** The name of the scene document or layout on the screen. */
  sceneName(): Promise<string | undefined> {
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
