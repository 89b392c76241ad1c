// Installs the packages and programs that the project needs. Imports no packages, because they may be missing.
import { spawnSync } from "node:child_process";
import { existsSync, lstatSync, readFileSync, rmSync } from "node:fs";
import { findChromium, findProgram } from "./chromium.mjs";

const { platform, arch, report } = process;
// Without this setting, Node looks up the names of all network connections, which can take seconds.
report.excludeNetwork = true;
/** C library of this system, which matters on Linux only. */
const systemLibc = report.getReport().header.glibcVersionRuntime ? "glibc" : "musl";

const readJson = (file) => JSON.parse(readFileSync(file, "utf8"));

/** Command that runs the tests. It does not use `npx`, which Windows can start only through a shell. */
export const vitestCommand = [process.execPath, "node_modules/vitest/vitest.mjs", "run"];

/** Runs a program in the project's folder, and ends this process if the program fails. */
export function runOrExit(program, ...args) {
  exitOnFailure(spawnSync(program, args, { stdio: "inherit" }));
}

/** Runs a script of package.json, and ends this process if the script fails. */
export function runScriptOrExit(name) {
  exitOnFailure(runNpm(`run --silent ${name}`));
}

/** Runs npm in a shell, because npm is a batch file on Windows. Do not pass untrusted input in `args`. */
function runNpm(args) {
  return spawnSync(`npm ${args}`, { stdio: "inherit", shell: true });
}

function exitOnFailure({ status }) {
  if (status !== 0) process.exit(status ?? 1);
}

/** Installs the packages if one is missing, has another version than in the lock file, or is for another system. */
export function ensurePackages() {
  exitIfPathContains("#?", "this project");
  const wanted = Object.entries(readJson("package-lock.json").packages).filter(
    ([path, info]) => path && isNeeded(info),
  );
  exitIfNodeIsUnsupported(wanted);
  // Delete packages whose commands cannot start, because npm would keep them.
  if (!canStartCommands()) rmSync("node_modules", { recursive: true, force: true });
  if (hasPackages(wanted)) return;
  console.log("Installing the packages. The first time, this downloads 90 MB …");
  runNpm(
    "install --no-save --prefer-offline --no-audit --no-fund --silent" +
      // Installs all packages into this folder, whatever NODE_ENV, .npmrc and parent folders say.
      " --no-workspaces --include=dev --include=optional" +
      // By default, npm retries for more than a minute when there is no network.
      " --fetch-retry-mintimeout=1000 --fetch-retry-maxtimeout=5000",
  );
  // Check the packages instead of npm's exit code, because npm can report success without a network.
  if (hasPackages(wanted)) return;
  console.error(
    "The packages could not be installed. Is there a network? `npm install` may show the reason.",
  );
  process.exit(1);
}

/** Ends this process if this folder's path contains a character with which browser tests would fail or wait forever. */
export function exitIfPathBreaksTests() {
  exitIfPathContains("#?%'", "the tests");
}

/**
 * Ends this process if the current folder's path contains one of `characters`. `user` names the part that cannot run
 * there, for example "the tests".
 */
function exitIfPathContains(characters, user) {
  const folder = process.cwd();
  const found = [...characters].find((character) => folder.includes(character));
  if (!found) return;
  console.error(
    `Rename or move this folder: ${user} cannot run in a path that contains ${found} (${folder}).`,
  );
  process.exit(1);
}

/**
 * Ends this process if a package does not support this version of Node. Packages list the supported versions as in
 * "^20.19.0 || >=22.12.0".
 */
function exitIfNodeIsUnsupported(packages) {
  const { node } = process.versions;
  const allows = (range) => {
    const [, sign, least] = /(\^|>=) ?(\S+)/.exec(range);
    const isOlder = node.localeCompare(least, "en", { numeric: true }) < 0;
    return !isOlder && (sign === ">=" || Number.parseInt(node, 10) === Number.parseInt(least, 10));
  };
  for (const [path, { engines }] of packages) {
    if (!engines?.node || engines.node.split("||").some(allows)) continue;
    const name = path.replace("node_modules/", "");
    console.error(
      `This is Node ${node}, and ${name} needs ${engines.node}: install the newest LTS version, https://nodejs.org`,
    );
    process.exit(1);
  }
}

/** Returns whether a package must be installed. An optional package is needed only if it is built for this system. */
function isNeeded({ optional, os = [platform], cpu, libc = [systemLibc] }) {
  if (!optional) return true;
  return os.includes(platform) && cpu?.includes(arch) && libc.includes(systemLibc);
}

function hasPackages(wanted) {
  const installed = "node_modules/.package-lock.json";
  if (!existsSync(installed)) return false;
  const { packages } = readJson(installed);
  return wanted.every(([path, { integrity }]) => packages[path]?.integrity === integrity);
}

/**
 * Returns whether the packages' commands can start: they are batch files on Windows, and links on other systems. If the
 * project was copied from another system, a USB stick or a cloud folder, they are plain files instead.
 */
function canStartCommands() {
  const command = "node_modules/.bin/vite";
  if (platform === "win32") return existsSync(`${command}.cmd`);
  return lstatSync(command, { throwIfNoEntry: false })?.isSymbolicLink();
}

/** Installs Debian packages if this user is allowed to, and returns whether they were installed. */
export function installSystemPackages(...names) {
  const prefix = process.getuid?.() === 0 ? [] : ["sudo", "-n"];
  if (!findProgram("apt-get") || (prefix[0] && spawnSync("sudo", ["-n", "true"]).status !== 0)) return false;
  console.log(`Installing ${names.join(", ")} …`);
  const aptGet = (...args) => {
    // Packages use their defaults instead of asking questions.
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
