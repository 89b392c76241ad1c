import type { LoadedPicture } from "./pictureFile";

/** A picture that the page has loaded while the game's script was on its way. */
export interface EarlyPicture {
  file: string;
  loading: Promise<LoadedPicture>;
}

/** If it is not there after so long, the line has lost it. */
const LONGEST_WAIT_MS = 10_000;
let early: EarlyPicture | null = null;

export function keepEarlyPicture(picture: EarlyPicture): void {
  early = picture;
}

/** Hands it over, once. Null if the file is another one, or did not come: then it is read as any other. */
export async function takeEarlyPicture(file: string | undefined): Promise<LoadedPicture | null> {
  if (!early || early.file !== file) return null;
  const { loading } = early;
  early = null;
  const patience = new Promise<null>((resolve) => setTimeout(resolve, LONGEST_WAIT_MS, null));
  return Promise.race([loading, patience]).catch(() => null);
}
