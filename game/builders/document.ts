import { collectStrings, collectVariables } from "./collectDeclarations";
import { flatten, type Steps } from "./command";
import { withUids } from "./commandUids";

/** A data file that the game reads at run time: a scene, a chapter or a database record. */
export interface GameDocument {
  readonly uid: string;
  readonly isLoaded: true;
  readonly lastModificationTime: 0;
  readonly items: DocumentItems;
  /**
   * Fields to copy from `items` to the index of all documents. The engine can read the index before it loads the
   * document.
   */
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
  /** Uid of the scene from which this scene branches off, or of the chapter that contains it. */
  readonly parentId: string;
  readonly chapterUid: string;
  readonly order: number;
  readonly steps: Steps;
}

export function sceneDocument({ uid, steps, name, ...treeFields }: SceneRecord): GameDocument {
  const commands = withUids(flatten(steps));
  const localizableStrings = collectStrings(commands);
  return gameDocument(
    uid,
    { name, type: "vn.scene", ...treeFields, ...collectVariables(commands), commands, localizableStrings },
    ["name", "type", "parentId", "chapterUid", "order"],
  );
}

interface DataRecord {
  readonly uid: string;
  readonly category: string;
  readonly name: string;
  readonly order?: number;
  /** Uid of the folder that contains the record. */
  readonly folder?: string;
  readonly isFolder?: boolean;
  /** Whether the engine can find the record by its uid. Default: true. */
  readonly isRegistered?: boolean;
  readonly data: object;
}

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
