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
 * All documents except the story scenes, the resource table and the document index, which the build adds. The engine
 * keeps this order for records and languages.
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
