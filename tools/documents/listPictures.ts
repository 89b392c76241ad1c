import { readdirSync, readFileSync } from "node:fs";

const folders = ["Backgrounds", "Characters", "Icons", "Pictures"];
/** On a phone's line a request takes as long as this many bytes and more. */
const mostBytes = 4000;
/** From here on a smaller copy is worth its place. */
const largeBytes = 50_000;
/** Holds the copies of small pictures. */
const smallPicturesFile = "data/smallPictures.json";

/** The size, and where a copy lies that comes sooner. */
type KnownPicture = [width: number, height: number, copy?: string];

interface PictureLists {
  /** Of every picture, so that a screen keeps its shape while one of them is missing. */
  known: Record<string, KnownPicture>;
  /** Those that are not worth a request of their own, as data URLs. */
  small: Record<string, string>;
}

/** Both lists by the path of the picture's file. */
export function listPictures(): PictureLists {
  const lists: PictureLists = { known: {}, small: {} };
  for (const folder of folders) {
    const names = readdirSync(`public/resources/Graphics/${folder}`).filter((name) => name.endsWith(".png"));
    for (const name of names.sort()) {
      const file = `resources/Graphics/${folder}/${name}`;
      const png = readFileSync(`public/${file}`);
      const size = [png.readUInt32BE(16), png.readUInt32BE(20)] as const;
      if (png.length <= mostBytes) {
        lists.known[file] = [...size, smallPicturesFile];
        lists.small[file] = `data:image/png;base64,${png.toString("base64")}`;
      } else if (png.length < largeBytes) {
        lists.known[file] = [...size];
      } else {
        lists.known[file] = [...size, `data/${folder}/${name.replace(".png", ".webp")}`];
      }
    }
  }
  return lists;
}
