import { readFileSync } from "node:fs";
import type { PictureManifestEntry } from "../../src/engine/graphics/pictureManifest";
import { contentHash } from "./contentHash";
import { listPictureNames, readPictureSize, visibleFolders } from "./pictureFiles";

/** On a phone's line a request takes as long as this many bytes and more. */
const maxPackedBytes = 4000;
/** From here on a smaller copy is worth its place. */
const minCopiedBytes = 50_000;
/** Holds the copies of small pictures. */
const smallPicturesFile = "data/smallPictures.json";

interface PictureLists {
  /** Of every picture, so that a screen keeps its shape while one of them is missing. */
  manifest: Record<string, PictureManifestEntry>;
  /** Those that are not worth a request of their own, as data URLs. */
  smallPictures: Record<string, string>;
}

/** Both lists by the path of the picture's file. */
export function listPictures(): PictureLists {
  const lists: PictureLists = { manifest: {}, smallPictures: {} };
  for (const folder of visibleFolders) {
    for (const name of [...listPictureNames(folder)].sort()) {
      const file = `resources/Graphics/${folder}/${name}.png`;
      const { width, height } = readPictureSize(folder, name)!;
      const png = readFileSync(`public/${file}`);
      const known = [width, height, contentHash(png)] as const;
      if (png.length <= maxPackedBytes) {
        lists.manifest[file] = [...known, smallPicturesFile];
        lists.smallPictures[file] = `data:image/png;base64,${png.toString("base64")}`;
      } else if (png.length < minCopiedBytes) {
        lists.manifest[file] = [...known];
      } else {
        lists.manifest[file] = [...known, `data/${folder}/${name}.webp`];
      }
    }
  }
  return lists;
}
