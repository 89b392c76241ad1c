import { imagePath } from "../platform/filePaths";
import { readPack } from "../platform/readPack";

/** What is known of a picture before its file is read. A copy comes sooner than the picture itself. */
export type PictureManifestEntry = [width: number, height: number, mark: string, copy?: string];

/** By the path of the file. Whoever starts the game fills it. */
export const pictureManifest = new Map<string, PictureManifestEntry>();

/** Holds the copies of all small pictures, as data URLs. */
const SMALL_PICTURES = "data/smallPictures.json";

/** The size of a picture whose file did not come, so that everything around it finds its place; else null. */
export function findPictureSize(
  path: string,
  languageCode?: string | null,
): [width: number, height: number] | null {
  const known = pictureManifest.get(imagePath(path, languageCode));
  return known ? [known[0], known[1]] : null;
}

/** Where a picture, or its copy, is asked for: under the mark of what it shows, so that no cache gives an older one. */
export function findPictureAddress(file: string): string {
  const [, , mark, copy = file] = pictureManifest.get(file) ?? [];
  if (!mark) return file;
  return `${copy === SMALL_PICTURES ? file : copy}?${mark}`;
}

/** A small picture whole, as data URL. */
export async function findSmallPicture(file: string): Promise<string | undefined> {
  const isSmall = pictureManifest.get(file)?.[3] === SMALL_PICTURES;
  return isSmall ? (await readPack<string>(SMALL_PICTURES)).get(file) : undefined;
}
