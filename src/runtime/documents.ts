/** One instruction of a scene or a common event. */
export interface StoredCommand {
  id: string;
  params: Record<string, unknown>;
  /** Depth of the block that the command stands in. */
  indent: number;
  uid?: string;
}

/** A text in the game's default language, under the id by which translations name it. */
export interface LocalizableText {
  lcId: string;
  defaultText?: string | { t: string } | LocalizableText | null;
  /** Which part of the text is meant, where it is shown in several. */
  part?: number;
}

export interface StringsEntry {
  /** The text. */
  t: string;
}

/** The name of a variable, for text codes. */
export interface VariableDeclaration {
  name: string;
  index: number;
  scope?: number;
  domain?: string;
}

/** What a document holds. The index brings `name`, `type` and a few more; the rest comes with the file. */
export interface DocumentItems {
  type: string;
  name: string;
  order?: number;
  commands: StoredCommand[];
  chapterUid?: string;
  localizableStrings?: Record<string, StringsEntry | string | undefined>;
  [field: string]: unknown;
}

/** A document that was asked for. The same object fills up when its file has come. */
export interface GameDocument {
  uid: string;
  items: DocumentItems;
  /** The file has come, or will never come: then `error` says why, and only the fields of the index are there. */
  loaded: boolean;
  error?: Error;
}
