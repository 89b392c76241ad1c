// npm test: installs what is missing, then runs every check and every test, the built game played among them.
import { checkTestFolder, ensureChromium, ensurePackages, run, runScript, vitest } from "./setup.mjs";

checkTestFolder();
ensurePackages();
ensureChromium();
runScript("check");
runScript("build");
run(...vitest, ...process.argv.slice(2));
