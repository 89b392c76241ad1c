import { buildDocuments } from "./buildDocuments";
import { knownPictures } from "./knownPictures";
import { writeSmallerPictures } from "./smallerPictures";

const folder = "public/data";
try {
  buildDocuments(folder);
  await writeSmallerPictures(
    Object.entries(knownPictures()).flatMap(([picture, known]) =>
      typeof known !== "string" && known[2] ? [{ picture, copy: known[2] }] : [],
    ),
  );
  console.log(`documents: compiled to ${folder}`);
} catch (fault) {
  console.error(fault instanceof Error ? fault.message : fault);
  process.exitCode = 1;
}
