/*
 * Covers both outcomes of `resolvePropertyPath`: null for a text that is no valid path, and
 * otherwise an accessor that reads undefined and writes nothing when a step is missing or leaves
 * the game's data. The first cases share `control`, so none of them may change it.
 */
import { describe, expect, it } from "vitest";
import { Object_Base } from "../objects/Object_Base";
import { ObjectManager } from "./ObjectManager";
import { resolvePropertyPath } from "./propertyPath";

const control = {
  text: "a",
  parent: { visible: true, controls: [{ text: "b" }, { text: "c" }] },
  /** Object of the browser, which a path must not reach. */
  address: new URL("https://example.com/#here"),
  run: () => "run",
};

describe("resolvePropertyPath", () => {
  it.each([
    ["o", control],
    ["o.parent.visible", true],
    ["o.parent.controls[1].text", "c"],
    ['o["parent"].controls[0].text', "b"],
    ["o.missing.text", undefined],
    ["$slider.text", undefined],
    ["o.address", undefined],
    ["o.address.hash", undefined],
    ["o.run.name", undefined],
  ])("%s reads %j", (path, value) => {
    expect(resolvePropertyPath(path)?.get(control)).toBe(value);
  });

  it("writes a property and ignores missing ones", () => {
    const target = { parent: { opacity: 255 } };
    resolvePropertyPath("o.parent.opacity")?.set(target, 0);
    resolvePropertyPath("o.missing.opacity")?.set(target, 0);
    expect(target).toEqual({ parent: { opacity: 0 } });
    // The path parses, but the URL does not count as game data, so the write finds no owner and
    // the hash stays.
    resolvePropertyPath("o.address.hash")?.set(control, "there");
    expect(control.address.hash).toBe("#here");
  });

  it.each(["myTextField", "my-field"])("finds the object that currently has the id %s", (id) => {
    // Resolved once, before either object exists: the accessor has to look up the id at each read,
    // or it would miss the second object.
    const path = resolvePropertyPath(`$${id}.text`);
    const manager = new ObjectManager();
    ObjectManager.current = manager;
    for (const text of ["first", "second"]) {
      manager.add(Object.assign(new Object_Base(), { id, text }));
      expect(path?.get(control)).toBe(text);
    }
  });

  it("cannot reach other global variables", () => {
    Object.assign(globalThis, { $PARAMS: { uid: "own" } });
    // `$PARAMS` is taken as the id of an object, not as the global of that name.
    resolvePropertyPath("$PARAMS.uid")?.set(control, "crafted");
    expect(globalThis).toMatchObject({ $PARAMS: { uid: "own" } });
    expect(resolvePropertyPath("$PARAMS.uid")?.get(control)).toBeUndefined();
  });

  // "ox.y" fails because a dot, a bracket or the end must follow the root `o`; "o.run()" fails at
  // the parenthesis, which starts no step.
  it.each([
    "",
    "text",
    "o.",
    "o.a b",
    "o.constructor.name",
    "o.__proto__.x",
    'o["__proto__"]',
    "o.run()",
    "ox.y",
  ])("returns null for %j", (path) => {
    expect(resolvePropertyPath(path)).toBeNull();
  });
});
