import { readFileSync } from "node:fs";
import { contentHash } from "./contentHash.ts";

const folder = "public/resources";
const sheet = readFileSync(`${folder}/fonts.css`, "utf8");

/** Names of the game's own fonts, in the order of the style sheet. Each font file is named after its font. */
export const fonts: readonly string[] = Array.from(
  sheet.matchAll(/font-family: "(.+)";\s+src: url\("Graphics\/Fonts\/\1\./g),
  ([, name = ""]) => name,
);

/**
 * Returns the style sheet of the game's fonts. The URLs contain content hashes, so that caches do not return old files.
 */
export const fontSheetWithHashes = (): string =>
  sheet.replace(
    /url\("(.+?)"\)/g,
    (_, file) => `url("${file}?${contentHash(readFileSync(`${folder}/${file}`))}")`,
  );
