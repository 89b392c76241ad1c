import { type Browser, type CDPSession, chromium, type Page } from "playwright-core";
import { saveMenu, titleScreen } from "../../game/geometry";
import { serveGame } from "../../tests/play/Game";
import { type GamePage, installFrameStepping, isSceneReady } from "../../tests/play/inPage";
import { messageBoxButton, Player } from "../../tests/play/Player";
import { chromiumArguments, findChromium } from "../chromium.mjs";
import { measureHeap } from "./measureHeap";

/** Longest acceptable times on a cheap phone in milliseconds, and the acceptable growth of the memory in megabytes. */
const targets = {
  "first tap at the title": 1200,
  "change of scene": 700,
  "stall during the change": 50,
  "opening the log": 30,
  "opening the save menu": 50,
  saving: 30,
  "a story menu appears": 16,
  "memory after ten changes": 0.1,
};
type Moment = keyof typeof targets;
type ReportValue = (moment: Moment, value: number) => void;

const PLAYS = 3;
const REPETITIONS_PER_PLAY = 3;
const CPU_SLOWDOWN = 6;
const phone = { viewport: { width: 800, height: 360 }, deviceScaleFactor: 1.5 };
/**
 * The connection "Fast 4G" of the browsers' developer tools: latency in milliseconds, throughput in bytes per second.
 */
const mobileNetwork = {
  offline: false,
  latency: 165,
  downloadThroughput: 1_012_500,
  uploadThroughput: 168_750,
};
/** Time in which a fast reader reads a message. */
const READING_MS = 400;

interface WatchedPage extends GamePage {
  isSceneReady: typeof isSceneReady;
  longestFrame: number;
  longestTask: number;
}

/**
 * Records how long the longest animation frame callback and the longest browser task take, in milliseconds. Browsers
 * report only tasks of at least 50 ms.
 */
function recordLongestFrames(): void {
  const page = globalThis as unknown as WatchedPage;
  const request = globalThis.requestAnimationFrame;
  page.longestFrame = page.longestTask = 0;
  globalThis.requestAnimationFrame = (callback) =>
    request((now) => {
      const start = performance.now();
      callback(now);
      page.longestFrame = Math.max(page.longestFrame, performance.now() - start);
    });
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) page.longestTask = Math.max(page.longestTask, duration);
  }).observe({ type: "longtask" });
}

/** Returns the milliseconds from the start of the page until the title screen reacts to taps. */
function measureTimeToTitle(): Promise<number> {
  const page = globalThis as unknown as WatchedPage;
  return new Promise((resolve) => {
    const poll = () => (page.isSceneReady("Title Screen") ? resolve(performance.now()) : setTimeout(poll, 5));
    poll();
  });
}

/** Runs frames until a scene is ready, and returns the milliseconds that this took. */
async function measureTimeToScene(name: string): Promise<number> {
  const page = globalThis as unknown as WatchedPage;
  const start = performance.now();
  while (!page.isSceneReady(name)) await page.stepFrames(1);
  return performance.now() - start;
}

/** Plays from the title screen to the first menu of the story, and reports the measured times. */
class Play extends Player<Page> {
  constructor(
    page: Page,
    private readonly session: CDPSession,
    private readonly reportValue: ReportValue,
  ) {
    super(page);
  }

  async playAndMeasure(): Promise<void> {
    await this.page.evaluate(measureTimeToScene, "Title Screen");
    await this.tapButton(titleScreen.buttons.start);
    await this.waitForScene("Prologue");
    await this.readTo("Alarm bunyi.");
    await this.measureSceneChange();
    await this.readTo("Pagi. Nama saya Steven.");
    for (let time = 0; time < REPETITIONS_PER_PLAY; time++) await this.measureOpeningLog();
    for (let time = 0; time < REPETITIONS_PER_PLAY; time++) await this.measureSaving();
    await this.measureLongestFrame("a story menu appears", async () => {
      await this.tap(640, 650);
      await this.runFrames(40);
    });
    const before = await measureHeap(this.session);
    for (let change = 0; change < 10; change += 2) await this.measureSaving();
    this.reportValue("memory after ten changes", (await measureHeap(this.session)) - before);
  }

  private async readTo(beginning: string): Promise<void> {
    while (!(await this.lastMessage())?.startsWith(beginning)) {
      await this.page.waitForTimeout(READING_MS);
      await this.tap(640, 650);
      await this.runFrames(10);
    }
    await this.runFrames(120);
  }

  private async measureSceneChange(): Promise<void> {
    await this.page.evaluate(() => {
      (globalThis as unknown as WatchedPage).longestTask = 0;
    });
    await this.tap(640, 650);
    this.reportValue("change of scene", await this.page.evaluate(measureTimeToScene, "Scene 1"));
    // Include the next frames in the measurement, because the scene creates its interface in them.
    await this.runFrames(30);
    const stall = await this.page.evaluate(() => (globalThis as unknown as WatchedPage).longestTask);
    this.reportValue("stall during the change", stall);
  }

  private async measureOpeningLog(): Promise<void> {
    await this.measureLongestFrame("opening the log", () => this.tapButton(messageBoxButton("log")));
    await this.runFrames(10);
    await this.tap(640, 300);
    await this.runFrames(10);
  }

  private async measureSaving(): Promise<void> {
    await this.measureLongestFrame("opening the save menu", () => this.tapButton(messageBoxButton("save")));
    await this.waitForScene("Save Menu");
    // A player needs at least this time to choose a save slot.
    await this.page.waitForTimeout(1000);
    await this.measureLongestFrame("saving", () => this.tapButton(saveMenu.buttons.slot3));
    await this.tapButton(saveMenu.buttons.back);
    await this.waitForScene("Scene 1");
  }

  /** Reports the duration of the longest frame while `act` runs. */
  private async measureLongestFrame(moment: Moment, act: () => Promise<void>): Promise<void> {
    await this.page.evaluate(() => {
      (globalThis as unknown as WatchedPage).longestFrame = 0;
    });
    await act();
    this.reportValue(
      moment,
      await this.page.evaluate(() => (globalThis as unknown as WatchedPage).longestFrame),
    );
  }
}

/** Opens the game on a simulated slow phone. The page runs `scripts` before its own scripts. */
async function openGameOnSlowPhone(browser: Browser, address: string, scripts: (() => void)[]) {
  const context = await browser.newContext(phone);
  const page = await context.newPage();
  for (const script of scripts) await page.addInitScript(script);
  await page.addInitScript(`globalThis.isSceneReady = ${isSceneReady}`);
  const session = await context.newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: CPU_SLOWDOWN });
  await session.send("Network.emulateNetworkConditions", mobileNetwork);
  await page.goto(address, { waitUntil: "commit" });
  return { context, page, session };
}

async function measureOnePlay(browser: Browser, address: string, reportValue: ReportValue): Promise<void> {
  // This page runs without `installFrameStepping`, which would delay the start by 40 ms on a slow phone.
  const title = await openGameOnSlowPhone(browser, address, []);
  reportValue("first tap at the title", await title.page.evaluate(measureTimeToTitle));
  await title.context.close();
  const { context, page, session } = await openGameOnSlowPhone(browser, address, [
    installFrameStepping,
    recordLongestFrames,
  ]);
  await new Play(page, session, reportValue).playAndMeasure();
  await context.close();
}

/** Measures how long a player of the built game waits, and prints the median and the shortest time for each moment. */
export async function measureWaitingTimes(): Promise<void> {
  const values = new Map<Moment, number[]>();
  const server = await serveGame();
  const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArguments });
  try {
    for (let play = 0; play < PLAYS; play++) {
      await measureOnePlay(browser, server.resolvedUrls!.local[0], (moment, value) => {
        values.set(moment, [...(values.get(moment) ?? []), value]);
      });
    }
  } finally {
    await browser.close();
    await server.close();
  }
  console.log(
    `\nProcessor ${CPU_SLOWDOWN} times slower, mobile connection: median (shortest), and the limit for a good value`,
  );
  for (const [moment, limit] of Object.entries(targets)) {
    const sorted = values.get(moment as Moment)!.sort((a, b) => a - b);
    const [unit, digits] = limit < 1 ? ["MB", 2] : ["ms", 0];
    const [median, least] = [sorted[sorted.length >> 1], sorted[0]].map((value) => value.toFixed(digits));
    console.log(`${moment.padEnd(26)} ${median.padStart(6)} (${least}) ${unit}, limit: ${limit}`);
  }
}
