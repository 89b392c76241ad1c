// npm test: installs missing packages and Chromium, then runs the checks and tests. Some tests play the built game.
import {
  ensureChromium,
  ensurePackages,
  exitIfPathBreaksTests,
  runOrExit,
  runScriptOrExit,
  vitestCommand,
} from "./setup.mjs";

exitIfPathBreaksTests();
ensurePackages();
ensureChromium();
runScriptOrExit("check");
runScriptOrExit("build");
runOrExit(...vitestCommand, ...process.argv.slice(2));
