// npm run test:browsers: plays the built game in Chromium, WebKit and Firefox, the browser engines of phones.
import { findMissingPackages, otherEngines } from "./engines.mjs";
import {
  ensureChromium,
  ensurePackages,
  exitIfPathBreaksTests,
  installSystemPackages,
  runOrExit,
  runScriptOrExit,
  vitestCommand,
} from "./setup.mjs";

exitIfPathBreaksTests();
ensurePackages();
ensureChromium();
// Each browser is installed separately, because the system may not have the packages of every browser.
for (const engine of otherEngines) {
  const missing = findMissingPackages(engine);
  if (missing.length > 0) installSystemPackages(...missing);
}

const installedEngines = otherEngines.filter((engine) => findMissingPackages(engine).length === 0);
runScriptOrExit("build");
const display = installedEngines.length === 0 || process.env.DISPLAY ? [] : ["xvfb-run", "-a"];
process.env.ENGINES = ["chromium", ...installedEngines].join();
runOrExit(...display, ...vitestCommand, "--config", "tests/browsers/vitest.config.ts");
for (const engine of otherEngines) {
  const missing = findMissingPackages(engine);
  if (missing.length === 0) continue;
  console.error(`NOT TESTED: ${engine} (install ${missing.join(" ")})`);
  process.exitCode = 1;
}
