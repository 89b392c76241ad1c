import { existsSync, readdirSync } from "node:fs";
import { findProgram } from "./chromium.mjs";

const LIBRARIES = "/usr/lib";

/**
 * Returns the path of WebKit's test browser. It is in the folder of the system's libraries, not on PATH.
 * @returns {string | undefined}
 */
export function findMiniBrowser() {
  if (!existsSync(LIBRARIES)) return undefined;
  const machines = readdirSync(LIBRARIES).filter((name) => name.endsWith("-linux-gnu"));
  return machines
    .flatMap((machine) => ["4.1", "6.0", "4.0"].map((api) => `${machine}/webkit2gtk-${api}/MiniBrowser`))
    .map((file) => `${LIBRARIES}/${file}`)
    .find((file) => existsSync(file));
}

/** Packages of a virtual screen for the browser windows. They are not needed if the system has a screen. */
const virtualScreen = {
  xvfb: () => process.env.DISPLAY || findProgram("xvfb-run"),
  xauth: () => process.env.DISPLAY || findProgram("xauth"),
};

/** Debian packages that each browser needs, with functions that check whether the package is installed. */
const requiredPackages = {
  webkit: {
    "webkit2gtk-driver": () => findProgram("WebKitWebDriver") && findMiniBrowser(),
    ...virtualScreen,
  },
  firefox: { "firefox-esr": () => findProgram("firefox-esr"), ...virtualScreen },
};

/** All browser engines for the tests except Chromium. */
export const otherEngines = Object.keys(requiredPackages);

/** Returns the names of the Debian packages that must be installed before the browser can run. */
export function findMissingPackages(engine) {
  return Object.entries(requiredPackages[engine]).flatMap(([name, isInstalled]) =>
    isInstalled() ? [] : [name],
  );
}
