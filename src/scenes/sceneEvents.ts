import { CallBack } from "../engine/platform/CallBack";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import { isAutomatic } from "../runtime/commonEvents";
import { GameManager, SceneManager } from "../services";
import type { Component_GameSceneBehavior } from "./Component_GameSceneBehavior";

/**
 * Adds the automatic and parallel common events to the current scene, or the saved events of a loaded game. Events that
 * are already in the scene do not change.
 */
export function addCommonEvents(behavior: Component_GameSceneBehavior): void {
  const { sceneData, commonEventContainer, interpreter } = behavior.object;
  const saved = sceneData.commonEvents;
  // Automatic common events pause the scene's commands, unless the commands were running when the game was saved.
  const canPauseCommands = !saved || !interpreter.isRunning;
  (saved ?? GameManager.commonEvents).forEach((event, index) => {
    if (!event || commonEventContainer.subObjects.includes(event)) return;
    if (!saved && (!startsAutomatically(event) || pausesWaitingScene(event))) return;
    // Remove the event from its previous scene without changing the indexes of the other events there.
    event.parent?.eraseObject(event.parent.subObjects.indexOf(event));
    commonEventContainer.setObject(event, index);
    // Saved events already have the listeners that `pauseSceneDuringEvent` adds.
    if (!saved) pauseSceneDuringEvent(event, behavior);
    if (canPauseCommands && event.behavior.automaticRun?.isRunning) event.events.emit("start", event);
  });
}

function startsAutomatically({ record }: Object_CommonEvent): boolean {
  return record !== null && (isAutomatic(record) || Boolean(record.parallel));
}

/**
 * Whether a running common event pauses a scene that waits under a menu. Such an event must stay in the waiting scene.
 * In the menu, the event would pause the menu's commands too.
 */
function pausesWaitingScene({ record, behavior, parent }: Object_CommonEvent): boolean {
  if (record?.parallel || !behavior.automaticRun?.isRunning) return false;
  return SceneManager.previousScenes.some((scene) => scene === parent?.parent);
}

/**
 * Makes a scene pause its commands while an automatic common event is running. Parallel events do not pause the
 * commands.
 */
function pauseSceneDuringEvent(
  { events, record }: Object_CommonEvent,
  behavior: Component_GameSceneBehavior,
): void {
  const scene = behavior.object;
  events.offByOwner("start", scene);
  events.offByOwner("finish", scene);
  if (record?.parallel) return;
  events.on("start", CallBack("onAutoCommonEventStart", behavior), null, scene);
  events.on("finish", CallBack("onAutoCommonEventFinish", behavior), null, scene);
}
