import { readBuildFile } from "../platform/buildHash";
import { resourceExtensions } from "../platform/filePaths";
import { ConnectionError, FileNotFoundError, readAndParse } from "../platform/readFile";
import { clearFontMetrics } from "./fontMeasuring";

const LONGEST_WAIT_MS = 10_000;
const FOLDER = "resources/";
const SHEET = `${FOLDER}fonts.css`;
const FIRST_PAUSE_MS = 500;
const LONGEST_PAUSE_MS = 4000;

/** An `@font-face` rule of the game's style sheet. */
interface FaceRule {
  family: string;
  file: string;
  descriptors: FontFaceDescriptors;
}

/**
 * Loads all fonts that the game or its host page declares, since a canvas draws with a fallback instead of waiting for
 * a font. Rejects if a font cannot be read or if loading takes too long. Fonts that arrive later are still used.
 */
export async function loadWebFonts(): Promise<void> {
  const timeLimit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("the fonts take too long to load")), LONGEST_WAIT_MS);
  });
  await Promise.race([awaitAll([...Array.from(document.fonts, loadFace), addGameFonts()]), timeLimit]);
}

/** Waits until all promises have settled, and only then rejects if one of them was rejected. */
async function awaitAll(promises: Promise<void>[]): Promise<void> {
  for (const result of await Promise.allSettled(promises))
    if (result.status === "rejected") throw result.reason;
}

async function addGameFonts(): Promise<void> {
  const declared = await loadFontRules();
  // Fonts that the host page declares take precedence over the game's own.
  const ofPage = new Set(Array.from(document.fonts, faceKey));
  const rules = declared.filter(
    ({ family, descriptors }) => !ofPage.has(faceKey({ family, ...descriptors })),
  );
  const files = [...new Set(rules.map(({ file }) => file))];
  await awaitAll(files.map((file) => loadFontFile(file, rules)));
}

/** Returns a key that is equal for font faces with equal family, style and weight. */
function faceKey({
  family,
  style = "normal",
  weight = "normal",
}: FontFaceDescriptors & { family: string }): string {
  const boldness = weight.replace("normal", "400").replace("bold", "700");
  return `${family.replace(/["']/g, "")} ${style} ${boldness}`;
}

/** Loads a font file and adds its faces. Unlike the browser, it retries after a failed request. */
async function loadFontFile(file: string, rules: FaceRule[]): Promise<void> {
  const ofFile = rules.filter((rule) => rule.file === file);
  const createFaces = (bytes: ArrayBuffer): Promise<FontFace[]> =>
    Promise.all(ofFile.map(({ family, descriptors }) => new FontFace(family, bytes, descriptors).load()));
  for (const face of await retryUntilRead(() => readAndParse(file, createFaces))) document.fonts.add(face);
  clearFontMetrics();
}

let sheet: Promise<FaceRule[]> | null = null;

/** Loads the `@font-face` rules of the game's style sheet. Returns an empty list if the game has no web fonts. */
export async function loadFontRules(): Promise<FaceRule[]> {
  const isNeeded = Object.entries(resourceExtensions()).some(
    ([key, ending]) => key.startsWith("Graphics/Fonts/") && ending === ".woff",
  );
  if (!isNeeded) return [];
  sheet ??= retryUntilRead(() => readBuildFile(SHEET, parseRules));
  return sheet;
}

function parseRules(text: string): FaceRule[] {
  const rules = text.match(/@font-face\s*{[^}]+}/g);
  if (!rules) throw new Error(`"${SHEET}" contains no @font-face rule`);
  return rules.map(parseRule);
}

/**
 * Parses an `@font-face` rule. Changes the property names to those of `FontFace`: "size-adjust" becomes `sizeAdjust`,
 * "font-style" becomes `style`.
 */
function parseRule(rule: string): FaceRule {
  const fields = Array.from(rule.matchAll(/([a-z-]+):\s*([^;}]+)/g), ([, name = "", value = ""]) => [
    name.replace("font-", "").replace(/-(.)/g, (_, letter: string) => letter.toUpperCase()),
    value,
  ]);
  const { family, src, ...descriptors } = Object.fromEntries(fields) as Record<string, string>;
  const [, file] = /url\(["']?([^"')]+)/.exec(src ?? "") ?? [];
  return { family: (family ?? "").replace(/["']/g, ""), file: FOLDER + file, descriptors };
}

/**
 * Repeats `read` until it succeeds. Rejects only if the server has no such file. After connection errors, the pauses
 * grow up to a maximum. Damaged downloads cost data, so their pauses grow without limit.
 */
async function retryUntilRead<Content>(read: () => Promise<Content>): Promise<Content> {
  for (let pause = FIRST_PAUSE_MS; ; pause *= 2) {
    try {
      return await read();
    } catch (reason) {
      if (reason instanceof FileNotFoundError) throw reason;
      if (reason instanceof ConnectionError) pause = Math.min(pause, LONGEST_PAUSE_MS);
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
}

async function loadFace(face: FontFace): Promise<void> {
  await face.load().catch(() => {
    throw new Error(`the font "${face.family}" cannot be read`);
  });
}
