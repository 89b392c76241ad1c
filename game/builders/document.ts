import { collectStrings, collectVariables } from "./collectDeclarations";
import { flatten, type Steps } from "./command";
import { withUids } from "./commandUids";

/** One packaged file: a scene, a chapter, a record of the database. */
export interface GameDocument {
  readonly uid: string;
  readonly isLoaded: true;
  readonly lastModificationTime: 0;
  readonly items: DocumentItems;
  /** The items that the document index repeats, so that they are known before the file has arrived. */
  readonly summary: readonly string[];
}

interface DocumentItems {
  readonly name: string;
  readonly type: string;
  readonly [field: string]: unknown;
}

export const gameDocument = (
  uid: string,
  items: DocumentItems,
  summary: readonly string[] = ["name", "type"],
): GameDocument => ({
  uid,
  isLoaded: true,
  lastModificationTime: 0,
  items,
  summary,
});

interface SceneRecord {
  readonly uid: string;
  readonly name: string;
  /** Uid of the scene or chapter that it is filed under. */
  readonly parentId: string;
  readonly chapterUid: string;
  readonly order: number;
  readonly steps: Steps;
}

export function sceneDocument({ uid, steps, name, ...place }: SceneRecord): GameDocument {
  const commands = withUids(flatten(steps));
  const localizableStrings = collectStrings(commands);
  return gameDocument(
    uid,
    { name, type: "vn.scene", ...place, ...collectVariables(commands), commands, localizableStrings },
    ["name", "type", "parentId", "chapterUid", "order"],
  );
}

interface DataRecord {
  readonly uid: string;
  readonly category: string;
  readonly name: string;
  readonly order?: number;
  /** Uid of the folder that holds the record. */
  readonly folder?: string;
  readonly isFolder?: boolean;
  /** Folders of some categories only sort their records; the game does not file them. */
  readonly isRegistered?: boolean;
  readonly data: object;
}

/** A record of the database. */
export function dataRecord(record: DataRecord): GameDocument {
  const { uid, category, name, order, folder = "ROOT", isFolder = false, isRegistered = true, data } = record;
  return gameDocument(
    uid,
    {
      name,
      type: "data_record",
      ...(order !== undefined && { order }),
      category,
      ...(isRegistered && { id: uid }),
      isFolder,
      parentId: folder,
      data: { name, ...(isFolder && { isFolder }), ...data, ...(isRegistered && { index: uid }) },
      localizableStrings: collectStrings(data),
    },
    ["name", "type", "order"],
  );
}
