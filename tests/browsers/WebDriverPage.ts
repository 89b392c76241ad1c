/*
 * Drives a page by translating calls for mouse, size, scripts and screenshots into WebDriver
 * commands. `resize` relies on `evaluate` to measure the window and to wait for the new size.
 * Mouse moves and button changes are sent one action at a time through `movePointer`.
 */
import type { PlayedPage } from "../play/Player";
import { until } from "../until";
import type { WebDriverBrowser } from "./WebDriverBrowser";

interface Outcome {
  value?: unknown;
  error?: string;
}

type Evaluate = PlayedPage["evaluate"];

/** Page of a browser that is controlled through WebDriver, with the methods that `Player` needs. */
export class WebDriverPage implements PlayedPage {
  /**
   * Stays 0 x 0 until the first `resize` has finished.
   */
  private size = { width: 0, height: 0 };

  readonly mouse = {
    move: (x: number, y: number) =>
      this.movePointer({ type: "pointerMove", x: Math.round(x), y: Math.round(y) }),
    down: () => this.movePointer({ type: "pointerDown", button: 0 }),
    up: () => this.movePointer({ type: "pointerUp", button: 0 }),
  };

  constructor(private readonly browser: WebDriverBrowser) {}

  async open(address: string): Promise<void> {
    await this.browser.send("Navigate", { url: address });
  }

  viewportSize(): { width: number; height: number } {
    return this.size;
  }

  /** Resizes the window so that the page inside the window's borders and bars gets this size. */
  async resize({ width, height }: { width: number; height: number }): Promise<void> {
    // If the window is 16 wider and 90 higher than the page, a page of 800 x 600 needs a window of
    // 816 x 690.
    const borders = await this.evaluate(() => [outerWidth - innerWidth, outerHeight - innerHeight]);
    await this.browser.send("SetWindowRect", { width: width + borders[0], height: height + borders[1] });
    const hasSize = ([width, height]: number[]) => innerWidth === width && innerHeight === height;
    await until(() => this.evaluate(hasSize, [width, height]));
    this.size = { width, height };
  }

  evaluate: Evaluate = async (run, argument) => {
    // `run` is inserted as source text and runs in the browser, so it can't use variables from its
    // surroundings, only `argument`.
    const script = `
      const [argument, done] = arguments;
      // Firefox runs this script with a global object of its own. Use the page's instead.
      const globalThis = window.wrappedJSObject ?? window;
      Promise.resolve(argument).then(${run}).then((value) => done({ value }), (error) => done({ error: String(error) }));`;
    const outcome = (await this.browser.send("ExecuteAsyncScript", {
      script,
      args: [argument ?? null],
    })) as Outcome;
    if (outcome.error) throw new Error(outcome.error);
    return outcome.value as never;
  };

  async screenshot(): Promise<Buffer> {
    return Buffer.from((await this.browser.send("TakeScreenshot")) as string, "base64");
  }

  private async movePointer(action: object): Promise<void> {
    // The constant `id` lets the browser keep the pointer's position and pressed button between
    // commands, so a drag can span several calls.
    const pointer = { type: "pointer", id: "mouse", parameters: { pointerType: "mouse" }, actions: [action] };
    await this.browser.send("PerformActions", { actions: [pointer] });
  }
}
