/*
 * Creates the registered classes one after the other, changes their plain fields, sends each
 * object through a save and compares the result. Problems are collected as texts instead of
 * stopping at the first one, so a failed run lists all the classes and fields concerned.
 */
import { expect, it } from "vitest";
import { openTestInterface } from "../tests/testInterface";
import { ObjectCodec } from "./engine/platform/ObjectCodec";
import { ObjectCodecContext } from "./engine/platform/ObjectCodecContext";
import { canBeSaved, classNameOf, gs, ui, vn } from "./namespaces";
import { Graphics, SceneManager } from "./services";

/** Classes that cannot be restored without a file, and `Object_ImageMapHotspot`, restored as a plain record. */
const EXCLUDED_CLASSES = /^(Bitmap|Video|Live2DModel|AudioBuffer|AudioBufferStream|Object_ImageMapHotspot)$/;

interface SavedClass {
  new (): Record<string, unknown>;
  objectCodecBlackList?: string[];
  toDataBundle?: unknown;
}

/**
 * Encodes the object, turns the store into JSON text and back as a saved game would, and decodes
 * it with a new context. Both contexts get the same live objects in the same order.
 */
function saveAndLoad(object: object): Record<string, unknown> | null | undefined {
  const liveObjects = (): unknown[] => [Graphics.viewport, SceneManager];
  const context = new ObjectCodecContext(liveObjects(), []);
  const root = ObjectCodec.encode(object, context);
  const store = JSON.parse(JSON.stringify(context.encodedObjectStore));
  return ObjectCodec.decode(root, new ObjectCodecContext(liveObjects(), store)) as Record<string, unknown>;
}

/**
 * Changes all saved numbers, texts and booleans of an object, unless its class has `toDataBundle`. Returns the names of
 * the changed fields.
 */
function changePlainFields(object: Record<string, unknown>, type: SavedClass): string[] {
  // No field is changed for such a class, so the test then compares just the class name.
  if (type.toDataBundle) return [];
  const names = Object.keys(object).filter((name) => !type.objectCodecBlackList?.includes(name));
  return names.filter((name) => {
    const value = object[name];
    // The new value differs from the one the constructor sets, for example 0.5 instead of 0 or `x`
    // instead of an empty text. A field that is missing from the save therefore cannot pass by its
    // default.
    if (typeof value === "number") object[name] = value + 0.5;
    else if (typeof value === "string") object[name] = `${value}x`;
    else if (typeof value === "boolean") object[name] = !value;
    else return false;
    return true;
  });
}

it("every class that can be saved is created without arguments and restored with its fields", () => {
  openTestInterface();
  const faults: string[] = [];
  for (const [name, type] of Object.entries({ ...gs, ...vn, ...ui }) as unknown as [string, SavedClass][]) {
    if (typeof type !== "function" || !canBeSaved(type) || EXCLUDED_CLASSES.test(name)) continue;
    try {
      const object = new type();
      const numbers = Object.values(object).filter((value) => typeof value === "number");
      // JSON writes NaN and the infinities as `null`, so such a number would be lost on loading.
      if (!numbers.every(Number.isFinite)) faults.push(`${name}: has a number that JSON cannot store`);
      const changed = changePlainFields(object, type);
      const restored = saveAndLoad(object);
      if (!restored || classNameOf(restored) !== classNameOf(object))
        faults.push(`${name}: has another class`);
      for (const field of changed) {
        if (restored?.[field] !== object[field]) faults.push(`${name}.${field}: not restored`);
      }
    } catch (error) {
      // An error in the constructor, in encoding or in decoding counts as a fault of this class,
      // and the loop goes on with the next.
      faults.push(`${name}: ${error}`);
    }
  }
  expect(faults).toEqual([]);
});
