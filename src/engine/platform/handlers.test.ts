/*
 * Checks the two ways of calling handlers: `CallBack`, which binds a method name and optional data
 * to a target, and `EventEmitter`, which passes data and parameters to its handlers as one object.
 */
import { describe, expect, it, vi } from "vitest";
import { CallBack } from "./CallBack";
import { EventEmitter } from "./EventEmitter";

describe("CallBack", () => {
  const target = { note: (...args: unknown[]) => args };

  it.each([
    [undefined, ["a", "b"]],
    [null, ["a", "b"]],
    [0, ["a", "b", 0]],
    ["", ["a", "b", ""]],
    [false, ["a", "b", false]],
  ])("the data %j is the last argument, unless it is null or undefined", (data, expected) => {
    // Falsy data such as 0 must still arrive, so a plain truth test in `CallBack` would break
    // three of these rows.
    expect(CallBack("note", target, data)("a", "b")).toEqual(expected);
  });

  it("a missing method is logged and does nothing", () => {
    const report = vi.spyOn(console, "error").mockImplementation(() => {});
    expect(CallBack("missing" as "note", target)()).toBeUndefined();
    expect(report).toHaveBeenCalledOnce();
  });
});

it("an emitter calls handlers in order, runs `once` handlers once, and skips those added during the event", () => {
  const emitter = new EventEmitter();
  const calls: unknown[] = [];
  const note = ({ data, params }: { data: string; params: number }) => calls.push(data + params);
  // `late` joins during the first event, so it first runs with 2, after `always`, which was
  // registered earlier.
  emitter.once("step", "once", (event) => {
    note(event);
    emitter.on("step", "late", note);
  });
  emitter.on("step", "always", note);
  emitter.emit("step", 1);
  emitter.emit("step", 2);
  // An event without handlers must not throw.
  emitter.emit("nobody listens");
  expect(calls).toEqual(["once1", "always1", "always2", "late2"]);
});
