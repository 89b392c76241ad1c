import { beforeEach, expect, it } from "vitest";
import { CallBack } from "../engine/platform/CallBack";
import { Component_EventEmitter, type Delivery } from "./Component_EventEmitter";

let emitter: Component_EventEmitter;
let heard: string[];

beforeEach(() => {
  emitter = new Component_EventEmitter();
  heard = [];
});

const hear = (name: string) => () => heard.push(name);

it("tells the highest priority first, then whoever is drawn on top, and nobody who is hidden", () => {
  const [low, high, hidden] = [{ rIndex: 2 }, { rIndex: 7 }, { rIndex: 9, visible: false }];
  emitter.on("tap", hear("low"), null, low);
  emitter.on("tap", hear("high"), null, high);
  emitter.once("tap", hear("hidden"), null, hidden);
  emitter.on("tap", hear("modal"), null, low, 2);
  emitter.emit("tap");
  expect(heard).toEqual(["modal", "high", "low"]);
  low.rIndex = 8;
  hidden.visible = true;
  emitter.emit("tap");
  expect(heard.slice(3)).toEqual(["modal", "low", "high"]);
});

it("stops where somebody breaks the chain, for this time", () => {
  const keep = (event: Delivery): void => {
    event.breakChain = true;
  };
  emitter.on("tap", hear("under"));
  const keeper = emitter.on("tap", keep, null, null, 1);
  const data = {};
  emitter.emit("tap", null, data);
  expect([heard, data]).toEqual([[], { breakChain: false, handler: keeper, sender: null, data: null }]);
  emitter.off("tap", keeper);
  emitter.emit("tap");
  expect(heard).toEqual(["under"]);
});

it("lets everybody hear an event to its end, and leaves out from the next on who has gone", () => {
  const owner = {};
  emitter.once("tap", () => {
    emitter.offByOwner("tap", owner);
    emitter.on("tap", hear("newcomer"));
  });
  emitter.on("tap", hear("leaver"), null, owner);
  emitter.emit("tap");
  expect(heard).toEqual(["leaver"]);
  emitter.emit("tap");
  expect(heard).toEqual(["leaver", "newcomer"]);
  expect(emitter.checkForOwner("tap", owner)).toBe(false);
});

it("keeps of a saved game's listeners those that have a name", () => {
  emitter.on("tap", hear("function"));
  const listener = { hear: (_event: Delivery, name: string) => heard.push(name) };
  emitter.on("tap", CallBack("hear", listener, "handler with a name"));
  emitter.onDataBundleRestore();
  emitter.emit("tap");
  expect(heard).toEqual(["handler with a name"]);
});
