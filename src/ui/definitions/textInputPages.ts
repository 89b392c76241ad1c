import type { LocalizableText } from "../../runtime/documents";
import { formula } from "../../runtime/Formula";
import { lcs } from "../../runtime/texts";
import { RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";

const DEFAULT_PAGES: (string | LocalizableText)[] = [
  "ABCDEFGHIJKLMNOPQRSTUVWXYZ",
  "abcdefghijklmnopqrstuvwxyz",
  "0123456789",
  "",
];

/** The keys of the text input, page by page: those of the game's database, or else letters and digits. */
export function generateTextInputPages(): UIDescriptor[][] {
  const pages = RecordManager.system?.textInputPages ?? DEFAULT_PAGES;
  return Array.from(pages, (page, index) =>
    generateTextInputPage(String(lcs(page) ?? DEFAULT_PAGES[index] ?? "")),
  );
}

/** A key for each character. */
function generateTextInputPage(characters: string): UIDescriptor[] {
  return characters.split("").map((text) => ({
    type: "ui.Letter",
    params: { text, target: formula(() => "textField.textInput") },
  }));
}

/** By this name other definitions ask for the keys. */
export const Helper = { generateTextInputPages, generateTextInputPage };
