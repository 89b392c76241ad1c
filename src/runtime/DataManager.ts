import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Data, dataCache } from "../engine/platform/Data";
import type { DocumentItems, GameDocument } from "./documents";

const INDEX = "SUMMARIES";
/** A document that failed is not asked for again sooner. */
const RETRY_DELAY_MS = 2000;

/** An entry of the index: what is known of a document before its file is read. */
type DocumentSummary = Pick<GameDocument, "items">;

/**
 * Hands out the game's documents, by uid or by type, before their files have come, and tells with "loaded" when
 * nothing is pending any more. A document that cannot be read counts as loaded, with an error; whoever needs it next
 * has it read again.
 */
export class DataManager {
  documentsByUid: Record<string, GameDocument | undefined> = {};
  documents: GameDocument[] = [];
  documentsLoaded = true;
  /** The index of all documents. */
  summaries: GameDocument | null = null;
  events = new Component_EventEmitter();
  /** Something was asked for since "loaded" was raised last. It may have been at hand. */
  private isLoadedEventDue = false;
  private readonly failureTimes = new Map<GameDocument, number>();

  /** Gives nothing for a uid that the index does not list. */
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

  /** In the order of the index, each requested when it is new. */
  getDocumentsByType(type: string): GameDocument[] {
    return this.uidsOfType(type).map((uid) => this.getDocument(uid) as GameDocument);
  }

  getDocumentByType(type: string): GameDocument | null {
    const [uid] = this.uidsOfType(type);
    return uid === undefined ? null : this.getDocument(uid);
  }

  /** The first document of a type that has this name. The index knows the names: no other is read. */
  findDocument(type: string, name: string): GameDocument | null {
    const uid = this.uidsOfType(type).find((uid) => this.index[uid]!.items.name === name);
    return uid === undefined ? null : this.getDocument(uid);
  }

  getDocumentSummary(uid: string): DocumentSummary | null {
    const entries = this.index;
    return (Object.hasOwn(entries, uid) && entries[uid]) || null;
  }

  /** Forgets the documents of a type; the next request reads their files again. */
  disposeDocumentsByType(type: string): void {
    for (const { uid, items } of this.documents) {
      if (items?.type !== type) continue;
      delete this.documentsByUid[uid];
      delete dataCache[uid];
    }
    this.documents = this.documents.filter(({ items }) => items?.type !== type);
  }

  /** Once a frame. Listeners may request more; they hear of that in a later frame. */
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
          `[DataManager] document "${document.uid}" cannot be used: ${error.message}; the game goes on without it`,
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
