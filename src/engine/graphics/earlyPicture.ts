import { awaitEarly, type EarlyFile } from "../platform/earlyFile";
import type { LoadedPicture } from "./pictureFile";

let early: EarlyFile<LoadedPicture> | null = null;

export function keepEarlyPicture(picture: EarlyFile<LoadedPicture>): void {
  early = picture;
}

/** Hands it over, once. Null if the file is another one, or did not come: then it is read as any other. */
export async function takeEarlyPicture(file: string): Promise<LoadedPicture | null> {
  if (!early || early.file !== file) return null;
  const picture = early;
  early = null;
  return awaitEarly(picture);
}
