import type { Object_Base } from "../objects/Object_Base";
import { GameManager, SceneManager } from "../services";

/** Finds the open message log under either of its ids. */
export function findMessageLog(): Object_Base | null {
  return SceneManager.objectById("backlogBox") ?? SceneManager.objectById("backlog");
}

/** Whether the message log is open, and not hidden under a menu. */
export function isLogOpen(): boolean {
  const log = findMessageLog();
  return log !== null && log.scene === SceneManager.scene;
}

/** Whether the player is skipping through the story. Skipping pauses while the message log is open. */
export function isSkipping(): boolean {
  return GameManager.tempSettings.skip && !isLogOpen();
}
