import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Data, disposeDocument } from "../engine/platform/Data";
import type { DocumentItems, GameDocument } from "./documents";

const INDEX = "SUMMARIES";
/** Minimum time before a failed document is requested again. */
const RETRY_DELAY_MS = 2000;

/** Fields of a document that are known before the document has loaded. */
type DocumentSummary = Pick<GameDocument, "items">;

/**
 * Loads the game's documents by uid or by type. A request immediately returns a document object, which gets its
 * contents when the file has loaded. The event "loaded" is emitted when no requested document is loading any more. A
 * document that cannot be read counts as loaded, with an error, and is loaded again by a later request.
 */
export class DataManager {
  documentsByUid: Record<string, GameDocument | undefined> = {};
  documents: GameDocument[] = [];
  documentsLoaded = true;
  /** Document that lists all documents of the game. */
  summaries: GameDocument | null = null;
  events = new Component_EventEmitter();
  /** Whether `load` was called since "loaded" was last emitted. */
  private isLoadedEventDue = false;
  private readonly failureTimes = new Map<GameDocument, number>();

  /** Returns a document and loads it if necessary. Returns null for a uid that `summaries` does not contain. */
  getDocument(uid: string): GameDocument | null {
    const known = this.documentsByUid[uid];
    if (known) {
      if (known.error && performance.now() > this.failureTimes.get(known)! + RETRY_DELAY_MS) this.load(known);
      return known;
    }
    const isIndexLoaded = Boolean(this.summaries?.items);
    const summary = this.getDocumentSummary(uid);
    if (isIndexLoaded && !summary) return null;
    const document = { uid, items: summary?.items as DocumentItems, loaded: false };
    this.documentsByUid[uid] = document;
    this.documents.push(document);
    if (uid === INDEX) this.summaries = document;
    this.load(document);
    return document;
  }

  /** Returns all documents of a type, in the order of `summaries`, and loads the missing ones. */
  getDocumentsByType(type: string): GameDocument[] {
    return this.uidsOfType(type).map((uid) => this.getDocument(uid) as GameDocument);
  }

  getDocumentByType(type: string): GameDocument | null {
    const [uid] = this.uidsOfType(type);
    return uid === undefined ? null : this.getDocument(uid);
  }

  /** Returns the first document with this type and name, without loading any other document. */
  findDocument(type: string, name: string): GameDocument | null {
    const uid = this.uidsOfType(type).find((uid) => this.index[uid]!.items.name === name);
    return uid === undefined ? null : this.getDocument(uid);
  }

  getDocumentSummary(uid: string): DocumentSummary | null {
    const entries = this.index;
    return (Object.hasOwn(entries, uid) && entries[uid]) || null;
  }

  /** Removes the documents of a type. The next request reads them from their files again. */
  disposeDocumentsByType(type: string): void {
    for (const { uid, items } of this.documents) {
      if (items?.type !== type) continue;
      delete this.documentsByUid[uid];
      disposeDocument(uid);
    }
    this.documents = this.documents.filter(({ items }) => items?.type !== type);
  }

  /** Emits "loaded" when all documents have loaded, and again if a listener requests more documents. */
  update(): void {
    if (!this.isLoadedEventDue || !this.documents.every(isLoaded)) return;
    this.isLoadedEventDue = false;
    this.documentsLoaded = true;
    this.events.emit("loaded", this);
  }

  private get index(): Record<string, DocumentSummary> {
    return (this.summaries?.items ?? {}) as unknown as Record<string, DocumentSummary>;
  }

  private uidsOfType(type: string): string[] {
    const entries = this.index;
    return Object.keys(entries).filter((uid) => entries[uid]?.items?.type === type);
  }

  private load(document: GameDocument): void {
    this.isLoadedEventDue = true;
    document.loaded = false;
    delete document.error;
    Data.load(document.uid, (stored, error) => {
      if (stored) document.items = stored.items as DocumentItems;
      if (error) {
        document.error = error;
        this.failureTimes.set(document, performance.now());
        console.error(
          `[DataManager] document "${document.uid}" cannot be used: ${error.message}; the game continues without it`,
        );
      }
      document.loaded = true;
    });
    if (!document.loaded) this.documentsLoaded = false;
  }
}

function isLoaded(document: GameDocument): boolean {
  return document.loaded;
}
