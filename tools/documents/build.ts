import { buildDocuments } from "./buildDocuments";

const folder = "public/data";
try {
  buildDocuments(folder);
  console.log(`documents: compiled to ${folder}`);
} catch (fault) {
  console.error(fault instanceof Error ? fault.message : fault);
  process.exitCode = 1;
}
