import type { ScreenName } from "../names/scenes";
import type { Steps } from "./command";

/** A menu of the game, such as the title screen. The engine runs it like a scene. */
export interface GameScreen {
  readonly name: ScreenName;
  readonly order: number;
  readonly steps: Steps;
  /** Parent menu in the tree of documents. If omitted, the parent is the chapter "In-Game UI". */
  readonly parent?: ScreenName;
}
