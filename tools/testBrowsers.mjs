// npm run test:browsers: plays the game in every engine that phones have, in those of the system's packages.
import { findProgram } from "./chromium.mjs";
import { otherEngines } from "./engines.mjs";
import { ensureChromium, ensurePackages, installSystemPackages, run } from "./setup.mjs";

ensurePackages();
ensureChromium();
const names = Object.keys(otherEngines);
const missing = () => names.filter((name) => !otherEngines[name].isInstalled());
const packages = missing().map((name) => otherEngines[name].systemPackage);
const needsDisplay = !process.env.DISPLAY;
if (needsDisplay && !findProgram("xvfb-run")) packages.push("xvfb", "xauth");
if (packages.length > 0) installSystemPackages(...packages);

const played = ["chromium", ...names.filter((name) => !missing().includes(name))];
run("npm", "run", "--silent", "build");
const display = needsDisplay ? ["xvfb-run", "-a"] : [];
const test = ["npx", "vitest", "run", "--config", "tests/browsers/vitest.config.ts"];
run(...display, ...test, "--testNamePattern", `(${played.join("|")})$`);
for (const name of missing()) {
  console.error(`NOT TESTED: ${name} (install ${otherEngines[name].systemPackage})`);
  process.exitCode = 1;
}
