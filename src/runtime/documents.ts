/** Command of a scene or a common event. */
export interface StoredCommand {
  id: string;
  params: Record<string, unknown>;
  /** Nesting depth of the block that contains the command. */
  indent: number;
  uid?: string;
}

/** Text with an id for its translations. `defaultText` is used if no text has this id. */
export interface LocalizableText {
  lcId: string;
  defaultText?: string | { t: string } | LocalizableText | null;
  /** Index of the part of a message to show. The parts are those of the text in the default language. */
  part?: number;
}

export interface StringsEntry {
  /** Text in the document's language. */
  t: string;
}

/** Declares the name of a variable, so that text codes can refer to the variable by this name. */
export interface VariableDeclaration {
  name: string;
  index: number;
  scope?: number;
  domain?: string;
}

/**
 * Contents of a document. The list of all documents already contains `name`, `type` and a few other fields; the rest is
 * loaded with the document.
 */
export interface DocumentItems {
  type: string;
  name: string;
  order?: number;
  commands: StoredCommand[];
  chapterUid?: string;
  localizableStrings?: Record<string, StringsEntry | string | undefined>;
  [field: string]: unknown;
}

/** Document that may still be loading. `items` is complete when its file has loaded. */
export interface GameDocument {
  uid: string;
  items: DocumentItems;
  /**
   * Whether loading has ended, successfully or not. After a failure, `error` gives the reason, and `items` only has the
   * fields from `DataManager.summaries`.
   */
  loaded: boolean;
  error?: Error;
}
