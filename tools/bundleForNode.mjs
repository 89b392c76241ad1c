import { isBuiltin } from "node:module";

/**
 * Bundles a file and its imports for Node. Imports of packages remain imports.
 * @param {string} file
 */
export async function bundleForNode(file) {
  // Imported here, because `run.mjs` loads this module before the packages are installed.
  const { rolldown } = await import("rolldown");
  return rolldown({
    input: file,
    platform: "node",
    // Matches the names of packages, but not absolute paths of Windows, such as "C:/game".
    external: (id) => isBuiltin(id) || /^[@a-z][^:]*$/i.test(id),
  });
}
