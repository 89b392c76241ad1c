import { isGameData } from "../namespaces";
import { GameManager } from "../services";
import { dataFields } from "./dataFields";
import { ObjectManager } from "./ObjectManager";

/**
 * Reads and writes the property that a path leads to. The path may come from a saved game, so only the game's own data
 * can be reached; anything else counts as missing.
 */
export interface PropertyAccess {
  /** Returns the value of the property, or undefined if a part of the path is missing. */
  get(object: unknown): unknown;
  /** Sets the property. Does nothing if the object that contains it is missing. */
  set(object: unknown, value: unknown): void;
}

const ROOT = /^(?:o|\$[\w-]+)(?=[.[]|$)/;
const STEP = /\.([A-Za-z_$][\w$]*)|\[(\d+)\]|\["([^"]*)"\]|\['([^']*)'\]/y;
/** Properties that lead to the engine's classes instead of the game's data. */
export const FORBIDDEN_NAMES = new Set(["__proto__", "prototype", "constructor"]);

const accessByPath = new Map<string, PropertyAccess>();

/**
 * Parses a path such as `o.parent.visible`, `$tempFields.slot` or `$musicSlider.controls[1].text`: a root, then names
 * after dots, and indexes or names in brackets. Returns null for any other text.
 */
export function resolvePropertyPath(path: string | null | undefined): PropertyAccess | null {
  if (!path) return null;
  const known = accessByPath.get(path);
  if (known) return known;
  const root = ROOT.exec(path)?.[0];
  const steps = root ? parseSteps(path, root.length) : null;
  if (!root || !steps) return null;
  const access = createPropertyAccess(createRootReader(root, steps), steps);
  accessByPath.set(path, access);
  return access;
}

/**
 * Returns a function that finds the root of a path: `o` is the function's argument, `$tempFields` and `$dataFields` are
 * data of the game and of the screen, and any other name is the id of an object.
 */
function createRootReader(root: string, steps: string[]): (object: unknown) => unknown {
  if (root === "o") return (object) => object;
  if (root === "$tempFields") return () => GameManager.tempFields;
  if (root !== "$dataFields") return () => ObjectManager.current?.objectById(root.slice(1));
  // Do not check the first field of `$dataFields` with `isGameData`: paths may use the services in `$dataFields`, such
  // as the database.
  const field = steps.length > 1 ? steps.shift() : undefined;
  return () => (field === undefined ? dataFields : dataFields?.[field]);
}

function parseSteps(path: string, start: number): string[] | null {
  const steps: string[] = [];
  let position = start;
  while (position < path.length) {
    STEP.lastIndex = position;
    const match = STEP.exec(path);
    const step = match?.slice(1).find((part) => part !== undefined);
    if (step === undefined || FORBIDDEN_NAMES.has(step)) return null;
    steps.push(step);
    position = STEP.lastIndex;
  }
  return steps;
}

const gameValueOrUndefined = (value: unknown): unknown => (isGameData(value) ? value : undefined);

function createPropertyAccess(readRoot: (object: unknown) => unknown, steps: string[]): PropertyAccess {
  const last = steps.at(-1);
  const stepsToOwner = steps.slice(0, -1);
  const readSteps = (object: unknown, names: string[]): unknown => {
    let value = readRoot(object);
    for (const name of names) {
      if (value === null || value === undefined) return undefined;
      value = gameValueOrUndefined((value as Record<string, unknown>)[name]);
    }
    return value;
  };
  return {
    get: (object) => readSteps(object, steps),
    set(object, value) {
      if (last === undefined) return;
      const owner = readSteps(object, stepsToOwner);
      if (owner !== null && typeof owner === "object") (owner as Record<string, unknown>)[last] = value;
    },
  };
}
