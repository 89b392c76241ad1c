import type { Game } from "./Game";

export type Point = readonly [x: number, y: number];

export const phone = {
  viewport: { width: 844, height: 390 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  userAgent:
    "Mozilla/5.0 (Linux; Android 14; K) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/131.0.0.0 Mobile Safari/537.36",
};

/** Real fingers on the screen, each with a name of its own, at game coordinates. Places beside the picture are allowed. */
export class Fingers {
  private readonly touches = new Map<string, Point>();

  private constructor(
    private readonly game: Game,
    private readonly send: (type: string, touchPoints: object[]) => Promise<unknown>,
  ) {}

  static async of(game: Game): Promise<Fingers> {
    const session = await game.context.newCDPSession(game.page);
    return new Fingers(game, (type, touchPoints) =>
      session.send("Input.dispatchTouchEvent", { type, touchPoints } as never),
    );
  }

  /** Sets a finger down or moves it. */
  async touch(name: string, place: Point): Promise<void> {
    const type = this.touches.has(name) ? "touchMove" : "touchStart";
    this.touches.set(name, place);
    await this.send(type, this.touchPoints());
  }

  /** Lifts one of them, or all, one after the other: the thumb first. */
  async lift(name?: string): Promise<void> {
    const lifted = name ? this.touchPoints(name) : [];
    if (name) this.touches.delete(name);
    else this.touches.clear();
    await this.send("touchEnd", lifted);
  }

  /** A tap that stays on the screen for so many frames. */
  async tap(place: Point, frames: number): Promise<void> {
    await this.touch("thumb", place);
    await this.game.runFrames(frames);
    await this.lift();
    await this.game.runFrames(3);
  }

  async tapWithTwoFingers([x, y]: Point, frames: number): Promise<void> {
    await this.touch("thumb", [x, y]);
    await this.game.runFrames(frames % 2);
    await this.touch("other", [x < 640 ? x + 100 : x - 100, y]);
    await this.game.runFrames(frames);
    await this.lift();
    await this.game.runFrames(3);
  }

  async drag(from: Point, to: Point, frames: number): Promise<void> {
    await this.touch("thumb", from);
    for (const part of [0.3, 0.6, 1]) {
      await this.game.runFrames(frames);
      await this.touch("thumb", [from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part]);
    }
    await this.game.runFrames(frames);
    await this.lift();
    await this.game.runFrames(3);
  }

  private touchPoints(only?: string): object[] {
    const { width, height } = this.game.page.viewportSize()!;
    const scale = Math.min(width / 1280, height / 720);
    const fingers = [...this.touches].filter(([name]) => !only || name === only);
    return fingers.map(([name, [x, y]]) => ({
      id: name === "thumb" ? 1 : 2,
      x: (width - 1280 * scale) / 2 + x * scale,
      y: (height - 720 * scale) / 2 + y * scale,
    }));
  }
}
