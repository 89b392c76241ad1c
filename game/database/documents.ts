import type { GameDocument } from "../builders/document";
import { animationDocuments } from "./animations";
import { chapterDocuments } from "./chapters";
import { characterDocuments } from "./characters";
import { commonEventDocuments } from "./commonEvents";
import { customTextDocuments } from "./customTexts";
import { expressionDocuments } from "./expressions";
import { galleryDocuments } from "./gallery";
import { languageDocuments } from "./languages";
import { screenDocuments } from "./screens";
import { systemDocument } from "./system";
import { globalVariablesDocument, persistentVariablesDocument } from "./variables";

/**
 * All documents except those that the build adds: the story scenes and two lists. The engine keeps this order for
 * records and languages.
 */
export const documents: readonly GameDocument[] = [
  systemDocument,
  ...characterDocuments,
  ...expressionDocuments,
  ...galleryDocuments,
  ...animationDocuments,
  ...commonEventDocuments,
  globalVariablesDocument,
  persistentVariablesDocument,
  ...languageDocuments,
  ...customTextDocuments,
  ...chapterDocuments,
  ...screenDocuments,
];
