import { defineComputed } from "../../engine/platform/records";
import type { Object_Scene } from "../../objects/Object_Scene";
import { dataFields } from "../../runtime/dataFields";
import type { GameDocument } from "../../runtime/documents";
import type { GalleryRecord } from "../../runtime/records";
import { GameManager, LanguageManager, RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import { generateTextInputPages } from "./textInputPages";

/** Records of the game that others take the place of while a screen is open: it reads them where they are. */
const LIVE_FIELDS = ["settings", "tempSettings", "globalData", "backlog", "saveGameSlots"] as const;

/** The data fields of the built-in screens. */
export type DataFields = Pick<typeof GameManager, (typeof LIVE_FIELDS)[number]> & {
  database: typeof RecordManager;
  /** The scene of the story; none before the first. */
  scene: Object_Scene | null;
  languages: typeof LanguageManager.languages;
  /** Chapters that the gallery has pictures of. */
  chapters: GameDocument[];
  cgGalleryByChapter: Record<string, GalleryRecord[]>;
  textInputPages: UIDescriptor[][];
};

/** What formulas of the built-in definitions read. */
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
