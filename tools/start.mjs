// npm start: installs what is missing, builds the game and serves it.
import { ensurePackages, run } from "./setup.mjs";

ensurePackages();
run("npm", "run", "--silent", "build");
run("npx", "vite", "preview", "--host", ...process.argv.slice(2));
