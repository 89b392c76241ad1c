import { awaitPreloaded, type PreloadedFile } from "../platform/preloadedFile";
import type { LoadedPicture } from "./pictureFile";

let preloaded: PreloadedFile<LoadedPicture> | null = null;

export function setPreloadedPicture(picture: PreloadedFile<LoadedPicture>): void {
  preloaded = picture;
}

/**
 * Returns the preloaded picture if it comes from `file`, but only once. Otherwise, or if preloading has failed, returns
 * null.
 */
export async function takePreloadedPicture(file: string): Promise<LoadedPicture | null> {
  if (!preloaded || preloaded.file !== file) return null;
  const picture = preloaded;
  preloaded = null;
  return awaitPreloaded(picture);
}
