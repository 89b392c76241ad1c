import type { Game } from "./Game";

export type Place = readonly [x: number, y: number];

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
  private readonly down = new Map<string, Place>();

  private constructor(
    private readonly game: Game,
    private readonly send: (type: string, points: object[]) => Promise<unknown>,
  ) {}

  static async of(game: Game): Promise<Fingers> {
    const session = await game.context.newCDPSession(game.page);
    return new Fingers(game, (type, touchPoints) =>
      session.send("Input.dispatchTouchEvent", { type, touchPoints } as never),
    );
  }

  /** Sets a finger down or moves it. */
  async put(name: string, place: Place): Promise<void> {
    const type = this.down.has(name) ? "touchMove" : "touchStart";
    this.down.set(name, place);
    await this.send(type, this.points());
  }

  /** Lifts one of them, or all, one after the other: the thumb first. */
  async lift(name?: string): Promise<void> {
    const lifted = name ? this.points(name) : [];
    if (name) this.down.delete(name);
    else this.down.clear();
    await this.send("touchEnd", lifted);
  }

  /** A tap that stays on the screen for so many frames. */
  async tap(place: Place, frames: number): Promise<void> {
    await this.put("thumb", place);
    await this.game.frames(frames);
    await this.lift();
    await this.game.frames(3);
  }

  async tapWithTwo([x, y]: Place, frames: number): Promise<void> {
    await this.put("thumb", [x, y]);
    await this.game.frames(frames % 2);
    await this.put("other", [x < 640 ? x + 100 : x - 100, y]);
    await this.game.frames(frames);
    await this.lift();
    await this.game.frames(3);
  }

  async drag(from: Place, to: Place, frames: number): Promise<void> {
    await this.put("thumb", from);
    for (const part of [0.3, 0.6, 1]) {
      await this.game.frames(frames);
      await this.put("thumb", [from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part]);
    }
    await this.game.frames(frames);
    await this.lift();
    await this.game.frames(3);
  }

  private points(only?: string): object[] {
    const { width, height } = this.game.page.viewportSize()!;
    const scale = Math.min(width / 1280, height / 720);
    const fingers = [...this.down].filter(([name]) => !only || name === only);
    return fingers.map(([name, [x, y]]) => ({
      id: name === "thumb" ? 1 : 2,
      x: (width - 1280 * scale) / 2 + x * scale,
      y: (height - 720 * scale) / 2 + y * scale,
    }));
  }
}
