import { imagePath } from "../platform/filePaths";
import { readPack } from "../platform/readPack";

/** What is known of a picture before its file is read: the size, and where a copy lies that comes sooner. */
export type KnownPicture = [width: number, height: number, copy?: string];

/** By the path of the file. Whoever starts the game fills it. */
export const knownPictures = new Map<string, KnownPicture>();

/** Holds the copies of all small pictures, as data URLs. */
const SMALL_PICTURES = "data/smallPictures.json";

/** The size of a picture whose file did not come, so that everything around it finds its place; else null. */
export function findPictureSize(
  path: string,
  languageCode?: string | null,
): [width: number, height: number] | null {
  const known = knownPictures.get(imagePath(path, languageCode));
  return known ? [known[0], known[1]] : null;
}

/** The file of a copy that comes sooner than a large picture. */
export function findCopy(file: string): string | undefined {
  const copy = knownPictures.get(file)?.[2];
  return copy === SMALL_PICTURES ? undefined : copy;
}

/** A small picture whole, as data URL. */
export async function findSmallPicture(file: string): Promise<string | undefined> {
  const isSmall = knownPictures.get(file)?.[2] === SMALL_PICTURES;
  return isSmall ? (await readPack<string>(SMALL_PICTURES)).get(file) : undefined;
}
