import type { Component_EventEmitter } from "../../components/Component_EventEmitter";
import type { NamedHandler } from "../../engine/platform/CallBack";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";

/** Takes out what earlier commands have asked to be called back for, whoever ran them. Other listeners stay. */
export function dropCallback<Events extends object>(
  events: Component_EventEmitter<Events>,
  eventName: keyof Events & string,
  method: keyof Component_CommandInterpreter,
): void {
  for (const observer of events.handlers[eventName]?.flat() ?? []) {
    if ((observer.handler as Partial<NamedHandler>).funcName === method) events.off(eventName, observer);
  }
}
