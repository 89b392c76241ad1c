import { $PARAMS } from "../../services";
import { DataPreparer } from "../platform/DataPreparer";
import { imagePath } from "../platform/filePaths";
import { hosts } from "../platform/hosts";
import { AS_DATA_URL, loadData } from "../platform/loadData";
import { Platform } from "../platform/Platform";

/**
 * Reads and decodes the picture of a resource path, or of a data URL. The platform keeps the file, so the picture
 * can be drawn again at any time. Rejects when the file cannot be read or is no picture.
 */
export async function loadPicture(path: string, languageCode?: string | null): Promise<HTMLImageElement> {
  const isData = path.startsWith("data:");
  const picture = new Image();
  picture.src = isData ? path : await addressOf(imagePath(path, languageCode));
  // Decoded beside the game, not while the GPU waits for it.
  await picture.decode();
  if (picture.src.startsWith("blob:")) URL.revokeObjectURL(picture.src);
  return picture;
}

/** Small pictures come together in one file, which holds them by path as data URLs. It may be missing. */
const SMALL_PICTURES = "data/pictures.json";
let smallPictures: Promise<Record<string, string | undefined>> | null = null;

async function addressOf(file: string): Promise<string> {
  smallPictures ??= readFile(SMALL_PICTURES, 0).then(
    (bytes) => JSON.parse(new TextDecoder().decode(DataPreparer.prepare(bytes as ArrayBuffer))),
    () => ({}),
  );
  const smallPicture = (await smallPictures)[file];
  if (smallPicture) return smallPicture;
  if ($PARAMS.needsPreparation) {
    const bytes = (await readFile(file, 0)) as ArrayBuffer;
    return URL.createObjectURL(new Blob([DataPreparer.prepare(bytes)]));
  }
  // In a phone app on iOS the page may not read the app's files, but the bridge may.
  if (Platform.isSafariMobile && hosts.phoneBridge) return (await readFile(file, AS_DATA_URL)) as string;
  return file;
}

function readFile(file: string, mode: number): Promise<ArrayBuffer | string> {
  return new Promise((resolve, reject) => loadData(file, resolve, reject, mode));
}
