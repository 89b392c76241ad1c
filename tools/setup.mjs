// What the project needs on a machine that has only Node and npm. Uses no packages itself.
import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { findChromium, findProgram } from "./chromium.mjs";

const readJson = (file) => JSON.parse(readFileSync(file, "utf8"));

/** Command that runs the tests. It does not use `npx`, which Windows can start only through a shell. */
export const vitest = [process.execPath, "node_modules/vitest/vitest.mjs", "run"];

/** Runs a program in the project's folder, and ends this process if the program fails. */
export function run(program, ...args) {
  exitOnFailure(spawnSync(program, args, { stdio: "inherit" }));
}

/** Runs a script of package.json, and ends this process if the script fails. */
export function runScript(name) {
  exitOnFailure(npm(`run --silent ${name}`));
}

/** Runs npm in a shell, because npm is a batch file on Windows. Do not pass outside input in `args`. */
function npm(args) {
  return spawnSync(`npm ${args}`, { stdio: "inherit", shell: true });
}

function exitOnFailure({ status }) {
  if (status !== 0) process.exit(status ?? 1);
}

/** Installs packages that are missing or of another version than the lock file says; all others stay. */
export function ensurePackages() {
  // Optional packages are for other machines, or come with those that want them.
  const wanted = Object.entries(readJson("package-lock.json").packages).filter(
    ([place, { optional }]) => place && !optional,
  );
  checkNode(wanted);
  if (hasPackages(wanted)) return;
  console.log("Installing the packages, which needs the network …");
  // By default, npm retries for a minute and a half when there is no network.
  const patience = "--fetch-retry-mintimeout=1000 --fetch-retry-maxtimeout=5000";
  const quiet = "--no-audit --no-fund --silent";
  if (npm(`install --no-save --prefer-offline ${quiet} ${patience}`).status === 0) return;
  console.error("The packages could not be installed. Is there a network? `npm install` tells more.");
  process.exit(1);
}

/** The packages say which versions of Node they run in, as "^20.19.0 || >=22.12.0". */
function checkNode(packages) {
  const { node } = process.versions;
  const allows = (range) => {
    const [, sign, least] = /(\^|>=) ?(\S+)/.exec(range);
    const isOlder = node.localeCompare(least, "en", { numeric: true }) < 0;
    return !isOlder && (sign === ">=" || Number.parseInt(node, 10) === Number.parseInt(least, 10));
  };
  for (const [place, { engines }] of packages) {
    if (!engines?.node || engines.node.split("||").some(allows)) continue;
    const name = place.replace("node_modules/", "");
    console.error(
      `This is Node ${node}, and ${name} needs ${engines.node}: take the newest LTS version, https://nodejs.org`,
    );
    process.exit(1);
  }
}

function hasPackages(wanted) {
  const installed = "node_modules/.package-lock.json";
  if (!existsSync(installed)) return false;
  const { packages } = readJson(installed);
  return wanted.every(([place, { integrity }]) => packages[place]?.integrity === integrity);
}

/** Installs packages of the system where that is allowed, and tells whether it worked. */
export function installSystemPackages(...names) {
  const prefix = process.getuid?.() === 0 ? [] : ["sudo", "-n"];
  if (!findProgram("apt-get") || (prefix[0] && spawnSync("sudo", ["-n", "true"]).status !== 0)) return false;
  console.log(`Installing ${names.join(", ")} …`);
  const aptGet = (...args) => {
    // A package that would ask something takes its own answer.
    const [command, ...rest] = [...prefix, "env", "DEBIAN_FRONTEND=noninteractive", "apt-get", ...args];
    return spawnSync(command, rest, { stdio: "ignore" }).status === 0;
  };
  const install = () => aptGet("install", "-y", ...names);
  return install() || (aptGet("update") && install());
}

/** Ends this process if there is no browser for the tests. On Debian, tries to install Chromium first. */
export function ensureChromium() {
  if (findChromium() || (installSystemPackages("chromium") && findChromium())) return;
  console.error(
    "The tests need Chrome, Chromium or Edge: install one, or set the variable CHROMIUM to the path of its program.",
  );
  process.exit(1);
}
