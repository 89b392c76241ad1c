/*
 * Checks the order in which an emitter calls its listeners, and what happens when listeners change
 * during an event, a scene change or loading. Handlers write names to the shared `received` list,
 * which is fresh for every test along with the emitter.
 */
import { beforeEach, expect, it } from "vitest";
import { CallBack } from "../engine/platform/CallBack";
import { Component_EventEmitter, type Delivery } from "./Component_EventEmitter";

let emitter: Component_EventEmitter;
let received: string[];

beforeEach(() => {
  emitter = new Component_EventEmitter();
  received = [];
});

const receive = (name: string) => () => received.push(name);

it("an event reaches the highest priority first, then the topmost owner, but no hidden owner", () => {
  const [low, high, hidden] = [{ rIndex: 2 }, { rIndex: 7 }, { rIndex: 9, visible: false }];
  emitter.on("tap", receive("low"), null, low);
  emitter.on("tap", receive("high"), null, high);
  emitter.on("tap", receive("component of high"), null, { object: high });
  // Its owner is invisible during the first event, so the handler is not called, but `once` still
  // uses the listener up. That is why "hidden" is missing from the second event too.
  emitter.once("tap", receive("hidden"), null, hidden);
  emitter.on("tap", receive("modal"), null, low, 2);
  emitter.emit("tap");
  expect(received).toEqual(["modal", "high", "component of high", "low"]);
  // No listener is added here, yet the order changes from 7 before 2 to 8 before 7, because an
  // outermost `emit` sorts every time.
  low.rIndex = 8;
  hidden.visible = true;
  emitter.emit("tap");
  expect(received.slice(4)).toEqual(["modal", "low", "high", "component of high"]);
});

it("a handler that sets breakChain stops only this event", () => {
  const stop = (event: Delivery): void => {
    event.breakChain = true;
  };
  emitter.on("tap", receive("under"));
  const observer = emitter.on("tap", stop, null, null, 1);
  const data = {};
  emitter.emit("tap", null, data);
  // `emit` fills in the caller's own object and resets `breakChain` at the end, so the same object
  // could be emitted again.
  expect([received, data]).toEqual([[], { breakChain: false, handler: observer, sender: null, data: null }]);
  emitter.off("tap", observer);
  emitter.emit("tap");
  expect(received).toEqual(["under"]);
});

it("a listener that is removed or added during an event is removed or added after it", () => {
  const owner = {};
  // Runs first, as neither owner has an `rIndex` and sorting keeps the order of registration. The
  // removal is only marked, and the loop's count was fixed before "added" arrived.
  emitter.once("tap", () => {
    emitter.offByOwner("tap", owner);
    emitter.on("tap", receive("added"));
  });
  emitter.on("tap", receive("removed"), null, owner);
  emitter.emit("tap");
  expect(received).toEqual(["removed"]);
  emitter.emit("tap");
  expect(received).toEqual(["removed", "added"]);
  expect(emitter.checkForOwner("tap", owner)).toBe(false);
});

it("a new scene removes all listeners except those of the objects that it keeps", () => {
  const [kept, old] = [{}, {}];
  emitter.on("tap", receive("old"), null, old);
  emitter.on("tap", receive("kept"), null, kept);
  emitter.clearExcept([kept]);
  emitter.emit("tap");
  expect(received).toEqual(["kept"]);
});

it("a game that was saved during an event keeps only the named handlers", () => {
  emitter.on("tap", receive("function"));
  const listener = { receive: (_event: Delivery, name: string) => received.push(name) };
  emitter.on("tap", CallBack("receive", listener, "always"));
  emitter.once("tap", CallBack("receive", listener, "once"));
  // Imitates a save made in the middle of an event. If restoring did not reset the counter, it
  // would never return to 0, and "once" would be received twice.
  emitter.isEmitting = 1;
  emitter.onDataBundleRestore();
  emitter.emit("tap");
  emitter.emit("tap");
  expect(received).toEqual(["always", "once", "always"]);
});
