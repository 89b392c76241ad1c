// What the project needs on a machine that has only Node and npm. Uses no packages itself.
import { spawnSync } from "node:child_process";
import { existsSync, statSync } from "node:fs";
import { findChromium } from "./chromium.mjs";

/** Runs a command in the project's folder and ends this process when it fails. */
export function run(command, ...args) {
  const { status } = spawnSync(command, args, { stdio: "inherit", shell: process.platform === "win32" });
  if (status !== 0) process.exit(status ?? 1);
}

/** Installs the packages of the lock file when they are missing or older than it. */
export function ensurePackages() {
  const installed = "node_modules/.package-lock.json";
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync("package-lock.json").mtimeMs) return;
  run("npm", "ci", "--no-audit", "--no-fund");
}

/** Finds a Chromium for the tests, or installs the system's own where that is allowed. */
export function ensureChromium() {
  if (findChromium()) return;
  const prefix = process.getuid?.() === 0 ? [] : ["sudo", "-n"];
  const install = (...args) => {
    const [command, ...rest] = [...prefix, "apt-get", ...args];
    return spawnSync(command, rest, { stdio: "inherit" }).status === 0;
  };
  const isInstalled =
    install("install", "-y", "chromium") || (install("update") && install("install", "-y", "chromium"));
  if (isInstalled && findChromium()) return;
  console.error(
    "The tests need a Chromium: install one (Debian: chromium) or name it in the variable CHROMIUM.",
  );
  process.exit(1);
}
