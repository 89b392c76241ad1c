import { existsSync, readFileSync } from "node:fs";
import path from "node:path";
import { listProjectFiles } from "./projectFiles";

// Fails if a file in src/ imports from a higher layer or uses a service that its layer must not use, or if files import
// each other in a cycle. Type-only imports are allowed everywhere.

/** Folders of src/, from the lowest layer to the highest. */
const layers = [
  "engine/platform",
  "engine/graphics",
  "engine/audio",
  "runtime",
  "components",
  "animation",
  "text",
  "ui/values",
  "ui/behaviours",
  "objects",
  "ui/framework",
  "interpreter",
  "scenes",
  "ui/definitions",
];
/** Files that every layer may import. */
const sharedFiles = [
  "namespaces.ts",
  "services.ts",
  "components/Component.ts",
  "components/Component_EventEmitter.ts",
];
/** Managers and other services that these layers may use. Layers without an entry may use every service. */
const allowedServices: Record<string, string[]> = {
  "engine/platform": ["$PARAMS", "Graphics"],
  // The graphics and audio layers need the resource manager to restore the pictures and sounds of a saved game.
  "engine/graphics": ["$PARAMS", "Graphics", "Input", "ResourceManager"],
  "engine/audio": ["ResourceManager"],
  components: ["$PARAMS", "Graphics", "Input", "ResourceManager", "GlobalEventManager", "GameManager"],
  animation: ["Graphics", "ResourceManager", "AudioManager", "GameManager"],
};
const root = path.resolve("src");

const files = listProjectFiles(root).filter((file) => file.endsWith(".ts") && !/\.(test|d)\.ts$/.test(file));
const imports = new Map(files.map((file) => [file, findRuntimeImports(file)]));

const errors = [...findWrongImports(), ...findForbiddenServices(), ...findCycles()];
for (const error of errors) console.error(error);
if (errors.length > 0) process.exit(1);
console.log(`layers: ${files.length} files without wrong imports or import cycles`);

/** Returns the files that a file imports, except for type-only imports. */
function findRuntimeImports(file: string): string[] {
  const source = readFileSync(path.join(root, file), "utf8");
  const statements = source.matchAll(/^(?:import|export)\s+(?!type\b)([^;]*?from\s+)?["'](\.[^"']+)["']/gm);
  return [...statements]
    .filter(([, names]) => !names || !/^\{\s*(type\s[^,}]*,?\s*)+\}\s*from/.test(names))
    .map(([, , target]) => resolveImport(path.join(root, path.dirname(file), target)))
    .filter((target) => target !== undefined);
}

function resolveImport(target: string): string | undefined {
  const found = [target, `${target}.ts`].find(
    (candidate) => candidate.endsWith(".ts") && existsSync(candidate),
  );
  return found && path.relative(root, found).split(path.sep).join("/");
}

function layerIndexOf(file: string): number {
  return layers.findIndex((layer) => file.startsWith(`${layer}/`));
}

function findWrongImports(): string[] {
  return files.flatMap((file) =>
    (imports.get(file) ?? [])
      .filter((target) => layerIndexOf(file) >= 0 && !sharedFiles.includes(target))
      .filter((target) => layerIndexOf(target) < 0 || layerIndexOf(target) > layerIndexOf(file))
      .map(
        (target) =>
          `src/${file} must not import ${target}; create its class by name, as in new gs.Thing(), or import its manager from services.ts`,
      ),
  );
}

function findForbiddenServices(): string[] {
  return files.flatMap((file) => {
    const allowed = allowedServices[layers[layerIndexOf(file)]];
    if (!allowed) return [];
    const source = readFileSync(path.join(root, file), "utf8");
    const imported = /^import \{([^}]*)\} from "[./]+\/services"/m.exec(source)?.[1].match(/[$\w]+/g) ?? [];
    return imported
      .filter((name) => name !== "provide" && !allowed.includes(name))
      .map(
        (name) =>
          `src/${file} uses ${name}, which its layer must not use; pass in the needed values from a higher layer`,
      );
  });
}

function findCycles(): string[] {
  const found: string[] = [];
  const done = new Set<string>();
  const visit = (file: string, importers: string[]): void => {
    const start = importers.indexOf(file);
    if (start >= 0) found.push(`import cycle: ${[...importers.slice(start), file].join(" -> ")}`);
    if (start >= 0 || done.has(file)) return;
    for (const target of imports.get(file) ?? []) visit(target, [...importers, file]);
    done.add(file);
  };
  for (const file of files) visit(file, []);
  return found;
}
