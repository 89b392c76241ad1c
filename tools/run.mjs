// Runs a TypeScript file in Node: node tools/run.mjs tools/documents/build.ts [arguments] Bundles the file into
// .cache/tools first. Stack traces contain the lines of the source files.
import { mkdirSync, rmSync } from "node:fs";
import path from "node:path";
import { pathToFileURL } from "node:url";
import { bundleForNode } from "./bundleForNode.mjs";
import { ensurePackages } from "./setup.mjs";
import { explainSyntaxError, explainUndefinedName } from "./syntaxErrors.mjs";

const [file, ...rest] = process.argv.slice(2);
if (!file) throw new Error("usage: node tools/run.mjs <file.ts> [arguments]");
ensurePackages();

/**
 * The process id keeps simultaneous runs of the same file apart: build.ts in process 4321 gets
 * .cache/tools/build-4321.
 */
const folder = path.resolve(".cache/tools", `${path.basename(file, ".ts")}-${process.pid}`);
// Also runs after process.exit(1) below, so a failed bundle leaves no folder behind.
process.on("exit", () => rmSync(folder, { recursive: true, force: true }));
mkdirSync(folder, { recursive: true });
try {
  const bundle = await bundleForNode(path.resolve(file));
  await bundle.write({ dir: folder, format: "esm", entryFileNames: "main.mjs", sourcemap: "inline" });
} catch (error) {
  console.error(explainSyntaxError(error));
  process.exit(1);
}
// Must precede the import: explainUndefinedName finds the source file and line in the stack, which
// would otherwise point into main.mjs.
process.setSourceMapsEnabled(true);
// The program finds its own path at index 1 and its arguments from index 2, as if Node had started
// it directly.
process.argv = [process.argv[0], path.resolve(file), ...rest];
await import(pathToFileURL(path.join(folder, "main.mjs")).href).catch((error) => {
  const explanation = explainUndefinedName(error);
  if (!explanation) throw error;
  console.error(explanation);
  process.exitCode = 1;
});
