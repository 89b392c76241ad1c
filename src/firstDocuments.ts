import { type KnownPicture, knownPictures } from "./engine/graphics/knownPictures";
import { setBuildMark } from "./engine/platform/buildMark";
import { documentsAtHand, type StoredDocument } from "./engine/platform/Data";
import { awaitEarly, type EarlyFile } from "./engine/platform/earlyFile";
import { readText } from "./engine/platform/readFile";
import { readStartScript } from "./startScript";

/** All documents but the later scenes, and what is known of every picture. */
export interface FirstDocuments {
  /** The mark of their build. */
  build: string;
  documents: Record<string, StoredDocument>;
  pictures: Record<string, KnownPicture>;
}

/** Takes over what the page has asked for. If it does not come, the game reads one document after the other. */
export async function takeFirstDocuments(early: EarlyFile<FirstDocuments>): Promise<void> {
  const [file, mark = ""] = early.file.split("?") as [string, string?];
  const first = (await awaitEarly(early)) ?? (await readAnew(file));
  setBuildMark(first?.build ?? mark);
  for (const [uid, document] of Object.entries(first?.documents ?? {})) documentsAtHand.set(uid, document);
  for (const [path, picture] of Object.entries(first?.pictures ?? {})) knownPictures.set(path, picture);
}

/** Under a new address: the browser may have kept a wrong answer, or still wait for one. */
async function readAnew(file: string): Promise<FirstDocuments | null> {
  try {
    return readStartScript(await readText(`${file}?${Date.now()}`));
  } catch {
    return null;
  }
}
