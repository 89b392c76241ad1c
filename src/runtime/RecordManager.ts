import { Color } from "../engine/platform/Color";
import { DataManager } from "../services";
import type { GameDocument, StringsEntry } from "./documents";
import { positionOperation } from "./objectPositions";
import type {
  AnimationRecord,
  CharacterRecord,
  CommonEventRecord,
  ExpressionRecord,
  GalleryRecord,
  GraphicReference,
  SystemRecord,
} from "./records";
import { lcs } from "./texts";

/** Records by id and by index: both `characters[id]` and `characters[0]` work. */
export type Records<T> = Record<string | number, T | undefined>;

const translatedFields = ["name", "description", "removeMessage", "usingMessage"];

/**
 * The game's database, with three properties for each category of records. For example, `characters` contains the
 * characters and `charactersCollection` their documents, both by id and by index. `charactersArray` lists all
 * characters.
 */
export class RecordManager {
  declare characters: Records<CharacterRecord>;
  declare charactersArray: CharacterRecord[];
  declare characterExpressions: Records<ExpressionRecord>;
  declare characterExpressionsArray: ExpressionRecord[];
  declare commonEvents: Records<CommonEventRecord>;
  declare commonEventsArray: CommonEventRecord[];
  declare cgGallery: Records<GalleryRecord>;
  declare cgGalleryArray: GalleryRecord[];
  declare animations: Records<AnimationRecord>;
  declare animationsArray: AnimationRecord[];
  declare system: SystemRecord;

  documents: GameDocument[] = [];
  /** One element for each category: the documents of its records, by record id and by index. */
  collectionDocuments: Records<GameDocument>[] = [];
  /** Texts of all records, by string id. */
  localizableStrings: Record<string, StringsEntry | undefined> = {};
  initialized = false;
  translated = false;
  private readonly characterNames = new Map<CharacterRecord, CharacterRecord["name"]>();

  constructor() {
    for (const category of [
      "characters",
      "characterExpressions",
      "commonEvents",
      "cgGallery",
      "animations",
    ]) {
      this.addCategory(category);
    }
  }

  /** Requests all records. Call `initialize` when they have loaded. */
  load(): void {
    this.documents = DataManager.getDocumentsByType("data_record");
  }

  /** Adds the loaded records to the database. Throws if there is no system record, which every game needs. */
  initialize(): void {
    for (const document of this.documents) {
      if (!document.error) this.addRecord(document);
    }
    const [system] = (this.categories.systemArray ?? []) as SystemRecord[];
    if (!system) throw new Error("The game's database has no system record.");
    const icons = this.documents.flatMap(
      ({ items }) => (items.data as { icon?: GraphicReference } | undefined)?.icon?.name ?? [],
    );
    system.iconSets = [...new Set(icons)];
    system.colors = (system.colors ?? []).map((color) => Color.fromObject(color));
    for (const position of system.objectPositions ?? []) {
      if (position) position.func = positionOperation(position.name);
    }
    this.system = system;
    this.rememberCharacterNames();
    this.initialized = true;
  }

  /** Restores the characters' names from the database for a new game, since commands can rename characters. */
  resetCharacterNames(): void {
    for (const [character, name] of this.characterNames) character.name = name;
  }

  /** Replaces the records' names and descriptions by their texts in the current language. Later calls do nothing. */
  translate(): void {
    if (this.translated) return;
    this.translated = true;
    for (const { items } of this.documents) {
      const data = items.data as Record<string, unknown>;
      for (const field of translatedFields) if (data?.[field]) data[field] = lcs(data[field]);
    }
    this.rememberCharacterNames();
  }

  private rememberCharacterNames(): void {
    for (const character of this.charactersArray) this.characterNames.set(character, character.name);
  }

  private get categories(): Record<string, unknown> {
    return this as unknown as Record<string, unknown>;
  }

  /**
   * Adds the properties of a category. Its records are kept in objects without a prototype, so that an id such as
   * "constructor" from a saved game finds no record.
   */
  private addCategory(category: string): void {
    const [records, documents] = [Object.create(null), Object.create(null)];
    Object.assign(this, {
      [category]: records,
      [`${category}Array`]: [],
      [`${category}Collection`]: documents,
    });
  }

  private addRecord(document: GameDocument): void {
    const { category, id, data, localizableStrings } = document.items as unknown as RecordItems;
    Object.assign(this.localizableStrings, localizableStrings);
    if (!this.categories[category]) this.addCategory(category);
    const collection = this.categories[`${category}Collection`] as Records<GameDocument>;
    if (!this.collectionDocuments.includes(collection)) this.collectionDocuments.push(collection);
    if (!id) return;
    data.index = id;
    const list = this.categories[`${category}Array`] as object[];
    const index = list.push(data) - 1;
    for (const key of [index, id]) {
      (this.categories[category] as Records<object>)[key] = data;
      collection[key] = document;
    }
  }
}

interface RecordItems {
  category: string;
  /** Id of the record. Some folders that group records in the editor have no id and are not added to the database. */
  id?: string;
  data: { index?: string };
  localizableStrings?: Record<string, StringsEntry>;
}
