import { $PARAMS } from "../../services";
import { readBuildFile } from "./buildHash";
import { LostFile, MissingFile, readText } from "./readFile";
import { readPack } from "./readPack";

/** A document as its file holds it. */
export interface StoredDocument {
  uid: string;
  items: { type?: string; name?: string; [field: string]: unknown };
}

type Callback = (document: StoredDocument | null, error: Error | null) => void;

/** Documents that came beside the script, by uid: all but the later scenes. */
export const documentsAtHand = new Map<string, StoredDocument>();

/** Every document that has arrived, by uid. */
export const dataCache: Record<string, StoredDocument | undefined> = {};

const ENTRY = /^GS\.dataCache\['([^']+)'\] = /;
/** Holds the scenes behind the first one, as far as they are needed soon. */
const PACK = "data/scenes.json";

/** Files of single documents that are on their way, by uid. Whoever asks meanwhile waits for the same one. */
const filesUnderWay = new Map<string, Promise<StoredDocument>>();

export const Data = {
  /**
   * Calls back with a document, at once where it is at hand, or with the error. Others are read from the pack that
   * holds them, else once from their own file. File texts are parsed, never run.
   */
  load(uid: string, callback: Callback): void {
    const arrive = (document: StoredDocument) => {
      dataCache[uid] = document;
      callback(document, null);
    };
    const document = documentsAtHand.get(uid);
    if (document && !isEdited()) arrive(document);
    else readDocument(uid).then(arrive, (error: Error) => callback(null, error));
  },

  /** Reads any packaged file as a text. */
  loadRaw(path: string, callback: (text: string | null, error: Error | null) => void): void {
    readText(path).then(
      (text) => callback(text, null),
      (error: Error) => callback(null, error),
    );
  },
};

async function readDocument(uid: string): Promise<StoredDocument> {
  const edited = isEdited() ? await readEdited(uid) : null;
  const known = edited ?? documentsAtHand.get(uid) ?? dataCache[uid];
  return known ?? (await readPack<StoredDocument>(PACK)).get(uid) ?? readOwnFile(uid);
}

async function readOwnFile(uid: string): Promise<StoredDocument> {
  const read = () => readBuildFile(`data/${uid}.data`, (text) => parseDocument(uid, text));
  const file = filesUnderWay.get(uid) ?? read().catch((reason) => askAnew(reason, read));
  filesUnderWay.set(uid, file);
  try {
    return await file;
  } finally {
    filesUnderWay.delete(uid);
  }
}

/** What came, but damaged, may be a wrong answer that the browser has kept: the next request passes that by. */
function askAnew<Content>(reason: unknown, read: () => Promise<Content>): Promise<Content> {
  if (reason instanceof LostFile || reason instanceof MissingFile) throw reason;
  return read();
}

/** Whether the authoring editor tests a game that it changes. */
function isEdited(): boolean {
  return $PARAMS.testOffline !== undefined;
}

/** What the authoring editor has written for a test; null for a document that is still as it was built. */
async function readEdited(uid: string): Promise<StoredDocument | null> {
  try {
    return JSON.parse(await readText(`./data/${uid}.json`));
  } catch (error) {
    if (error instanceof MissingFile) return null;
    throw error;
  }
}

/** Takes the text of a document's file; one that names another document is refused. */
function parseDocument(uid: string, text: string): StoredDocument {
  const head = ENTRY.exec(text);
  if (head?.[1] !== uid) throw new Error(`the file holds ${head ? `document "${head[1]}"` : "no document"}`);
  return JSON.parse(text.slice(head[0].length).replace(/;?\s*$/, ""));
}
