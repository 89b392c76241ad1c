import { type PictureManifestEntry, pictureManifest } from "./engine/graphics/pictureManifest";
import { setBuildHash } from "./engine/platform/buildHash";
import { preloadedDocuments, type StoredDocument } from "./engine/platform/Data";
import { awaitPreloaded, type PreloadedFile } from "./engine/platform/preloadedFile";
import { readText } from "./engine/platform/readFile";
import { parseStartScript } from "./startScript";

/** All documents but the later scenes, and what is known of every picture. */
export interface PreloadedDocuments {
  /** The mark of their build. */
  build: string;
  documents: Record<string, StoredDocument>;
  pictures: Record<string, PictureManifestEntry>;
}

/** Takes over what the page has asked for. If it does not come, the game reads one document after the other. */
export async function registerPreloadedDocuments(early: PreloadedFile<PreloadedDocuments>): Promise<void> {
  const [file, mark = ""] = early.file.split("?") as [string, string?];
  const first = (await awaitPreloaded(early)) ?? (await requestStartScriptAgain(file));
  setBuildHash(first?.build ?? mark);
  for (const [uid, document] of Object.entries(first?.documents ?? {})) preloadedDocuments.set(uid, document);
  for (const [path, picture] of Object.entries(first?.pictures ?? {})) pictureManifest.set(path, picture);
}

/** Under a new address: the browser may have kept a wrong answer, or still wait for one. */
async function requestStartScriptAgain(file: string): Promise<PreloadedDocuments | null> {
  try {
    return parseStartScript(await readText(`${file}?${Date.now()}`));
  } catch {
    return null;
  }
}
