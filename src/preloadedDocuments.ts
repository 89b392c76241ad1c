import { type PictureManifestEntry, pictureManifest } from "./engine/graphics/pictureManifest";
import { setBuildHash } from "./engine/platform/buildHash";
import { preloadedDocuments, type StoredDocument } from "./engine/platform/Data";
import { awaitPreloaded, type PreloadedFile } from "./engine/platform/preloadedFile";
import { readText } from "./engine/platform/readFile";
import { parseStartScript } from "./startScript";

/** Contents of the start script: the picture manifest, and all documents except the scenes after the title screen. */
export interface PreloadedDocuments {
  /** Hash of the build that the documents belong to. */
  build: string;
  documents: Record<string, StoredDocument>;
  pictures: Record<string, PictureManifestEntry>;
}

/** Registers the contents of the start script, which the host page has requested. Other documents load later. */
export async function registerPreloadedDocuments(
  preloaded: PreloadedFile<PreloadedDocuments>,
): Promise<void> {
  const [file, hash = ""] = preloaded.file.split("?") as [string, string?];
  const content = (await awaitPreloaded(preloaded)) ?? (await requestStartScriptAgain(file));
  setBuildHash(content?.build ?? hash);
  for (const [uid, document] of Object.entries(content?.documents ?? {}))
    preloadedDocuments.set(uid, document);
  for (const [path, picture] of Object.entries(content?.pictures ?? {})) pictureManifest.set(path, picture);
}

/** Requests the start script with a new query string, because the browser may have cached a wrong response. */
async function requestStartScriptAgain(file: string): Promise<PreloadedDocuments | null> {
  try {
    return parseStartScript(await readText(`${file}?${Date.now()}`));
  } catch {
    return null;
  }
}
