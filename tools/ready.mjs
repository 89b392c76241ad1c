// Runs before most commands that need packages, so that each command works in a fresh copy of the project. `node
// tools/ready.mjs tests` also checks whether the tests can run in this folder.
import { ensurePackages, exitIfPathBreaksTests } from "./setup.mjs";

if (process.argv[2] === "tests") exitIfPathBreaksTests();
ensurePackages();
