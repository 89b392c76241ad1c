import { readFileSync } from "node:fs";
import type { PictureManifestEntry } from "../../src/engine/graphics/pictureManifest";
import { contentHash } from "./contentHash";
import { listPictureNames, readPictureSize, visibleFolders } from "./pictureFiles";

/** Pictures up to this size are packed into one file. On a phone's connection, separate requests would take longer. */
const maxPackedBytes = 4000;
/** Pictures from this size on get a smaller copy in WebP format. */
const minCopiedBytes = 50_000;
const smallPicturesFile = "data/smallPictures.json";

interface PictureLists {
  /** Size and content hash of visible pictures, by file path. The game needs the size before it loads a picture. */
  manifest: Record<string, PictureManifestEntry>;
  /** Data URLs of the small pictures, by file path. */
  smallPictures: Record<string, string>;
}

export function buildPictureManifest(): PictureLists {
  const lists: PictureLists = { manifest: {}, smallPictures: {} };
  for (const folder of visibleFolders) {
    for (const name of [...listPictureNames(folder)].sort()) {
      const file = `resources/Graphics/${folder}/${name}.png`;
      const { width, height } = readPictureSize(folder, name)!;
      const png = readFileSync(`public/${file}`);
      const entry = [width, height, contentHash(png)] as const;
      if (png.length <= maxPackedBytes) {
        lists.manifest[file] = [...entry, smallPicturesFile];
        lists.smallPictures[file] = `data:image/png;base64,${png.toString("base64")}`;
      } else if (png.length < minCopiedBytes) {
        lists.manifest[file] = [...entry];
      } else {
        lists.manifest[file] = [...entry, `data/${folder}/${name}.webp`];
      }
    }
  }
  return lists;
}
