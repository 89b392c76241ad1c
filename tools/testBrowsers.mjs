// npm run test:browsers: plays the game in every engine that phones have, in those of the system's packages.
import { missingFor, otherEngines } from "./engines.mjs";
import {
  checkTestFolder,
  ensureChromium,
  ensurePackages,
  installSystemPackages,
  run,
  runScript,
  vitest,
} from "./setup.mjs";

checkTestFolder();
ensurePackages();
ensureChromium();
// One by one: a system may lack one of them.
for (const engine of otherEngines) {
  const missing = missingFor(engine);
  if (missing.length > 0) installSystemPackages(...missing);
}

const played = otherEngines.filter((engine) => missingFor(engine).length === 0);
runScript("build");
const display = played.length === 0 || process.env.DISPLAY ? [] : ["xvfb-run", "-a"];
const options = ["--config", "tests/browsers/vitest.config.ts"];
run(...display, ...vitest, ...options, "--testNamePattern", `(${["chromium", ...played].join("|")})$`);
for (const engine of otherEngines) {
  const missing = missingFor(engine);
  if (missing.length === 0) continue;
  console.error(`NOT TESTED: ${engine} (install ${missing.join(" ")})`);
  process.exitCode = 1;
}
