import { gs } from "../namespaces";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import { RecordManager, ResourceLoader } from "../services";
import type { CommonEventRecord } from "./records";

/** Whether an event starts by itself. */
export function isAutomatic({ startCondition }: CommonEventRecord): boolean {
  return startCondition === 1;
}

/** One object for each common event of the database, folders included, by their places and by the ids of the records. */
export function createCommonEvents(): Object_CommonEvent[] {
  const events = RecordManager.commonEventsArray.map((record) => {
    if (isAutomatic(record) && record.autoPreload) {
      ResourceLoader.loadEventCommandsGraphics(record.commands);
    }
    const event = new gs.Object_CommonEvent();
    event.record = record;
    event.rid = record.index;
    return event;
  });
  return Object.assign(events, Object.fromEntries(events.map((event) => [event.rid, event])));
}
