/*
 * Compiles the documents before the smaller pictures are written, so that a mistake in the
 * documents stops the build early, with its message and exit code 1.
 */
import { buildDocuments } from "./buildDocuments";
import { buildPictureManifest } from "./buildPictureManifest";
import { writeSmallerPictures } from "./smallerPictures";

const folder = "public/data";
try {
  buildDocuments(folder);
  await writeSmallerPictures(
    Object.entries(buildPictureManifest().manifest).flatMap(([picture, [, , , copy]]) =>
      copy?.endsWith(".webp") ? [{ picture, copy }] : [],
    ),
  );
  console.log(`documents: compiled to ${folder}`);
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
}
