// npm run test:browsers: plays the game in every engine that phones have, in those of the system's packages.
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
// One by one: a system may lack one of them.
for (const engine of otherEngines) {
  const missing = findMissingPackages(engine);
  if (missing.length > 0) installSystemPackages(...missing);
}

const played = otherEngines.filter((engine) => findMissingPackages(engine).length === 0);
runScriptOrExit("build");
const display = played.length === 0 || process.env.DISPLAY ? [] : ["xvfb-run", "-a"];
const options = ["--config", "tests/browsers/vitest.config.ts"];
runOrExit(
  ...display,
  ...vitestCommand,
  ...options,
  "--testNamePattern",
  `(${["chromium", ...played].join("|")})$`,
);
for (const engine of otherEngines) {
  const missing = findMissingPackages(engine);
  if (missing.length === 0) continue;
  console.error(`NOT TESTED: ${engine} (install ${missing.join(" ")})`);
  process.exitCode = 1;
}
