// Fails if a picture is missing, older than the code that paints it, or changed by hand:
//   node tools/run.mjs tools/pictures/check.ts
import { pictureJobs } from "../../art/pictures";
import { findReasonToPaint } from "./fingerprints";

const reasons = await Promise.all(pictureJobs.map(findReasonToPaint));
const lines = pictureJobs.flatMap(({ files }, i) =>
  reasons[i] ? [`${files.join(", ")}: ${reasons[i]}`] : [],
);
if (lines.length > 0) {
  console.error(lines.join("\n"));
  console.error(
    "npm run pictures paints these pictures again; npm run pictures -- --accept keeps them as they are.",
  );
  process.exitCode = 1;
}
