import { isBuiltin } from "node:module";

/**
 * Bundles a file with its imports for Node. Packages stay outside the bundle.
 * @param {string} file
 */
export async function bundleForNode(file) {
  // Imported late: `run.mjs` loads this module before the packages are installed.
  const { rolldown } = await import("rolldown");
  return rolldown({
    input: file,
    platform: "node",
    // Absolute paths also start with a letter on Windows, and a colon follows.
    external: (id) => isBuiltin(id) || /^[@a-z][^:]*$/i.test(id),
  });
}
