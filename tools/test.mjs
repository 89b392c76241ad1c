// npm test: installs what is missing, then runs every check and every test, the built game played among them.
import { ensureChromium, ensurePackages, run, runScript, vitest } from "./setup.mjs";

ensurePackages();
ensureChromium();
runScript("check");
runScript("build");
run(...vitest, ...process.argv.slice(2));
