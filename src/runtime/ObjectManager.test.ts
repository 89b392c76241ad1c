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

it("an id stands for the last object that took it", () => {
  const page = globalThis as { $door?: unknown };
  const [first, second] = [add("first", { id: "door" }), add("second", { id: "door" })];
  expect([manager.objectById("door"), page.$door]).toEqual([second, second]);
  second.dispose();
  expect([manager.objectById("door"), page.$door]).toEqual([first, first]);
  manager.remove(first);
  expect([manager.objectById("door"), "$door" in page]).toEqual([null, false]);
});

it.each(["constructor", "__proto__", "toString"])("the id %s is one like any other", (id) => {
  expect(manager.objectById(id)).toBeNull();
  const object = add("strange", { id, group: id });
  expect([manager.objectById(id), manager.objectsByGroup(id)]).toEqual([object, [object]]);
});

it("the higher order is updated first, equal ones as they came, and who is added on the way in the same frame", () => {
  add("a");
  add("b", { order: 5 }, () => updated.length === 1 && add("late", { order: 9 }));
  add("c");
  add("idle", { active: false });
  manager.update();
  expect(updated).toEqual(["b", "a", "c", "late"]);
  manager.update();
  expect(updated.slice(4)).toEqual(["late", "b", "a", "c"]);
});

it("who is disposed on the way is not updated any more, and holds nobody else up", () => {
  const doomed = add("doomed");
  add("last");
  add("first", { order: 1 }, () => doomed.dispose());
  manager.update();
  expect([updated, manager.objects.length]).toEqual([["first", "last"], 2]);
});

it("an object stays in its group when it moves into a container, and leaves it when it is disposed", () => {
  const [on, off] = [add("on", { group: "switch" }), add("off", { group: "switch" })];
  manager.remove(on);
  expect(manager.objectsByGroup("switch")).toEqual([on, off]);
  off.dispose();
  expect(manager.objectsByGroup("switch")).toEqual([on]);
  on.group = "lamp";
  expect([manager.objectsByGroup("switch"), manager.objectsByGroup("lamp")]).toEqual([[], [on]]);
});

it("everything is disposed, though each object leaves the list that is walked", () => {
  const objects = ["a", "b", "c"].map((id) => add(id, { id }));
  manager.disposeObjects();
  expect(objects.every(({ disposed }) => disposed)).toBe(true);
});
