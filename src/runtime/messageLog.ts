import type { Object_Base } from "../objects/Object_Base";
import { GameManager, SceneManager } from "../services";

/** Returns the open message log. Its control has one of two ids. */
export function findMessageLog(): Object_Base | null {
  return SceneManager.objectById("backlogBox") ?? SceneManager.objectById("backlog");
}

/**
 * Whether the message log covers the current scene. The log of a scene that is itself covered by a menu does not count.
 */
export function isLogOpen(): boolean {
  const log = findMessageLog();
  return log !== null && log.scene === SceneManager.scene;
}

/** Whether the player is skipping through the story. Skipping pauses while the message log is open. */
export function isSkipping(): boolean {
  return GameManager.tempSettings.skip && !isLogOpen();
}
