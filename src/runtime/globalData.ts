import { completeRecord } from "../engine/platform/records";
import { RecordManager } from "../services";
import { STORAGE_VERSION } from "./settings";
import type { PersistentVariables } from "./variablesByDomain";

/** What outlives a single game: messages read, pictures unlocked, and the persistent variables. */
export interface GlobalData extends PersistentVariables {
  /** By the message's text as it was shown. */
  messages: Record<string, { read: boolean } | undefined>;
  /** By the gallery record's id. */
  cgGallery: Record<string, { unlocked: boolean } | undefined>;
  version: number;
}

/** Nothing read, nothing unlocked. The persistent variables of earlier data live on in the new ones. */
export function createGlobalData(earlier?: Partial<GlobalData> | null): GlobalData {
  return {
    messages: {},
    cgGallery: {},
    version: STORAGE_VERSION,
    persistentNumbers: earlier?.persistentNumbers ?? {},
    persistentStrings: earlier?.persistentStrings ?? {},
    persistentBooleans: earlier?.persistentBooleans ?? {},
    persistentLists: earlier?.persistentLists ?? {},
  };
}

/** Data that were stored, with a default for whatever they lack. */
export const completeGlobalData = (stored?: Partial<GlobalData> | null): GlobalData =>
  completeRecord(createGlobalData(), stored);

/** Enters every gallery picture that the data do not know yet, as locked. */
export function addGalleryEntries({ cgGallery }: GlobalData): void {
  for (const { index } of RecordManager.cgGalleryArray) cgGallery[index] ??= { unlocked: false };
}
