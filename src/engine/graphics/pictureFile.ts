import { imagePath } from "../platform/filePaths";
import { MissingFile, readFile, readText } from "../platform/readFile";

/** A picture that has arrived. */
export interface LoadedPicture {
  /** Holds the file and decodes it whenever it is drawn on a canvas, which takes long. */
  image: HTMLImageElement;
  /** The same, decoded beside the game for the GPU. Whoever has handed it over closes it; small pictures have none. */
  pixels: ImageBitmap | null;
}

/**
 * Reads and decodes the picture of a resource path, or of a data URL. Rejects when the file cannot be read or is no
 * picture.
 */
export async function loadPicture(path: string, languageCode?: string | null): Promise<LoadedPicture> {
  if (path.startsWith("data:")) return decodeSmall(path);
  const file = imagePath(path, languageCode);
  const known = (await readKnownPictures())[file];
  if (typeof known === "string") return decodeSmall(known);
  return decodeFile(await (takeFetched(file) ?? readBlob(file)));
}

async function decodeSmall(address: string): Promise<LoadedPicture> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return { image, pixels: null };
}

async function decodeFile(file: Blob): Promise<LoadedPicture> {
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    const [pixels] = await Promise.all([
      createImageBitmap(file, { premultiplyAlpha: "premultiply" }),
      new Promise((resolve, reject) => {
        image.onload = resolve;
        image.onerror = reject;
      }),
    ]);
    return { image, pixels };
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

/**
 * What is known of a picture before its file is read: a small one whole, as data URL. Of others the size, and where a
 * copy lies that comes sooner.
 */
type KnownPicture = string | [width: number, height: number, copy?: string];

const KNOWN_PICTURES = "data/pictures.json";
let knownPictures: Promise<Record<string, KnownPicture | undefined>> | null = null;

/** By the path of the file. If the list does not come, or only half, the next picture asks for it again. */
export function readKnownPictures(): Promise<Record<string, KnownPicture | undefined>> {
  knownPictures ??= readText(KNOWN_PICTURES)
    .then(JSON.parse)
    .catch((error) => {
      if (!(error instanceof MissingFile)) knownPictures = null;
      return {};
    });
  return knownPictures as Promise<Record<string, KnownPicture | undefined>>;
}

/** The size of a picture whose file did not come, so that everything around it finds its place; else null. */
export async function findPictureSize(
  path: string,
  languageCode?: string | null,
): Promise<[width: number, height: number] | null> {
  const known = (await readKnownPictures())[imagePath(path, languageCode)];
  return Array.isArray(known) ? [known[0], known[1]] : null;
}

/** Files that were read before anybody needed them. */
let fetched = new Map<string, Promise<Blob>>();

/** Reads the file of a picture that will be needed soon, and keeps it until the picture is loaded. Tells if it came. */
export async function fetchPicture(path: string, languageCode?: string | null): Promise<boolean> {
  const file = imagePath(path, languageCode);
  if (typeof (await readKnownPictures())[file] === "string") return true;
  if (!fetched.has(file)) fetched.set(file, readBlob(file));
  try {
    await fetched.get(file);
    return true;
  } catch {
    fetched.delete(file);
    return false;
  }
}

/** Lets all files go that were read ahead, but for these pictures. */
export function keepFetched(paths: string[], languageCode?: string | null): void {
  const files = new Set(paths.map((path) => imagePath(path, languageCode)));
  fetched = new Map([...fetched].filter(([file]) => files.has(file)));
}

function takeFetched(file: string): Promise<Blob> | undefined {
  const blob = fetched.get(file);
  fetched.delete(file);
  return blob;
}

/** The browser may keep a blob outside the page's memory. */
async function readBlob(file: string): Promise<Blob> {
  const known = (await readKnownPictures())[file];
  const copy = Array.isArray(known) ? known[2] : undefined;
  return new Blob([await readFile(copy ?? file)]);
}
