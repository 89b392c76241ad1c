/*
 * Checks that an object graph comes back intact from encoding and decoding, and that crafted
 * records cannot bring back excluded fields, unregistered classes or unwanted calls. Well-formed
 * data takes the whole way through `saveObject`, whose result is a function that loads the copy.
 * Crafted records skip encoding: they go straight into an `ObjectCodecContext`, and decoding
 * starts at the reference to index 0. The classes must be registered before the first test, and
 * restored heroes report to a list that the tests share.
 */
import { beforeAll, describe, expect, it, vi } from "vitest";
import { saveObject } from "../../../tests/testSaving";
import { gs, register, registerUnsaved } from "../../namespaces";
import { CallBack } from "./CallBack";
import { ObjectCodec } from "./ObjectCodec";
import { ObjectCodecContext } from "./ObjectCodecContext";

class Hero {
  /**
   * Applies in both directions: a restored hero has the value that the constructor sets, whatever
   * the original or the record contained.
   */
  static objectCodecBlackList = ["secret"];
  name = "unnamed";
  friends: unknown[] = [];
  secret = "from the constructor";
  onGreet: ((...args: unknown[]) => unknown) | null = null;
  greet(...args: unknown[]): unknown[] {
    return [this.name, ...args];
  }
  /**
   * Runs when the name is already restored; otherwise the list would contain "unnamed".
   */
  onDataBundleRestore(): void {
    restored.push(this.name);
  }
}

/**
 * Saved in another unit than it has in memory, so that skipping either conversion shows: a worth
 * of 3 is stored as 300 cents and divided back to 3.
 */
class Coin {
  constructor(readonly worth = 0) {}
  static toDataBundle({ worth }: Coin): Record<string, unknown> {
    return { cents: worth * 100 };
  }
  static fromDataBundle({ cents }: { cents: number }): Coin {
    return new Coin(cents / 100);
  }
}

/**
 * Every restored hero adds to this list, in later tests too. A test that checks it has to empty it
 * first.
 */
let restored: string[] = [];

beforeAll(() => register("gs", { Hero, Coin }));

describe("ObjectCodec", () => {
  it("restores a graph with its classes, cycles and shared references", () => {
    restored = [];
    const anna = Object.assign(new Hero(), { name: "Anna", secret: "told" });
    // Anna appears twice to test shared references, and she refers back to Bert to close a cycle.
    // The undefined entry comes back as null.
    const bert = Object.assign(new Hero(), { name: "Bert", friends: [anna, anna, null, undefined] });
    anna.friends = [bert];
    const [copy] = saveObject([anna, new Coin(3), { plain: true }])() as [Hero];
    const friend = copy.friends[0] as Hero;
    expect(copy).toBeInstanceOf(Hero);
    expect(friend.friends).toEqual([copy, copy, null, null]);
    // `toEqual` would also accept an equal duplicate, so identity needs its own check.
    expect(friend.friends[0]).toBe(copy);
    expect(copy.secret).toBe("from the constructor");
    // Each object is notified once, the deepest first.
    expect(restored).toEqual(["Bert", "Anna"]);
  });

  it("saves the record that `toDataBundle` returns", () => {
    expect(saveObject([new Coin(3)])()).toEqual([new Coin(3)]);
  });

  it("restores a record without a prototype as a plain one", () => {
    const record = Object.assign(Object.create(null), { plain: true });
    expect(saveObject([record])()).toEqual([{ plain: true }]);
  });

  it("restores named handlers with the restored objects, and other functions as empty ones", () => {
    const hero = Object.assign(new Hero(), { name: "Anna" });
    hero.onGreet = CallBack("greet", hero, 0);
    const copy = saveObject({ hero, other: (): unknown => "alive" })();
    // Renaming the copy shows which hero the handler is bound to: the original would still answer
    // "Anna". The stored argument 0 follows those of the call.
    copy.hero.name = "Copy";
    expect(copy.hero.onGreet?.("hello")).toEqual(["Copy", "hello", 0]);
    expect(copy.other()).toBeUndefined();
  });

  it("restores classes that a host page has added to a namespace, and finds renamed methods", () => {
    class Dragon extends Hero {
      static formerHandlers = { hiss: "greet" };
    }
    Object.assign(gs, { Dragon });
    // The own `hiss` returns an empty text, so the expected greeting can only come from `greet`,
    // to which `formerHandlers` leads.
    const dragon = Object.assign(new Dragon(), { name: "Smoke", hiss: () => "" });
    dragon.onGreet = CallBack("hiss", dragon);
    const copy = saveObject(dragon)();
    expect(copy).toBeInstanceOf(Dragon);
    expect(copy.onGreet?.("hello")).toEqual(["Smoke", "hello"]);
  });

  it("ignores a saved field that its class excludes", () => {
    const crafted = [{ $class: "Hero", $ns: "gs", name: "Anna", secret: "crafted" }];
    const hero = ObjectCodec.decode("$$qzr_obj_ref 0", new ObjectCodecContext([], crafted)) as Hero;
    expect([hero.name, hero.secret]).toEqual(["Anna", "from the constructor"]);
  });

  it("replaces live objects by their counterparts when loading", () => {
    const stage = { old: true };
    const newStage = { old: false };
    expect(saveObject({ stage }, [stage])([newStage]).stage).toBe(newStage);
    const context = new ObjectCodecContext();
    // With the stage already at index 0, the encoded array gets index 1 and contains just a
    // reference to the stage.
    context.decodedObjectStore.push(stage);
    ObjectCodec.encode([stage], context);
    expect(context.encodedObjectStore[1]).toEqual(["$$qzr_obj_ref 0"]);
  });

  it.each(["$$qzr_obj_ref 0", "$$qzr_text $$qzr_obj_ref 1", "say $$qzr_obj_ref 0", "$$qzr_obj_ref"])(
    "restores the text %j as text",
    (text) => {
      expect(saveObject({ text })()).toEqual({ text });
    },
  );

  it("never creates an unregistered class or a service", () => {
    const report = vi.spyOn(console, "error").mockImplementation(() => {});
    class Stranger {
      value = 1;
    }
    // Being derived from a registered class is not enough; the class itself must be registered.
    class Heroine extends Hero {}
    class Keeper {}
    registerUnsaved("gs", { Keeper });
    const copies = saveObject([new Stranger(), new Heroine(), new Keeper()])();
    expect(copies.map((copy) => copy.constructor)).toEqual([Object, Object, Object]);
    expect(report).toHaveBeenCalledTimes(3);
    // Names the service directly in a record, since encoding would not produce one.
    const named = new ObjectCodecContext([], [{ $class: "Keeper", $ns: "gs" }]);
    expect(ObjectCodec.decode("$$qzr_obj_ref 0", named)).not.toBeInstanceOf(Keeper);
  });

  it.each([
    ["a text instead of a method", { source: "alert(1)", $ns: "constructor" }],
    ["the constructor of functions", { $qzr_cb: true, name: "constructor", object: "$$qzr_obj_ref 2" }],
    ["a built-in method", { $qzr_cb: true, name: "__defineGetter__", object: "$$qzr_obj_ref 1" }],
    ["a method of a function", { $qzr_cb: true, name: "call", object: "$$qzr_obj_ref 2" }],
    ["a field of a record", { $qzr_cb: true, name: "run", object: "$$qzr_obj_ref 3" }],
  ])("runs nothing for a stored handler that names %s", (_, handler) => {
    // References count from 0: the handler under test, a hero, a function, a record with a `run`
    // field and a valid handler for `greet`. If `run` were followed, the call would return an
    // array that starts with "unnamed" instead of undefined.
    const records: Record<string, unknown>[] = [
      { $class: "Function", ...handler, data: "alert(1)" },
      { $class: "Hero", $ns: "gs" },
      { $class: "Function", $ns: null, source: "" },
      { $class: "Object", run: "$$qzr_obj_ref 4", constructor: { $name: "Hero" } },
      { $class: "Function", $qzr_cb: true, name: "greet", object: "$$qzr_obj_ref 1" },
    ];
    const decoded = ObjectCodec.decode("$$qzr_obj_ref 0", new ObjectCodecContext([], records));
    expect((decoded as (...args: unknown[]) => unknown)("alert(1)", () => "run")).toBeUndefined();
  });
});
