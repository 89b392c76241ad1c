import { imagePath } from "../platform/filePaths";
import { ConnectionError, readAndParse, readFile } from "../platform/readFile";
import { findPictureAddress, findSmallPicture } from "./pictureManifest";
import { takePreloadedPicture } from "./preloadedPicture";

/** A picture that has arrived. */
export interface LoadedPicture {
  /** Holds the file and decodes it whenever it is drawn on a canvas, which takes long. */
  image: HTMLImageElement;
  /** The same, decoded beside the game for the GPU. Whoever has handed it over closes it; small pictures have none. */
  pixels: ImageBitmap | null;
  /** The file itself; small pictures have none. */
  blob: Blob | null;
}

/**
 * The files of all pictures that have come or were read ahead: in the end 6 MB, which the browser may keep outside the
 * page's memory. Menus and places come again and again, and many browsers ask the server each time whether theirs is the
 * newest, in vain where the line is gone.
 */
const fileCache = new Map<string, Promise<Blob>>();

/**
 * Reads and decodes the picture of a resource path, or of a data URL. Rejects when the file cannot be read or is no
 * picture.
 */
export async function loadPicture(path: string, languageCode?: string | null): Promise<LoadedPicture> {
  if (path.startsWith("data:")) return decodeDataUrl(path);
  const file = imagePath(path, languageCode);
  const small = await findSmallPicture(file);
  if (small) return decodeDataUrl(small);
  const picture = await readPicture(file);
  if (picture.blob) fileCache.set(file, Promise.resolve(picture.blob));
  return picture;
}

async function readPicture(file: string): Promise<LoadedPicture> {
  const address = findPictureAddress(file);
  const early = await takePreloadedPicture(address);
  if (early) return early;
  const kept = fileCache.get(file);
  try {
    return await (kept ? decodeFile(await kept) : readAndParse(address, decodeBytes));
  } catch (reason) {
    // It is no picture, or did not come.
    if (kept) fileCache.delete(file);
    // An update may have taken the copy away.
    if (address === file || reason instanceof ConnectionError) throw reason;
    return readAndParse(file, decodeBytes);
  }
}

const decodeBytes = (bytes: ArrayBuffer): Promise<LoadedPicture> => decodeFile(new Blob([bytes]));

async function decodeDataUrl(address: string): Promise<LoadedPicture> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return { image, pixels: null, blob: null };
}

async function decodeFile(blob: Blob): Promise<LoadedPicture> {
  const decoding = createImageBitmap(blob, { premultiplyAlpha: "premultiply" });
  const image = new Image();
  image.src = URL.createObjectURL(blob);
  try {
    const [pixels] = await Promise.all([
      decoding,
      new Promise((resolve, reject) => {
        image.onload = resolve;
        image.onerror = reject;
      }),
    ]);
    return { image, pixels, blob };
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

/** Reads the file of a picture that will be needed soon. Tells if it came. */
export async function prefetchPicture(path: string, languageCode?: string | null): Promise<boolean> {
  const file = imagePath(path, languageCode);
  if (await findSmallPicture(file)) return true;
  if (!fileCache.has(file)) fileCache.set(file, readBlob(findPictureAddress(file)));
  try {
    await fileCache.get(file);
    return true;
  } catch {
    fileCache.delete(file);
    return false;
  }
}

async function readBlob(address: string): Promise<Blob> {
  return new Blob([await readFile(address)]);
}
