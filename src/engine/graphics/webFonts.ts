import { readBuildFile } from "../platform/buildHash";
import { resourceTable } from "../platform/filePaths";
import { LostFile, MissingFile, readAs } from "../platform/readFile";
import { forgetMetrics } from "./fontMeasuring";

const LONGEST_WAIT_MS = 10_000;
const FOLDER = "resources/";
const SHEET = `${FOLDER}fonts.css`;
const FIRST_PAUSE_MS = 500;
const LONGEST_PAUSE_MS = 4000;

/** What the game's sheet says of a face. */
interface FaceRule {
  family: string;
  file: string;
  look: FontFaceDescriptors;
}

/**
 * Waits for every face that the game or its page declares: a canvas does not wait for a font, it writes with another
 * one. Rejects when a face cannot be read, or when they take too long; those that come later are used from then on.
 */
export async function loadWebFonts(): Promise<void> {
  const timeLimit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("the fonts take too long")), LONGEST_WAIT_MS);
  });
  await Promise.race([whenSettled([...Array.from(document.fonts, loadFace), addFaces()]), timeLimit]);
}

/** Ends when none of them is on its way any more. */
async function whenSettled(faces: Promise<void>[]): Promise<void> {
  for (const face of await Promise.allSettled(faces)) if (face.status === "rejected") throw face.reason;
}

async function addFaces(): Promise<void> {
  const declared = await fetchFontSheet();
  // Of two faces that are alike the browser takes the one that came last.
  const ofPage = new Set(Array.from(document.fonts, nameFace));
  const rules = declared.filter(({ family, look }) => !ofPage.has(nameFace({ family, ...look })));
  const files = [...new Set(rules.map(({ file }) => file))];
  await whenSettled(files.map((file) => addFacesOf(file, rules)));
}

/** What texts choose a face by. */
function nameFace({
  family,
  style = "normal",
  weight = "normal",
}: FontFaceDescriptors & { family: string }): string {
  const boldness = weight.replace("normal", "400").replace("bold", "700");
  return `${family.replace(/["']/g, "")} ${style} ${boldness}`;
}

/** The browser itself would ask for the file only once, and write in other faces until the next start. */
async function addFacesOf(file: string, rules: FaceRule[]): Promise<void> {
  const ofFile = rules.filter((rule) => rule.file === file);
  const make = (bytes: ArrayBuffer): Promise<FontFace[]> =>
    Promise.all(ofFile.map(({ family, look }) => new FontFace(family, bytes, look).load()));
  for (const face of await readUntilThere(() => readAs(file, make))) document.fonts.add(face);
  forgetMetrics();
}

let sheet: Promise<FaceRule[]> | null = null;

/** Reads the sheet that declares the faces of the resource table. */
export async function fetchFontSheet(): Promise<FaceRule[]> {
  const isNeeded = Object.entries(resourceTable()).some(
    ([key, ending]) => key.startsWith("Graphics/Fonts/") && ending === ".woff",
  );
  if (!isNeeded) return [];
  sheet ??= readUntilThere(() => readBuildFile(SHEET, readRules));
  return sheet;
}

function readRules(text: string): FaceRule[] {
  const rules = text.match(/@font-face\s*{[^}]+}/g);
  if (!rules) throw new Error(`"${SHEET}" declares no faces`);
  return rules.map(readRule);
}

/** Scripts have other names for what a sheet says: "size-adjust" is `sizeAdjust`, "font-style" is `style`. */
function readRule(rule: string): FaceRule {
  const fields = Array.from(rule.matchAll(/([a-z-]+):\s*([^;}]+)/g), ([, name = "", value = ""]) => [
    name.replace("font-", "").replace(/-(.)/g, (_, letter: string) => letter.toUpperCase()),
    value,
  ]);
  const { family, src, ...look } = Object.fromEntries(fields) as Record<string, string>;
  const [, file] = /url\(["']?([^"')]+)/.exec(src ?? "") ?? [];
  return { family: (family ?? "").replace(/["']/g, ""), file: FOLDER + file, look };
}

/** Asks again for what the line has not brought, and ever more rarely for what came and is of no use: that costs bytes. */
async function readUntilThere<Content>(read: () => Promise<Content>): Promise<Content> {
  for (let pause = FIRST_PAUSE_MS; ; pause *= 2) {
    try {
      return await read();
    } catch (reason) {
      if (reason instanceof MissingFile) throw reason;
      if (reason instanceof LostFile) pause = Math.min(pause, LONGEST_PAUSE_MS);
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
}

async function loadFace(face: FontFace): Promise<void> {
  await face.load().catch(() => {
    throw new Error(`the face "${face.family}" cannot be read`);
  });
}
