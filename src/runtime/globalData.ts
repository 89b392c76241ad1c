import { mergeWithDefaults } from "../engine/platform/records";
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

/** Data that were stored, with a default for whatever they lack: a gallery picture that they do not know is locked. */
export function completeGlobalData(stored?: Partial<GlobalData> | null): GlobalData {
  const data = mergeWithDefaults(createGlobalData(), stored);
  for (const { index } of RecordManager.cgGalleryArray) data.cgGallery[index] ??= { unlocked: false };
  return data;
}
