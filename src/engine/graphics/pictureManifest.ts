import { imagePath } from "../platform/filePaths";
import { readPack } from "../platform/readPack";

/**
 * Size and content hash of a picture and, for some pictures, the path of a file that loads faster: a smaller copy, or
 * the pack of all small pictures.
 */
export type PictureManifestEntry = [width: number, height: number, hash: string, copy?: string];

/** Manifest entries by file path. They are filled in when the game starts. */
export const pictureManifest = new Map<string, PictureManifestEntry>();

/** Pack that contains all small pictures as data URLs. */
const SMALL_PICTURES = "data/smallPictures.json";

/** Returns the size of a picture without loading it, or null if the manifest does not list it. */
export function findPictureSize(
  path: string,
  languageCode?: string | null,
): [width: number, height: number] | null {
  const known = pictureManifest.get(imagePath(path, languageCode));
  return known ? [known[0], known[1]] : null;
}

/**
 * Returns the URL of a picture, or of its smaller copy if there is one. For pictures in the manifest, the URL contains
 * the content hash, so that caches do not return an old version.
 */
export function findPictureAddress(file: string): string {
  const [, , hash, copy = file] = pictureManifest.get(file) ?? [];
  if (!hash) return file;
  return `${copy === SMALL_PICTURES ? file : copy}?${hash}`;
}

/** Returns the data URL of a small picture, or undefined if the pack does not contain the picture. */
export async function findSmallPicture(file: string): Promise<string | undefined> {
  const isSmall = pictureManifest.get(file)?.[3] === SMALL_PICTURES;
  return isSmall ? (await readPack<string>(SMALL_PICTURES)).get(file) : undefined;
}
