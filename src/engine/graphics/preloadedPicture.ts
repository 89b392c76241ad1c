import { awaitPreloaded, type PreloadedFile } from "../platform/preloadedFile";
import type { LoadedPicture } from "./pictureFile";

let preloaded: PreloadedFile<LoadedPicture> | null = null;

export function setPreloadedPicture(picture: PreloadedFile<LoadedPicture>): void {
  preloaded = picture;
}

/** Hands it over, once. Null if the file is another one, or did not come: then it is read as any other. */
export async function takePreloadedPicture(file: string): Promise<LoadedPicture | null> {
  if (!preloaded || preloaded.file !== file) return null;
  const picture = preloaded;
  preloaded = null;
  return awaitPreloaded(picture);
}
