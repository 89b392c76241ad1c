import type { ScreenName } from "../names/scenes";
import type { Steps } from "./command";

/** One of the game's own menus. It is played like a scene. */
export interface GameScreen {
  readonly name: ScreenName;
  readonly order: number;
  readonly steps: Steps;
  /** The screen that it is filed under; without one, the chapter. */
  readonly parent?: ScreenName;
}
