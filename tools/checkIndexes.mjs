// Whatever an index gives may be missing. The compiler can insist on that only for everything at once, and the tests
// and painters know their lists, so this looks at what it finds in the game itself.
import { spawnSync } from "node:child_process";

const { stdout } = spawnSync("tsc --noUncheckedIndexedAccess --pretty false", {
  shell: true,
  encoding: "utf8",
});
const faults = stdout.split("\n").filter((line) => line.startsWith("src/") && !/^[^(]*\.test\.ts/.test(line));
for (const fault of faults) console.error(fault);
if (faults.length > 0) process.exit(1);
console.log(`indexes: none unchecked in src`);
