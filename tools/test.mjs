// npm test: installs what is missing, then runs every check and every test, the built game played among them.
import { ensureChromium, ensurePackages, run } from "./setup.mjs";

ensurePackages();
ensureChromium();
run("npm", "run", "--silent", "check");
run("npm", "run", "--silent", "build");
run("npx", "vitest", "run", ...process.argv.slice(2));
