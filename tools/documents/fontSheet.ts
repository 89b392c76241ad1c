import { readFileSync } from "node:fs";
import { contentHash } from "./contentHash.ts";

const folder = "public/resources";
const sheet = readFileSync(`${folder}/fonts.css`, "utf8");

/** Fonts that the game brings, in the order in which they are loaded: their files have their names. */
export const fonts: readonly string[] = Array.from(
  sheet.matchAll(/font-family: "(.+)";\s+src: url\("Graphics\/Fonts\/\1\./g),
  ([, name = ""]) => name,
);

/** The sheet that declares them, with every file under its mark, so that no cache gives an older one. */
export const fontSheetWithHashes = (): string =>
  sheet.replace(
    /url\("(.+?)"\)/g,
    (_, file) => `url("${file}?${contentHash(readFileSync(`${folder}/${file}`))}")`,
  );
