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
  SystemRecord,
} from "./records";
import { lcs } from "./texts";

/** Records by id and by place: `characters[id]` and `characters[0]`. */
export type Records<T> = Record<string | number, T | undefined>;

const translatedFields = ["name", "description", "removeMessage", "usingMessage"];

/**
 * The game's database, filed by category. Each category c has its records by id and place (`c`), in a row
 * (`cArray`) and as documents (`cCollection`). A category without records has none of the three.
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
  /** The documents of each category that has any. */
  collectionDocuments: Records<GameDocument>[] = [];
  /** The texts of all records, by string id. */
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

  /** Requests every record; `initialize` files them once they have come. */
  load(): void {
    this.documents = DataManager.getDocumentsByType("data_record");
  }

  /** Throws when the database has no system record: no game can run without it. */
  initialize(): void {
    for (const document of this.documents) {
      if (!document.error) this.addRecord(document);
    }
    const [system] = (this.categories.systemArray ?? []) as SystemRecord[];
    if (!system) throw new Error("The game's database has no system record.");
    system.colors = (system.colors ?? []).map((color) => Color.fromObject(color));
    for (const position of system.objectPositions ?? []) {
      if (position) position.func = positionOperation(position.name);
    }
    this.system = system;
    this.rememberCharacterNames();
    this.initialized = true;
  }

  /** A game may rename its characters; the next one begins with the names of the database. */
  resetCharacterNames(): void {
    for (const [character, name] of this.characterNames) character.name = name;
  }

  /** Puts the texts of the current language in place of the records' localizable names and descriptions, once. */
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

  /** Ids come from saved games and variables too: none finds what every object has. */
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
    const place = list.push(data) - 1;
    for (const key of [place, id]) {
      (this.categories[category] as Records<object>)[key] = data;
      collection[key] = document;
    }
  }
}

interface RecordItems {
  category: string;
  /** Missing in folders that are not filed. */
  id?: string;
  data: { index?: string };
  localizableStrings?: Record<string, StringsEntry>;
}
