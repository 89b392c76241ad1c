import { existsSync, readdirSync } from "node:fs";

const LIBRARIES = "/usr/lib";

/**
 * WebKit's plain browser, which stands among the system's libraries and not on PATH.
 * @returns {string | undefined}
 */
export function findMiniBrowser() {
  if (!existsSync(LIBRARIES)) return undefined;
  const folders = readdirSync(LIBRARIES).filter((name) => name.endsWith("-linux-gnu"));
  return folders
    .flatMap((name) =>
      ["4.1", "6.0", "4.0"].map((version) => `${LIBRARIES}/${name}/webkit2gtk-${version}/MiniBrowser`),
    )
    .find((file) => existsSync(file));
}
