import { existsSync, readdirSync } from "node:fs";
import { findProgram } from "./chromium.mjs";

const LIBRARIES = "/usr/lib";

/**
 * WebKit's plain browser, which stands among the system's libraries and not on PATH.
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

/** Their windows want a screen: the machine's own, or one that is made for them. */
const virtualScreen = {
  xvfb: () => process.env.DISPLAY || findProgram("xvfb-run"),
  xauth: () => process.env.DISPLAY || findProgram("xauth"),
};

/** What the browsers beside Chromium need, by the names of Debian's packages. */
const requiredPackages = {
  webkit: {
    "webkit2gtk-driver": () => findProgram("WebKitWebDriver") && findMiniBrowser(),
    ...virtualScreen,
  },
  firefox: { "firefox-esr": () => findProgram("firefox-esr"), ...virtualScreen },
};

export const otherEngines = Object.keys(requiredPackages);

/** The system's packages that a browser still needs. */
export function findMissingPackages(engine) {
  return Object.entries(requiredPackages[engine]).flatMap(([name, isThere]) => (isThere() ? [] : [name]));
}
