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

/** Returns the keys of each keyboard page. The game's database can replace the default letters and digits. */
export function generateTextInputPages(): UIDescriptor[][] {
  const pages = RecordManager.system?.textInputPages ?? DEFAULT_PAGES;
  return Array.from(pages, (page, index) =>
    generateTextInputPage(String(lcs(page) ?? DEFAULT_PAGES[index] ?? "")),
  );
}

/** Returns one page of the keyboard, with a key for each character. */
function generateTextInputPage(characters: string): UIDescriptor[] {
  return characters.split("").map((text) => ({
    type: "ui.Letter",
    params: { text, target: formula(() => "textField.textInput") },
  }));
}

/** Published as `ui.Helper`, so that host pages can use these functions in their own screens. */
export const Helper = { generateTextInputPages, generateTextInputPage };
