import { resourceTable } from "../platform/filePaths";

const LONGEST_WAIT_MS = 10_000;
const SHEET = "resources/fonts.css";
/** Before it is asked for again: the line may be gone for a moment, or an update be under way. */
const PAUSES_MS = [0, 1000, 3000];

/**
 * Waits for every face that the game or its page declares: a canvas does not wait for a font, it writes with another
 * one. Rejects when a face cannot be read, or when they take too long.
 */
export async function loadWebFonts(): Promise<void> {
  const timeLimit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("the fonts take too long")), LONGEST_WAIT_MS);
  });
  await Promise.race([loadFaces(), timeLimit]);
}

/** Ends when none of them is on its way any more. */
async function loadFaces(): Promise<void> {
  const error = await linkFontSheet();
  const faces = await Promise.allSettled(Array.from(document.fonts, loadFace));
  if (error) throw error;
  for (const face of faces) if (face.status === "rejected") throw face.reason;
}

let sheet: Promise<Error | null> | null = null;

/**
 * Asks for the sheet that declares the faces of the resource table, and gives what went wrong. The page does not bring
 * it itself, since it would wait for it.
 */
export async function linkFontSheet(): Promise<Error | null> {
  const isNeeded = Object.entries(resourceTable()).some(
    ([key, ending]) => key.startsWith("Graphics/Fonts/") && ending === ".woff",
  );
  if (!isNeeded) return null;
  sheet ??= fetchSheet();
  return sheet;
}

/** Without it all words would be written in other faces until the next start. */
async function fetchSheet(): Promise<Error | null> {
  let error = await link(SHEET);
  for (const pause of PAUSES_MS) {
    if (!error) break;
    await new Promise((resolve) => setTimeout(resolve, pause));
    // The browser may have kept a wrong answer.
    error = await link(`${SHEET}?${Date.now()}`);
  }
  return error;
}

function link(address: string): Promise<Error | null> {
  return new Promise((resolve) => {
    const element = document.createElement("link");
    element.rel = "stylesheet";
    element.href = address;
    element.onload = () => resolve(null);
    element.onerror = () => resolve(new Error(`the style sheet "${SHEET}" cannot be read`));
    // Before what the page itself declares: fewer words are written in that.
    document.head.prepend(element);
  });
}

async function loadFace(face: FontFace): Promise<void> {
  await face.load().catch(() => {
    throw new Error(`the face "${face.family}" cannot be read`);
  });
}
