import { defineComputed } from "../../engine/platform/records";
import type { Object_Scene } from "../../objects/Object_Scene";
import { dataFields } from "../../runtime/dataFields";
import type { GameDocument } from "../../runtime/documents";
import type { GalleryRecord } from "../../runtime/records";
import { GameManager, LanguageManager, RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import { generateTextInputPages } from "./textInputPages";

/** Fields of `GameManager` that can get a new value while a screen is open, so they are read at each access. */
const LIVE_FIELDS = ["settings", "tempSettings", "globalData", "backlog", "saveGameSlots"] as const;

/** Data that formulas of the built-in screens can read. */
export type DataFields = Pick<typeof GameManager, (typeof LIVE_FIELDS)[number]> & {
  database: typeof RecordManager;
  /** Scene that runs story commands. A menu of the engine, such as the settings, does not replace it. Null at first. */
  scene: Object_Scene | null;
  languages: typeof LanguageManager.languages;
  /** Chapters that have pictures in the gallery. */
  chapters: GameDocument[];
  cgGalleryByChapter: Record<string, GalleryRecord[]>;
  textInputPages: UIDescriptor[][];
};

/** Returns the data that formulas of the current screen can read. */
export function getDataFields(): DataFields {
  return dataFields as unknown as DataFields;
}

export function createDefaultDataFields(): Record<string, unknown> {
  const { chapters, scene } = GameManager;
  const cgGalleryByChapter: Record<string, GalleryRecord[]> = {};
  for (const picture of RecordManager.cgGalleryArray ?? []) {
    const chapterUid = picture.relationData?.chapter?.uid ?? "";
    cgGalleryByChapter[chapterUid] ??= [];
    cgGalleryByChapter[chapterUid].push(picture);
  }
  const data = {
    database: RecordManager,
    scene,
    languages: LanguageManager.languages,
    chapters: chapters.filter(({ uid }) => Object.hasOwn(cgGalleryByChapter, uid)),
    cgGalleryByChapter,
    textInputPages: generateTextInputPages(),
  };
  for (const name of LIVE_FIELDS) defineComputed(data, name, () => GameManager[name]);
  return data;
}
