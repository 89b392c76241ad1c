import { imagePath } from "../platform/filePaths";
import { ConnectionError, readAndParse, readFile } from "../platform/readFile";
import { findPictureAddress, findSmallPicture } from "./pictureManifest";
import { takePreloadedPicture } from "./preloadedPicture";

/** A picture whose file is loaded and decoded. */
export interface LoadedPicture {
  /** Image for drawing on a canvas. The browser may decode it again for each drawing, which is slow. */
  image: HTMLImageElement;
  /** Decoded pixels for the GPU, null for a picture from a data URL. The caller closes them after the upload. */
  pixels: ImageBitmap | null;
  /** The picture's file, null for a picture from a data URL. */
  blob: Blob | null;
}

/**
 * Files of loaded and prefetched pictures, by path; 6 MB if the whole game is cached. The browser's own cache is not
 * enough: many browsers ask the server whether a cached file is current, which fails without a connection.
 */
const fileCache = new Map<string, Promise<Blob>>();

/**
 * Loads and decodes the picture of a resource path or data URL. Rejects if the file cannot be read or is not a picture.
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
  const preloaded = await takePreloadedPicture(address);
  if (preloaded) return preloaded;
  const cached = fileCache.get(file);
  try {
    return await (cached ? decodeFile(await cached) : readAndParse(address, decodeBytes));
  } catch (reason) {
    // A damaged file or a failed request must not stay in the cache.
    if (cached) fileCache.delete(file);
    // `address` may be a smaller copy that an update of the game has deleted; then the original is loaded.
    if (address === file || reason instanceof ConnectionError) throw reason;
    return readAndParse(file, decodeBytes);
  }
}

const decodeBytes = (bytes: ArrayBuffer): Promise<LoadedPicture> => decodeFile(new Blob([bytes]));

async function decodeDataUrl(url: string): Promise<LoadedPicture> {
  const image = new Image();
  image.src = url;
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

/** Loads the file of a picture that will be needed soon. Returns whether the file arrived. */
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
