import { $PARAMS } from "../../services";
import { readBuildFile } from "./buildHash";
import { ConnectionError, FileNotFoundError, readText } from "./readFile";
import { readPack } from "./readPack";

/** Part of the game's data, such as a scene or a database record. */
export interface StoredDocument {
  uid: string;
  items: { type?: string; name?: string; [field: string]: unknown };
}

type Callback = (document: StoredDocument | null, error: Error | null) => void;

/** Documents that loaded in parallel with the game's bundle, by uid: all except the scenes after the title screen. */
export const preloadedDocuments = new Map<string, StoredDocument>();

/** Documents that `Data.load` has loaded, by uid. */
export const dataCache: Record<string, StoredDocument | undefined> = {};

/** Uids of the documents that `disposeDocument` has removed. */
const disposed = new Set<string>();

/** Removes a document from memory. Later requests read the document's own file again. */
export function disposeDocument(uid: string): void {
  delete dataCache[uid];
  disposed.add(uid);
}

const ENTRY = /^GS\.dataCache\['([^']+)'\] = /;
/** File with the first scenes after the title screen. Each later scene has its own file. */
const SCENE_PACK = "data/scenes.json";

/** Documents that are loading from their own files, by uid. Parallel calls share one request. */
const pendingFiles = new Map<string, Promise<StoredDocument>>();

export const Data = {
  /**
   * Loads a document and calls `callback` with the document or the error. If the document was preloaded, this usually
   * happens before `load` returns. The text of a file is parsed, never run.
   */
  load(uid: string, callback: Callback): void {
    const deliver = (document: StoredDocument) => {
      dataCache[uid] = document;
      callback(document, null);
    };
    const document = preloadedDocuments.get(uid);
    if (document && !disposed.has(uid) && !isEditorTest()) deliver(document);
    else readDocument(uid).then(deliver, (error: Error) => callback(null, error));
  },

  /** Reads any file of the game as text. */
  loadRaw(path: string, callback: (text: string | null, error: Error | null) => void): void {
    readText(path).then(
      (text) => callback(text, null),
      (error: Error) => callback(null, error),
    );
  },
};

async function readDocument(uid: string): Promise<StoredDocument> {
  const edited = isEditorTest() ? await readEditedDocument(uid) : null;
  if (disposed.has(uid)) return edited ?? readDocumentFile(uid);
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

/**
 * Calls `read` again if a file was damaged. The browser may have cached it, so the new request uses another URL. Throws
 * `reason` again if the connection has failed or the file is missing.
 */
function retryDamaged<Content>(reason: unknown, read: () => Promise<Content>): Promise<Content> {
  if (reason instanceof ConnectionError || reason instanceof FileNotFoundError) throw reason;
  return read();
}

function isEditorTest(): boolean {
  return $PARAMS.testOffline !== undefined;
}

/** Reads a document that the authoring editor has changed for a test. Returns null if the document is unchanged. */
async function readEditedDocument(uid: string): Promise<StoredDocument | null> {
  try {
    return JSON.parse(await readText(`./data/${uid}.json`));
  } catch (error) {
    if (error instanceof FileNotFoundError) return null;
    throw error;
  }
}

/** Parses the text of a document's file. Throws if the file contains another document. */
function parseDocument(uid: string, text: string): StoredDocument {
  const head = ENTRY.exec(text);
  if (head?.[1] !== uid) throw new Error(`the file holds ${head ? `document "${head[1]}"` : "no document"}`);
  return JSON.parse(text.slice(head[0].length).replace(/;?\s*$/, ""));
}
