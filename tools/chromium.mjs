import { accessSync, constants, statSync } from "node:fs";
import path from "node:path";

/** Options of the browser for tests: WebGL without a GPU, no background network requests, and sound before any tap. */
export const chromiumArguments = [
  "--use-angle=swiftshader",
  "--enable-unsafe-swiftshader",
  "--disable-quic",
  "--disable-background-networking",
  "--disable-component-update",
  "--disable-sync",
  "--autoplay-policy=no-user-gesture-required",
];

/** Paths of the browser, relative to the folders that `findProgram` searches. */
const browsers = [
  "chromium",
  "chromium-browser",
  "google-chrome",
  "google-chrome-stable",
  "chrome",
  "Google/Chrome/Application/chrome.exe",
  "Chromium/Application/chrome.exe",
  "Microsoft/Edge/Application/msedge.exe",
  "Google Chrome.app/Contents/MacOS/Google Chrome",
  "Chromium.app/Contents/MacOS/Chromium",
  "Microsoft Edge.app/Contents/MacOS/Microsoft Edge",
];

/**
 * Returns the path of the browser for the tests: the environment variable CHROMIUM, or an installed Chromium, Chrome or
 * Edge. Ends this process if CHROMIUM is not an executable file.
 * @returns {string | undefined}
 */
export function findChromium() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM && isExecutable(CHROMIUM)) return CHROMIUM;
  if (CHROMIUM) {
    console.error(`The variable CHROMIUM is "${CHROMIUM}", which is not an executable file.`);
    process.exit(1);
  }
  return findProgram(...browsers);
}

/**
 * Returns the path of the first installed program among `names`.
 * @param {string[]} names
 * @returns {string | undefined}
 */
export function findProgram(...names) {
  const { PATH = "", ProgramFiles, "ProgramFiles(x86)": ProgramFilesX86, LOCALAPPDATA } = process.env;
  // Windows and macOS do not add the folders of their applications to PATH.
  const applications = [ProgramFiles, ProgramFilesX86, LOCALAPPDATA, "/Applications"];
  const folders = [...PATH.split(path.delimiter), ...applications.filter((folder) => folder !== undefined)];
  return names.flatMap((name) => folders.map((folder) => path.join(folder, name))).find(isExecutable);
}

/** @param {string} file */
function isExecutable(file) {
  try {
    accessSync(file, constants.X_OK);
    return statSync(file).isFile();
  } catch {
    return false;
  }
}
