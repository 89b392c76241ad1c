// Runs a TypeScript file in Node: node tools/run.mjs tools/documents/build.ts [arguments]
// The file is bundled into .cache/tools first; packages stay outside the bundle.
import { mkdirSync, rmSync } from "node:fs";
import { isBuiltin } from "node:module";
import path from "node:path";
import { pathToFileURL } from "node:url";
import { rolldown } from "rolldown";

const [file, ...rest] = process.argv.slice(2);
if (!file) throw new Error("usage: node tools/run.mjs <file.ts> [arguments]");

const folder = path.resolve(".cache/tools", `${path.basename(file, ".ts")}-${process.pid}`);
mkdirSync(folder, { recursive: true });
const bundle = await rolldown({
  input: path.resolve(file),
  platform: "node",
  external: (id) => isBuiltin(id) || /^[@a-z][^:]*$/i.test(id),
});
await bundle.write({ dir: folder, format: "esm", entryFileNames: "main.mjs" });
process.on("exit", () => rmSync(folder, { recursive: true, force: true }));
process.argv = [process.argv[0], path.resolve(file), ...rest];
await import(pathToFileURL(path.join(folder, "main.mjs")).href);
