import type { Object_Base } from "../objects/Object_Base";
import { GameManager, SceneManager } from "../services";

/** The log of past messages, by whichever of its names. */
export function findMessageLog(): Object_Base | null {
  return SceneManager.objectById("backlogBox") ?? SceneManager.objectById("backlog");
}

/** Whether the log covers the scene that is shown. Under a menu, one may wait with its scene. */
export function isLogOpen(): boolean {
  const log = findMessageLog();
  return log !== null && log.scene === SceneManager.scene;
}

/** Whether the player rushes through the story. What the log covers waits. */
export function isSkipping(): boolean {
  return GameManager.tempSettings.skip && !isLogOpen();
}
