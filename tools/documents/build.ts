import { buildDocuments } from "./buildDocuments";

// node tools/run.mjs tools/documents/build.ts [folder]
const folder = process.argv[2] ?? "public/data";
try {
  buildDocuments(folder);
  console.log(`documents: compiled to ${folder}`);
} catch (fault) {
  console.error(fault instanceof Error ? fault.message : fault);
  process.exitCode = 1;
}
