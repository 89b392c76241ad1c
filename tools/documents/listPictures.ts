import { readFileSync } from "node:fs";
import type { PictureManifestEntry } from "../../src/engine/graphics/pictureManifest";
import { markOf } from "./markOf";
import { kinds, pictureFiles, pictureSize } from "./pictureFiles";

/** On a phone's line a request takes as long as this many bytes and more. */
const mostBytes = 4000;
/** From here on a smaller copy is worth its place. */
const largeBytes = 50_000;
/** Holds the copies of small pictures. */
const smallPicturesFile = "data/smallPictures.json";

interface PictureLists {
  /** Of every picture, so that a screen keeps its shape while one of them is missing. */
  known: Record<string, PictureManifestEntry>;
  /** Those that are not worth a request of their own, as data URLs. */
  small: Record<string, string>;
}

/** Both lists by the path of the picture's file. */
export function listPictures(): PictureLists {
  const lists: PictureLists = { known: {}, small: {} };
  for (const folder of kinds) {
    for (const name of [...pictureFiles(folder)].sort()) {
      const file = `resources/Graphics/${folder}/${name}.png`;
      const { width, height } = pictureSize(folder, name)!;
      const png = readFileSync(`public/${file}`);
      const known = [width, height, markOf(png)] as const;
      if (png.length <= mostBytes) {
        lists.known[file] = [...known, smallPicturesFile];
        lists.small[file] = `data:image/png;base64,${png.toString("base64")}`;
      } else if (png.length < largeBytes) {
        lists.known[file] = [...known];
      } else {
        lists.known[file] = [...known, `data/${folder}/${name}.webp`];
      }
    }
  }
  return lists;
}
