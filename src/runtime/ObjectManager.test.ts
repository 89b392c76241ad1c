import { beforeEach, describe, expect, it } from "vitest";
import type { Object_Base } from "../objects/Object_Base";
import { resolveGlobal } from "./globalNames";
import { ObjectManager } from "./ObjectManager";

let manager: ObjectManager;
let updated: string[];

function createObject(name: string, fields: Partial<Object_Base> = {}): Object_Base {
  const object = {
    id: null,
    group: null,
    order: 0,
    active: true,
    disposed: false,
    update: () => updated.push(name),
    dispose() {
      object.disposed = true;
      manager.unregisterObject(object);
    },
    ...fields,
  } as unknown as Object_Base;
  return object;
}

beforeEach(() => {
  manager = new ObjectManager();
  updated = [];
});

describe("ObjectManager", () => {
  it("lets an id stand for the last object that took it", () => {
    const [first, second] = [createObject("first", { id: "door" }), createObject("second", { id: "door" })];
    manager.add(first);
    manager.add(second);
    expect([manager.objectById("door"), resolveGlobal("$door")]).toEqual([second, second]);
    second.dispose();
    expect([manager.objectById("door"), resolveGlobal("$door")]).toEqual([first, first]);
    manager.remove(first);
    expect([manager.objectById("door"), resolveGlobal("$door"), "$door" in globalThis]).toEqual([
      null,
      undefined,
      false,
    ]);
  });

  it("updates the higher order first, equal ones as they came, and who is added on the way in the same frame", () => {
    manager.add(createObject("a"));
    manager.add(
      createObject("b", { order: 5, update: () => manager.add(createObject("late", { order: 9 })) }),
    );
    manager.add(createObject("c"));
    manager.add(createObject("idle", { active: false }));
    manager.update();
    expect(updated).toEqual(["a", "c", "late"]);
  });

  it("keeps an object in its group when it moves into a container, and drops it when it is disposed", () => {
    const [on, off] = [createObject("on", { group: "switch" }), createObject("off", { group: "switch" })];
    manager.add(on);
    manager.add(off);
    manager.remove(on);
    expect(manager.objectsByGroup("switch")).toEqual([on, off]);
    off.disposed = true;
    manager.update();
    on.dispose();
    expect([manager.objectsByGroup("switch"), manager.objects]).toEqual([[], []]);
  });

  it("disposes everything, though each object leaves the list that is walked", () => {
    const objects = ["a", "b", "c"].map((id) => createObject(id, { id }));
    for (const object of objects) manager.add(object);
    manager.disposeObjects();
    expect(objects.every(({ disposed }) => disposed)).toBe(true);
  });
});
