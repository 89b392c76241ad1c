import { CallBack } from "../engine/platform/CallBack";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import { isAutomatic } from "../runtime/commonEvents";
import { GameManager, SceneManager } from "../services";
import type { Component_GameSceneBehavior } from "./Component_GameSceneBehavior";

/**
 * Brings the events that run by themselves into the scene that is shown, or those that were saved with it. Events
 * that are here already stay as they are.
 */
export function addCommonEvents(behavior: Component_GameSceneBehavior): void {
  const { sceneData, commonEventContainer, interpreter } = behavior.object;
  const saved = sceneData.commonEvents;
  // The end of another event may have let a saved scene's commands go on beside one that runs.
  const isHeld = !saved || !interpreter.isRunning;
  (saved ?? GameManager.commonEvents).forEach((event, index) => {
    if (!event || commonEventContainer.subObjects.includes(event)) return;
    if (!saved && (!startsAutomatically(event) || pausesWaitingScene(event))) return;
    // The scene that held the event before keeps the numbers of its other events.
    event.parent?.eraseObject(event.parent.subObjects.indexOf(event));
    commonEventContainer.setObject(event, index);
    // Saved events have kept their handlers.
    if (!saved) pauseSceneDuringEvent(event, behavior);
    if (isHeld && event.behavior.automaticRun?.isRunning) event.events.emit("start", event);
  });
}

function startsAutomatically({ record }: Object_CommonEvent): boolean {
  return record !== null && (isAutomatic(record) || Boolean(record.parallel));
}

/** Whether an event has a scene waiting that waits itself under a menu. There it would hold up the menu as well. */
function pausesWaitingScene({ record, behavior, parent }: Object_CommonEvent): boolean {
  if (record?.parallel || !behavior.automaticRun?.isRunning) return false;
  return SceneManager.previousScenes.some((scene) => scene === parent?.parent);
}

/** An automatic event holds the scene's commands while it runs, unless it runs beside them. */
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
