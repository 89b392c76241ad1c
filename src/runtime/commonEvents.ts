import { gs } from "../namespaces";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import { RecordManager, ResourceLoader } from "../services";
import type { CommonEventRecord } from "./records";

export function isAutomatic({ startCondition }: CommonEventRecord): boolean {
  return startCondition === 1;
}

/**
 * Creates the objects of all common events and returns them by index and by record id. Requests the resources of
 * automatic events that have `autoPreload`.
 */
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
