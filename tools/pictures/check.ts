// Fails when a picture is missing, older than its painter, or changed by hand:
//   node tools/run.mjs tools/pictures/check.ts
import { pictureJobs } from "../../art/pictures";
import { findReasonToPaint } from "./fingerprints";

const faults = await Promise.all(pictureJobs.map(findReasonToPaint));
const lines = pictureJobs.flatMap(({ files }, i) => (faults[i] ? [`${files.join(", ")}: ${faults[i]}`] : []));
if (lines.length > 0) {
  console.error(lines.join("\n"));
  console.error("npm run pictures paints them; npm run pictures -- --accept keeps them as they are.");
  process.exitCode = 1;
}
