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

/** The browsers beside Chromium that the game is played in: Debian's package, and whether it is there. */
export const otherEngines = {
  webkit: {
    systemPackage: "webkit2gtk-driver",
    isInstalled: () => Boolean(findProgram("WebKitWebDriver") && findMiniBrowser()),
  },
  firefox: { systemPackage: "firefox-esr", isInstalled: () => Boolean(findProgram("firefox-esr")) },
};
