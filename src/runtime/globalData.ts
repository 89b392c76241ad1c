import { mergeWithDefaults } from "../engine/platform/records";
import { RecordManager } from "../services";
import { STORAGE_VERSION } from "./settings";
import type { PersistentVariables } from "./variablesByDomain";

/** Progress that all saved games of a player share: read messages, unlocked pictures and persistent variables. */
export interface GlobalData extends PersistentVariables {
  /** Read messages, by their text including text codes. */
  messages: Record<string, { read: boolean } | undefined>;
  /** Gallery pictures, by record id. */
  cgGallery: Record<string, { unlocked: boolean } | undefined>;
  version: number;
}

/**
 * Creates progress without read messages and unlocked pictures. Only the persistent variables are copied from
 * `earlier`.
 */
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

/** Returns the stored data, with defaults for missing fields. New gallery pictures are locked. */
export function completeGlobalData(stored?: Partial<GlobalData> | null): GlobalData {
  const data = mergeWithDefaults(createGlobalData(), stored);
  for (const { index } of RecordManager.cgGalleryArray) data.cgGallery[index] ??= { unlocked: false };
  return data;
}
