import { accessSync, constants } from "node:fs";
import path from "node:path";

/** Software WebGL, and nothing of the browser's own that would want the network. */
export const chromiumArguments = [
  "--use-angle=swiftshader",
  "--enable-unsafe-swiftshader",
  "--disable-quic",
  "--disable-background-networking",
  "--disable-component-update",
  "--disable-sync",
  "--autoplay-policy=no-user-gesture-required",
];

const names = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "chrome"];

/**
 * The installed Chromium: the setting CHROMIUM, or the first one on PATH; undefined when there is none.
 * @returns {string | undefined}
 */
export function findChromium() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM && isExecutable(CHROMIUM)) return CHROMIUM;
  if (CHROMIUM) {
    console.error(`The setting CHROMIUM names "${CHROMIUM}", which is no program that can be started.`);
    process.exit(1);
  }
  return findProgram(...names);
}

/**
 * The first of these programs that stands on PATH.
 * @param {string[]} names
 * @returns {string | undefined}
 */
export function findProgram(...names) {
  const folders = (process.env.PATH ?? "").split(path.delimiter);
  return names.flatMap((name) => folders.map((folder) => path.join(folder, name))).find(isExecutable);
}

/** @param {string} file */
function isExecutable(file) {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
