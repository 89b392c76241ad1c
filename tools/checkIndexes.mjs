// Whatever an index gives may be missing. The compiler can insist on that only for everything at once, so this looks
// at what it finds in the rooms that hold to it. Add a room as soon as it has no fault left.
import { spawnSync } from "node:child_process";

const rooms = [
  "src/engine/",
  "src/runtime/",
  "src/components/",
  "src/animation/",
  "src/text/",
  "src/ui/",
  "src/objects/",
  "src/interpreter/",
];

const { stdout } = spawnSync("tsc --noUncheckedIndexedAccess --pretty false", {
  shell: true,
  encoding: "utf8",
});
const faults = stdout
  .split("\n")
  .filter((line) => rooms.some((room) => line.startsWith(room)) && !/^[^(]*\.test\.ts/.test(line));
for (const fault of faults) console.error(fault);
if (faults.length > 0) process.exit(1);
console.log(`indexes: none unchecked in ${rooms.join(", ")}`);
