import { isGameData } from "../namespaces";
import { GameManager } from "../services";
import { dataFields } from "./dataFields";
import { ObjectManager } from "./ObjectManager";

/**
 * Reads and writes what a path names, starting at the object that is handed in. The text may come from a saved game, so
 * whatever is not the game's own counts as absent.
 */
export interface PropertyAccess {
  /** Nothing when a link on the way is absent. */
  get(object: unknown): unknown;
  /** Writes nothing when a link on the way is absent. */
  set(object: unknown, value: unknown): void;
}

const ROOT = /^(?:o|\$[\w-]+)(?=[.[]|$)/;
const STEP = /\.([A-Za-z_$][\w$]*)|\[(\d+)\]|\["([^"]*)"\]|\['([^']*)'\]/y;
/** Fields that would reach the classes of the engine instead of their data. */
export const FORBIDDEN_NAMES = new Set(["__proto__", "prototype", "constructor"]);

const accessByPath = new Map<string, PropertyAccess>();

/**
 * Resolves a path such as `o.parent.visible`, `$tempFields.slot` or `$musicSlider.controls[1].text`: a root, then
 * names behind points and entries in brackets. A text of any other form gives `null`. Each text is read once.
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

/** Reads the data of the screen or of the running game, or the object that an id names at the moment. */
function createRootReader(root: string, steps: string[]): (object: unknown) => unknown {
  if (root === "o") return (object) => object;
  if (root === "$tempFields") return () => GameManager.tempFields;
  if (root !== "$dataFields") return () => ObjectManager.current?.objectById(root.slice(1));
  // A screen means what it names there to be found, such as the game's database.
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
  const walk = (object: unknown, way: string[]): unknown => {
    let value = readRoot(object);
    for (const step of way) {
      if (value === null || value === undefined) return undefined;
      value = gameValueOrUndefined((value as Record<string, unknown>)[step]);
    }
    return value;
  };
  return {
    get: (object) => walk(object, steps),
    set(object, value) {
      if (last === undefined) return;
      const owner = walk(object, stepsToOwner);
      if (owner !== null && typeof owner === "object") (owner as Record<string, unknown>)[last] = value;
    },
  };
}
