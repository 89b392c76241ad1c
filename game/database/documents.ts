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
 * All documents except the story scenes and two lists that the build adds. Their order is also the order of records and
 * languages in the engine.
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
