import { beforeEach, expect, it } from "vitest";
import { Object_Base } from "../objects/Object_Base";
import { ObjectManager } from "./ObjectManager";

let manager: ObjectManager;
let updated: string[];

class TestObject extends Object_Base {
  constructor(
    readonly name: string,
    private readonly onUpdate = () => {},
  ) {
    super();
  }

  override update(): void {
    updated.push(this.name);
    this.onUpdate();
  }
}

function add(name: string, fields: Partial<Object_Base> = {}, onUpdate?: () => void): TestObject {
  const object = Object.assign(new TestObject(name, onUpdate), fields);
  manager.add(object);
  return object;
}

beforeEach(() => {
  manager = new ObjectManager();
  ObjectManager.current = manager;
  updated = [];
});

it("an id refers to the last object that has it", () => {
  const page = globalThis as { $door?: unknown };
  const [first, second] = [add("first", { id: "door" }), add("second", { id: "door" })];
  expect([manager.objectById("door"), page.$door]).toEqual([second, second]);
  second.dispose();
  expect([manager.objectById("door"), page.$door]).toEqual([first, first]);
  manager.remove(first);
  expect([manager.objectById("door"), "$door" in page]).toEqual([null, false]);
});

it.each(["constructor", "__proto__", "toString"])("%s can be used as an id", (id) => {
  expect(manager.objectById(id)).toBeNull();
  const object = add("strange", { id, group: id });
  expect([manager.objectById(id), manager.objectsByGroup(id)]).toEqual([object, [object]]);
});

it("objects are updated from the highest to the lowest order, and new ones in the same frame", () => {
  add("a");
  add("b", { order: 5 }, () => updated.length === 1 && add("late", { order: 9 }));
  add("c");
  add("idle", { active: false });
  manager.update();
  expect(updated).toEqual(["b", "a", "c", "late"]);
  manager.update();
  expect(updated.slice(4)).toEqual(["late", "b", "a", "c"]);
});

it("an object that is disposed during an update is skipped, and all others are updated", () => {
  const doomed = add("doomed");
  add("last");
  add("first", { order: 1 }, () => doomed.dispose());
  manager.update();
  expect([updated, manager.objects.length]).toEqual([["first", "last"], 2]);
});

it("an object stays in its group when it is removed from the manager, and leaves it when it is disposed", () => {
  const [on, off] = [add("on", { group: "switch" }), add("off", { group: "switch" })];
  manager.remove(on);
  expect(manager.objectsByGroup("switch")).toEqual([on, off]);
  off.dispose();
  expect(manager.objectsByGroup("switch")).toEqual([on]);
  on.group = "lamp";
  expect([manager.objectsByGroup("switch"), manager.objectsByGroup("lamp")]).toEqual([[], [on]]);
});

it("disposeObjects disposes all objects, although each one removes itself from the list", () => {
  const objects = ["a", "b", "c"].map((id) => add(id, { id }));
  manager.disposeObjects();
  expect(objects.every(({ disposed }) => disposed)).toBe(true);
});
