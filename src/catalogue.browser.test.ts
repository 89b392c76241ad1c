import { expect, it } from "vitest";
import { openTestInterface } from "../tests/testInterface";
import { ObjectCodec } from "./engine/platform/ObjectCodec";
import { ObjectCodecContext } from "./engine/platform/ObjectCodecContext";
import { classNameOf, gs, ui, vn } from "./namespaces";
import { Graphics, SceneManager } from "./services";

/** What lives as long as the page, and the two classes that are saved in a form of their own. */
const exceptions =
  /Manager|Optimizer|Storage|Resource|Input$|^Graphics|^Renderer|^Bitmap$|^Object_ImageMapHotspot$/;

function comeBack(object: object): object {
  const seeds = (): unknown[] => [Graphics.viewport, SceneManager];
  const context = new ObjectCodecContext(seeds(), []);
  const root = ObjectCodec.encode(object, context);
  const store = JSON.parse(JSON.stringify(context.encodedObjectStore));
  return ObjectCodec.decode(root, new ObjectCodecContext(seeds(), store)) as object;
}

it("has only classes that a saved game can build again, without arguments", () => {
  openTestInterface();
  const faults: string[] = [];
  for (const [name, type] of Object.entries({ ...gs, ...vn, ...ui }) as [string, unknown][]) {
    if (typeof type !== "function" || !/^class\b/.test(`${type}`) || exceptions.test(name)) continue;
    try {
      const object = new (type as new () => object)();
      if (classNameOf(comeBack(object) ?? object) !== classNameOf(object))
        faults.push(`${name}: another class`);
      const numbers = Object.values(object).filter((value) => typeof value === "number");
      if (!numbers.every(Number.isFinite)) faults.push(`${name}: a number that JSON lacks`);
    } catch (error) {
      faults.push(`${name}: ${error}`);
    }
  }
  expect(faults).toEqual([]);
});
