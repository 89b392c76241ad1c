import { $PARAMS } from "../../services";
import { MissingFile, readText } from "./readFile";

/** A document as its file holds it. */
export interface StoredDocument {
  uid: string;
  items: { type?: string; name?: string; [field: string]: unknown };
}

type Callback = (document: StoredDocument | null, error: Error | null) => void;

/** Every document that has arrived, by uid. */
export const dataCache: Record<string, StoredDocument | undefined> = {};

const ENTRY = /^GS\.dataCache\['([^']+)'\] = /;
const PACK = "data/pack.json";

/** By uid. */
type Pack = Map<string, StoredDocument>;

let pack: Promise<Pack> | null = null;

export const Data = {
  /**
   * Reads a document, from the pack of all documents where there is one, else from its own file, and calls back
   * with it or with the error. File texts are parsed, never run.
   */
  load(uid: string, callback: Callback): void {
    readDocument(uid).then(
      (document) => {
        dataCache[uid] = document;
        callback(document, null);
      },
      (error: Error) => callback(null, error),
    );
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
  if ($PARAMS.testOffline !== undefined) {
    const edited = await readEdited(uid);
    if (edited) return edited;
  }
  const packed = (await readPack()).get(uid);
  return packed ?? parseDocument(uid, await readText(`data/${uid}.data`));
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

/** A pack that does not come, or only half, is asked for again with the next documents. */
function readPack(): Promise<Pack> {
  pack ??= readText(PACK)
    .then((text): Pack => new Map(Object.entries(JSON.parse(text))))
    .catch((error): Pack => {
      if (!(error instanceof MissingFile)) pack = null;
      return new Map();
    });
  return pack;
}

/** Takes the text of a document's file; one that names another document is refused. */
export function parseDocument(uid: string, text: string): StoredDocument {
  const head = ENTRY.exec(text);
  if (head?.[1] !== uid) throw new Error(`the file holds ${head ? `document "${head[1]}"` : "no document"}`);
  return JSON.parse(text.slice(head[0].length).replace(/;?\s*$/, ""));
}
