// What the project needs on a machine that has only Node and npm. Uses no packages itself.
import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { findChromium } from "./chromium.mjs";

const readJson = (file) => JSON.parse(readFileSync(file, "utf8"));

/** Runs a command in the project's folder and ends this process when it fails. */
export function run(command, ...args) {
  const { status } = spawnSync(command, args, { stdio: "inherit", shell: process.platform === "win32" });
  if (status !== 0) process.exit(status ?? 1);
}

/** Installs packages that are missing or of another version than the lock file says; all others stay. */
export function ensurePackages() {
  const wanted = readJson("package.json").engines.node.replace(">=", "");
  if (wanted.localeCompare(process.versions.node, "en", { numeric: true }) > 0) {
    console.error(
      `This needs Node ${wanted} or newer, and here is ${process.versions.node}: https://nodejs.org`,
    );
    process.exit(1);
  }
  if (hasPackages()) return;
  console.log("Installing the packages …");
  run("npm", "install", "--no-save", "--prefer-offline", "--no-audit", "--no-fund", "--loglevel=error");
}

/** Optional packages are for other machines, or come with those that want them. */
function hasPackages() {
  const installed = "node_modules/.package-lock.json";
  if (!existsSync(installed)) return false;
  const { packages } = readJson(installed);
  return Object.entries(readJson("package-lock.json").packages).every(
    ([place, { integrity, optional }]) => !place || optional || packages[place]?.integrity === integrity,
  );
}

/** Installs packages of the system where that is allowed, and tells whether it worked. */
export function installSystemPackages(...names) {
  const prefix = process.getuid?.() === 0 ? [] : ["sudo", "-n"];
  const aptGet = (...args) => {
    // A package that would ask something takes its own answer.
    const [command, ...rest] = [...prefix, "env", "DEBIAN_FRONTEND=noninteractive", "apt-get", ...args];
    return spawnSync(command, rest, { stdio: "inherit" }).status === 0;
  };
  const install = () => aptGet("install", "-y", ...names);
  return install() || (aptGet("update") && install());
}

/** Finds a Chromium for the tests, or installs the system's own where that is allowed. */
export function ensureChromium() {
  if (findChromium() || (installSystemPackages("chromium") && findChromium())) return;
  console.error(
    "The tests need a Chromium: install one (Debian: chromium) or name it in the variable CHROMIUM.",
  );
  process.exit(1);
}
