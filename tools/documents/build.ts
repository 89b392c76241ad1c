import { buildDocuments } from "./buildDocuments";
import { listPictures } from "./listPictures";
import { writeSmallerPictures } from "./smallerPictures";

const folder = "public/data";
try {
  buildDocuments(folder);
  await writeSmallerPictures(
    Object.entries(listPictures().manifest).flatMap(([picture, [, , , copy]]) =>
      copy?.endsWith(".webp") ? [{ picture, copy }] : [],
    ),
  );
  console.log(`documents: compiled to ${folder}`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
