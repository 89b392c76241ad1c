import { existsSync, readFileSync } from "node:fs";
import path from "node:path";
import { listProjectFiles } from "./projectFiles";

// Fails when a file imports at run time from a later room than its own, when one of the lower rooms names a service
// that it has to do without, or when imports run in a circle. Type-only imports do not count.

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
/** Files that every room may import. */
const sharedFiles = [
  "namespaces.ts",
  "services.ts",
  "components/Component.ts",
  "components/Component_EventEmitter.ts",
];
/** The services that the lower rooms may name; later rooms may name all. */
const allowedServices: Record<string, string[]> = {
  "engine/platform": ["$PARAMS", "Graphics"],
  // What a saved game showed or played comes back as the resource manager holds it.
  "engine/graphics": ["$PARAMS", "Graphics", "Input", "ResourceManager"],
  "engine/audio": ["ResourceManager"],
  components: ["$PARAMS", "Graphics", "Input", "ResourceManager", "GlobalEventManager", "GameManager"],
  animation: ["Graphics", "ResourceManager", "AudioManager", "GameManager"],
};
const root = path.resolve("src");

const files = listProjectFiles(root).filter((file) => file.endsWith(".ts") && !/\.(test|d)\.ts$/.test(file));
const imports = new Map(files.map((file) => [file, findRuntimeImports(file)]));

const errors = [...findWrongImports(), ...findForbiddenServices(), ...findCycles()];
for (const fault of errors) console.error(fault);
if (errors.length > 0) process.exit(1);
console.log(`rooms: ${files.length} files, no import cycle, none in the wrong direction`);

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
  return layers.findIndex((room) => file.startsWith(`${room}/`));
}

function findWrongImports(): string[] {
  return files.flatMap((file) =>
    (imports.get(file) ?? [])
      .filter((target) => layerIndexOf(file) >= 0 && !sharedFiles.includes(target))
      .filter((target) => layerIndexOf(target) < 0 || layerIndexOf(target) > layerIndexOf(file))
      .map((target) => `wrong direction: src/${file} imports ${target}; use the namespaces or the services`),
  );
}

function findForbiddenServices(): string[] {
  return files.flatMap((file) => {
    const known = allowedServices[layers[layerIndexOf(file)]];
    if (!known) return [];
    const source = readFileSync(path.join(root, file), "utf8");
    const named = /^import \{([^}]*)\} from "[./]+\/services"/m.exec(source)?.[1].match(/[$\w]+/g) ?? [];
    return named
      .filter((name) => name !== "provide" && !known.includes(name))
      .map((name) => `distant service: src/${file} names ${name}; let a later room hand over what it needs`);
  });
}

function findCycles(): string[] {
  const found: string[] = [];
  const done = new Set<string>();
  const visit = (file: string, way: string[]): void => {
    const start = way.indexOf(file);
    if (start >= 0) found.push(`import cycle: ${[...way.slice(start), file].join(" -> ")}`);
    if (start >= 0 || done.has(file)) return;
    for (const target of imports.get(file) ?? []) visit(target, [...way, file]);
    done.add(file);
  };
  for (const file of files) visit(file, []);
  return found;
}
