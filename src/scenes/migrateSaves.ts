import type { EncodedObject } from "../engine/platform/ObjectCodecContext";
import { Component_CommandInterpreter } from "../interpreter/Component_CommandInterpreter";
import type { SaveGame } from "../runtime/captureScene";
import { RecordManager } from "../services";
import { Component_MessageBehavior } from "../text/Component_MessageBehavior";

/**
 * Number of backgrounds that had been renamed when save format 3 was introduced. Used for the first saved games of
 * format 3, which do not store this number.
 */
const RENAMES_BEFORE_FORMAT_3 = 6;

/** Returns the saved records with the current names of all backgrounds that were renamed since the game was saved. */
export function migrateBackgroundNames({
  encodedObjectStore,
  format = 0,
  backgroundRenames = format < 3 ? 0 : RENAMES_BEFORE_FORMAT_3,
}: SaveGame): EncodedObject[] {
  const currentNames = new Map<unknown, string>();
  const renames = RecordManager.system.renamedBackgrounds?.slice(backgroundRenames) ?? [];
  // Start with the newest rename, because a new name may itself have been renamed later.
  for (const [before, after] of renames.reverse()) {
    for (const folder of ["", "Graphics/Backgrounds/"])
      currentNames.set(folder + before, currentNames.get(folder + after) ?? folder + after);
  }
  if (currentNames.size === 0) return encodedObjectStore;
  return JSON.parse(JSON.stringify(encodedObjectStore), (_field, value) => currentNames.get(value) ?? value);
}

/** Migrates a loaded object from an earlier save format to the current one. */
export function migrateObject(object: unknown, format = 0): void {
  if (object instanceof Component_MessageBehavior && format < 2) object.said = object.message;
  if (!(object instanceof Component_CommandInterpreter)) return;
  if (format < 1) for (const row of object.waitingFor.choice ?? []) row.variableContext = object.context;
  if (format >= 3) return;
  if (isEventOfSaveButton(object)) object.end();
  else if (isBuildingMenu(object)) object.start();
}

/**
 * Whether an interpreter runs the common event that opened the save menu. Earlier builds sometimes saved this event,
 * and the loaded game then opened the save menu again.
 */
function isEventOfSaveButton(interpreter: Component_CommandInterpreter): boolean {
  const caller = interpreter.caller as Component_CommandInterpreter | null;
  if (!caller || lastCommandId(caller) === "gs.CallCommonEvent") return false;
  return lastCommandId(interpreter) === "gs.PrepareSaveGame";
}

const lastCommandId = (interpreter: Component_CommandInterpreter): string | undefined =>
  interpreter.optimizedCommands()[interpreter.pointer - 1]?.id;

/**
 * Whether a common event was still building a menu when the game was saved. Earlier builds added the buttons one by
 * one. The event no longer contains these commands, so it must start again.
 */
function isBuildingMenu(interpreter: Component_CommandInterpreter): boolean {
  const { context, isRunning, pointer } = interpreter;
  const [event = ""] = String(context.id).split("_");
  if (!isRunning || !RecordManager.commonEvents[event]) return false;
  return pointer <= interpreter.optimizedCommands().findIndex(({ id }) => id === "gs.Idle");
}
