import { readBuildFile } from "../platform/buildHash";
import { resourceExtensions } from "../platform/filePaths";
import { ConnectionError, FileNotFoundError, readAndParse } from "../platform/readFile";
import { clearFontMetrics } from "./fontMeasuring";

const LONGEST_WAIT_MS = 10_000;
const FOLDER = "resources/";
const SHEET = `${FOLDER}fonts.css`;
const FIRST_PAUSE_MS = 500;
const LONGEST_PAUSE_MS = 4000;

/** What the game's sheet says of a face. */
interface FaceRule {
  family: string;
  file: string;
  descriptors: FontFaceDescriptors;
}

/**
 * Waits for every face that the game or its page declares: a canvas does not wait for a font, it writes with another
 * one. Rejects when a face cannot be read, or when they take too long; those that come later are used from then on.
 */
export async function loadWebFonts(): Promise<void> {
  const timeLimit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("the fonts take too long")), LONGEST_WAIT_MS);
  });
  await Promise.race([awaitAll([...Array.from(document.fonts, loadFace), addGameFonts()]), timeLimit]);
}

/** Ends when none of them is on its way any more. */
async function awaitAll(faces: Promise<void>[]): Promise<void> {
  for (const face of await Promise.allSettled(faces)) if (face.status === "rejected") throw face.reason;
}

async function addGameFonts(): Promise<void> {
  const declared = await loadFontRules();
  // Of two faces that are alike the browser takes the one that came last.
  const ofPage = new Set(Array.from(document.fonts, faceKey));
  const rules = declared.filter(({ family, descriptors: look }) => !ofPage.has(faceKey({ family, ...look })));
  const files = [...new Set(rules.map(({ file }) => file))];
  await awaitAll(files.map((file) => loadFontFile(file, rules)));
}

/** What texts choose a face by. */
function faceKey({
  family,
  style = "normal",
  weight = "normal",
}: FontFaceDescriptors & { family: string }): string {
  const boldness = weight.replace("normal", "400").replace("bold", "700");
  return `${family.replace(/["']/g, "")} ${style} ${boldness}`;
}

/** The browser itself would ask for the file only once, and write in other faces until the next start. */
async function loadFontFile(file: string, rules: FaceRule[]): Promise<void> {
  const ofFile = rules.filter((rule) => rule.file === file);
  const make = (bytes: ArrayBuffer): Promise<FontFace[]> =>
    Promise.all(ofFile.map(({ family, descriptors: look }) => new FontFace(family, bytes, look).load()));
  for (const face of await retryUntilRead(() => readAndParse(file, make))) document.fonts.add(face);
  clearFontMetrics();
}

let sheet: Promise<FaceRule[]> | null = null;

/** Reads the sheet that declares the faces of the resource table. */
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
  if (!rules) throw new Error(`"${SHEET}" declares no faces`);
  return rules.map(parseRule);
}

/** Scripts have other names for what a sheet says: "size-adjust" is `sizeAdjust`, "font-style" is `style`. */
function parseRule(rule: string): FaceRule {
  const fields = Array.from(rule.matchAll(/([a-z-]+):\s*([^;}]+)/g), ([, name = "", value = ""]) => [
    name.replace("font-", "").replace(/-(.)/g, (_, letter: string) => letter.toUpperCase()),
    value,
  ]);
  const { family, src, ...look } = Object.fromEntries(fields) as Record<string, string>;
  const [, file] = /url\(["']?([^"')]+)/.exec(src ?? "") ?? [];
  return { family: (family ?? "").replace(/["']/g, ""), file: FOLDER + file, descriptors: look };
}

/** Asks again for what the line has not brought, and ever more rarely for what came and is of no use: that costs bytes. */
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
    throw new Error(`the face "${face.family}" cannot be read`);
  });
}
