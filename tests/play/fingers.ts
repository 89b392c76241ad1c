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

/** Touches the page with named fingers. All points are in game coordinates, and may be outside the canvas. */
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

  /** Puts a finger on the screen, or moves it if it is already there. */
  async touch(name: string, point: Point): Promise<void> {
    const type = this.touches.has(name) ? "touchMove" : "touchStart";
    this.touches.set(name, point);
    await this.send(type, this.touchPoints());
  }

  /** Lifts the finger with this name, or all fingers if the name is omitted. */
  async lift(name?: string): Promise<void> {
    const lifted = name ? this.touchPoints(name) : [];
    if (name) this.touches.delete(name);
    else this.touches.clear();
    await this.send("touchEnd", lifted);
  }

  /** Taps a point, and keeps the finger on the screen for `frames` frames. */
  async tap(point: Point, frames: number): Promise<void> {
    await this.touch("thumb", point);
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
