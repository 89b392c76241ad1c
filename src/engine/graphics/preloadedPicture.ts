import { awaitPreloaded, type PreloadedFile } from "../platform/preloadedFile";
import type { LoadedPicture } from "./pictureFile";

let preloaded: PreloadedFile<LoadedPicture> | null = null;

export function setPreloadedPicture(picture: PreloadedFile<LoadedPicture>): void {
  preloaded = picture;
}

/** Returns the preloaded picture of `file`, or null if there is none. Later calls for `file` return null. */
export async function takePreloadedPicture(file: string): Promise<LoadedPicture | null> {
  if (!preloaded || preloaded.file !== file) return null;
  const picture = preloaded;
  preloaded = null;
  return awaitPreloaded(picture);
}
