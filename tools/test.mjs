// npm test: installs what is missing, then runs every check and every test, the built game played among them.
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
