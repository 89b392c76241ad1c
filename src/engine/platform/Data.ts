import { $PARAMS } from "../../services";
import { readBuildFile } from "./buildHash";
import { ConnectionError, FileNotFoundError, readText } from "./readFile";
import { readPack } from "./readPack";

/** A document as its file holds it. */
export interface StoredDocument {
  uid: string;
  items: { type?: string; name?: string; [field: string]: unknown };
}

type Callback = (document: StoredDocument | null, error: Error | null) => void;

/** Documents that came beside the script, by uid: all but the later scenes. */
export const preloadedDocuments = new Map<string, StoredDocument>();

/** Every document that has arrived, by uid. */
export const dataCache: Record<string, StoredDocument | undefined> = {};

const ENTRY = /^GS\.dataCache\['([^']+)'\] = /;
/** Holds the scenes behind the first one, as far as they are needed soon. */
const SCENE_PACK = "data/scenes.json";

/** Files of single documents that are on their way, by uid. Whoever asks meanwhile waits for the same one. */
const pendingFiles = new Map<string, Promise<StoredDocument>>();

export const Data = {
  /**
   * Calls back with a document, at once where it is at hand, or with the error. Others are read from the pack that
   * holds them, else once from their own file. File texts are parsed, never run.
   */
  load(uid: string, callback: Callback): void {
    const deliver = (document: StoredDocument) => {
      dataCache[uid] = document;
      callback(document, null);
    };
    const document = preloadedDocuments.get(uid);
    if (document && !isEditorTest()) deliver(document);
    else readDocument(uid).then(deliver, (error: Error) => callback(null, error));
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
  const edited = isEditorTest() ? await readEditedDocument(uid) : null;
  const known = edited ?? preloadedDocuments.get(uid) ?? dataCache[uid];
  return known ?? (await readPack<StoredDocument>(SCENE_PACK)).get(uid) ?? readDocumentFile(uid);
}

async function readDocumentFile(uid: string): Promise<StoredDocument> {
  const read = () => readBuildFile(`data/${uid}.data`, (text) => parseDocument(uid, text));
  const file = pendingFiles.get(uid) ?? read().catch((reason) => retryDamaged(reason, read));
  pendingFiles.set(uid, file);
  try {
    return await file;
  } finally {
    pendingFiles.delete(uid);
  }
}

/** What came, but damaged, may be a wrong answer that the browser has kept: the next request passes that by. */
function retryDamaged<Content>(reason: unknown, read: () => Promise<Content>): Promise<Content> {
  if (reason instanceof ConnectionError || reason instanceof FileNotFoundError) throw reason;
  return read();
}

/** Whether the authoring editor tests a game that it changes. */
function isEditorTest(): boolean {
  return $PARAMS.testOffline !== undefined;
}

/** What the authoring editor has written for a test; null for a document that is still as it was built. */
async function readEditedDocument(uid: string): Promise<StoredDocument | null> {
  try {
    return JSON.parse(await readText(`./data/${uid}.json`));
  } catch (error) {
    if (error instanceof FileNotFoundError) return null;
    throw error;
  }
}

/** Takes the text of a document's file; one that names another document is refused. */
function parseDocument(uid: string, text: string): StoredDocument {
  const head = ENTRY.exec(text);
  if (head?.[1] !== uid) throw new Error(`the file holds ${head ? `document "${head[1]}"` : "no document"}`);
  return JSON.parse(text.slice(head[0].length).replace(/;?\s*$/, ""));
}
