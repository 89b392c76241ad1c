import { imagePath } from "../platform/filePaths";
import { LostFile, readAs, readFile } from "../platform/readFile";
import { takeEarlyPicture } from "./earlyPicture";
import { findPictureAddress, findSmallPicture } from "./knownPictures";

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
  const small = await findSmallPicture(file);
  if (small) return decodeSmall(small);
  const address = findPictureAddress(file);
  const early = await takeEarlyPicture(address);
  if (early) return early;
  try {
    const blob = await takeFetched(file);
    return await (blob ? decodeFile(blob) : readAs(address, decodeBytes));
  } catch (reason) {
    // An update may have taken the copy away.
    if (address === file || reason instanceof LostFile) throw reason;
    return readAs(file, decodeBytes);
  }
}

const decodeBytes = (bytes: ArrayBuffer): Promise<LoadedPicture> => decodeFile(new Blob([bytes]));

async function decodeSmall(address: string): Promise<LoadedPicture> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return { image, pixels: null };
}

async function decodeFile(file: Blob): Promise<LoadedPicture> {
  const decoding = createImageBitmap(file, { premultiplyAlpha: "premultiply" });
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    const [pixels] = await Promise.all([
      decoding,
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

/** Files that were read before anybody needed them. */
let fetched = new Map<string, Promise<Blob>>();

/** Reads the file of a picture that will be needed soon, and keeps it until the picture is loaded. Tells if it came. */
export async function fetchPicture(path: string, languageCode?: string | null): Promise<boolean> {
  const file = imagePath(path, languageCode);
  if (await findSmallPicture(file)) return true;
  if (!fetched.has(file)) fetched.set(file, readBlob(findPictureAddress(file)));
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
async function readBlob(address: string): Promise<Blob> {
  return new Blob([await readFile(address)]);
}
