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
/** Documents that come together: all that the title needs, then the scenes that follow. */
const PACKS = ["data/start.json", "data/scenes.json"];

/** By uid. */
type Pack = Map<string, StoredDocument>;

const packs = new Map<string, Promise<Pack>>();

export const Data = {
  /**
   * Reads a document, from a pack where there is one that holds it, else from its own file, and calls back with it or
   * with the error. File texts are parsed, never run.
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
  for (const path of PACKS) {
    const packed = (await readPack(path)).get(uid);
    if (packed) return packed;
  }
  return parseDocument(uid, await readText(`data/${uid}.data`));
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
function readPack(path: string): Promise<Pack> {
  const known = packs.get(path);
  if (known) return known;
  const pack = readText(path)
    .then((text): Pack => new Map(Object.entries(JSON.parse(text))))
    .catch((error): Pack => {
      if (!(error instanceof MissingFile)) packs.delete(path);
      return new Map();
    });
  packs.set(path, pack);
  return pack;
}

/** Takes the text of a document's file; one that names another document is refused. */
export function parseDocument(uid: string, text: string): StoredDocument {
  const head = ENTRY.exec(text);
  if (head?.[1] !== uid) throw new Error(`the file holds ${head ? `document "${head[1]}"` : "no document"}`);
  return JSON.parse(text.slice(head[0].length).replace(/;?\s*$/, ""));
}
