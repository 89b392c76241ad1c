import type { EncodedObject } from "../engine/platform/ObjectCodecContext";
import { Component_CommandInterpreter } from "../interpreter/Component_CommandInterpreter";
import type { SaveGame } from "../runtime/captureScene";
import { RecordManager } from "../services";
import { Component_MessageBehavior } from "../text/Component_MessageBehavior";

/** The saved records, in which places that the game has renamed since bear their present names. */
export function withPresentNames({ encodedObjectStore, format = 0 }: SaveGame): EncodedObject[] {
  let records = encodedObjectStore;
  for (const [before, names] of Object.entries(RecordManager.system.renamedBackgrounds ?? {})) {
    if (format >= Number(before)) continue;
    const present = new Map<unknown, string>();
    for (const folder of ["", "Graphics/Backgrounds/"])
      for (const [name, now] of Object.entries(names)) present.set(folder + name, folder + now);
    records = JSON.parse(JSON.stringify(records), (_field, value) => present.get(value) ?? value);
  }
  return records;
}

/** Adds to a loaded object what games of an earlier format do not tell. */
export function migrateObject(object: unknown, format = 0): void {
  if (object instanceof Component_MessageBehavior && format < 2) object.said = object.message;
  if (!(object instanceof Component_CommandInterpreter)) return;
  if (format < 1) for (const row of object.waitingFor.choice ?? []) row.variableContext = object.context;
  if (format >= 3) return;
  if (isEventOfSaveButton(object)) object.end();
  else if (isBuildingMenu(object)) object.start();
}

/**
 * Whether an interpreter runs the event of the button that was tapped to save the game. Earlier builds saved that event
 * as well when the tap came in certain frames: the loaded game then opened the save menu again.
 */
function isEventOfSaveButton(interpreter: Component_CommandInterpreter): boolean {
  const caller = interpreter.caller as Component_CommandInterpreter | null;
  if (!caller || lastCommandId(caller) === "gs.CallCommonEvent") return false;
  return lastCommandId(interpreter) === "gs.PrepareSaveGame";
}

const lastCommandId = (interpreter: Component_CommandInterpreter): string | undefined =>
  interpreter.optimizedCommands()[interpreter.pointer - 1]?.id;

/**
 * Whether a common event was still making what then waits for a tap. Earlier builds made the rows of a menu one after
 * the other: in today's event there is no place among them to go on at.
 */
function isBuildingMenu(interpreter: Component_CommandInterpreter): boolean {
  const { context, isRunning, pointer } = interpreter;
  const [event = ""] = String(context.id).split("_");
  if (!isRunning || !RecordManager.commonEvents[event]) return false;
  return pointer <= interpreter.optimizedCommands().findIndex(({ id }) => id === "gs.Idle");
}
