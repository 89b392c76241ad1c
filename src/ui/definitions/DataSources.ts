import type { Object_Scene } from "../../objects/Object_Scene";
import { dataFields } from "../../runtime/dataFields";
import type { GameDocument } from "../../runtime/documents";
import type { GalleryRecord } from "../../runtime/records";
import { GameManager, LanguageManager, RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import { generateTextInputPages } from "./textInputPages";

/** The data fields of the built-in screens. The records of the game are its own, not copies. */
export interface DataFields {
  database: typeof RecordManager;
  settings: typeof GameManager.settings;
  tempSettings: typeof GameManager.tempSettings;
  globalData: typeof GameManager.globalData;
  backlog: typeof GameManager.backlog;
  saveGameSlots: typeof GameManager.saveGameSlots;
  /** The scene of the story; none before the first. */
  scene: Object_Scene | null;
  languages: typeof LanguageManager.languages;
  /** Chapters that the gallery has pictures of. */
  chapters: GameDocument[];
  cgGalleryByChapter: Record<string, GalleryRecord[]>;
  textInputPages: UIDescriptor[][];
}

/** What formulas of the built-in definitions read. */
export function fields(): DataFields {
  return dataFields as unknown as DataFields;
}

export function createDefaultDataFields(): DataFields {
  const { backlog, chapters, globalData, saveGameSlots, scene, settings, tempSettings } = GameManager;
  const cgGalleryByChapter: Record<string, GalleryRecord[]> = {};
  for (const picture of RecordManager.cgGalleryArray ?? []) {
    const chapterUid = picture.relationData?.chapter?.uid ?? "";
    cgGalleryByChapter[chapterUid] ??= [];
    cgGalleryByChapter[chapterUid].push(picture);
  }
  return {
    database: RecordManager,
    settings,
    tempSettings,
    globalData,
    backlog,
    saveGameSlots,
    scene,
    languages: LanguageManager.languages,
    chapters: chapters.filter(({ uid }) => Object.hasOwn(cgGalleryByChapter, uid)),
    cgGalleryByChapter,
    textInputPages: generateTextInputPages(),
  };
}
