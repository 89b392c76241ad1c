import { $PARAMS } from "../../services";
import { dataCache } from "./Data";
import { DataPreparer } from "./DataPreparer";
import { Platform } from "./Platform";

/** The extension of a resource, or all those in which it ships. */
type Extensions = string | string[];

/** What browsers play that know neither of the free formats; the first is the best. */
const APPLE_SOUND_EXTENSIONS = [".m4a", ".mp4", ".mp3", ".aac"];

/** The file of an image, named by its resource key; a variant for the language goes first. */
export function imagePath(key: string, languageCode?: string | null): string {
  const [name, entry] = findResource(key, languageCode);
  const extension = entry as string | undefined;
  // The picture of a bitmap font lies beside its description.
  return resourcePath(name, !extension || extension === ".fnt" ? ".png" : extension);
}

/** The container of a Live2D model. */
export function modelPath(key: string, languageCode?: string | null): string {
  const [name, extension = ".live2d"] = findResource(key, languageCode);
  return resourcePath(name, extension as string);
}

/** The file of a movie in a format that plays here, or null when the game ships none. */
export function videoPath(key: string, languageCode?: string | null): string | null {
  const [name, entry = [".webm"]] = findResource(key, languageCode);
  return pickFormat(name, entry, needsAppleFormats() ? [".mp4"] : [".webm"]);
}

/** The file of a sound in a format that plays here, or null when the game ships none. */
export function audioPath(key: string, languageCode?: string | null): string | null {
  const [name, entry = [".wav"]] = findResource(key, languageCode);
  return pickFormat(name, entry, needsAppleFormats() ? APPLE_SOUND_EXTENSIONS : []);
}

/** What the game ships, by resource key. */
export function resourceExtensions(): Record<string, Extensions | undefined> {
  return (dataCache.RESOURCES?.items.resources ?? {}) as Record<string, Extensions | undefined>;
}

function findResource(
  key: string,
  languageCode?: string | null,
): [name: string, entry: Extensions | undefined] {
  const table = resourceExtensions();
  const variant = `${key}_${languageCode}`;
  return languageCode && table[variant] ? [variant, table[variant]] : [key, table[key]];
}

function pickFormat(name: string, entry: Extensions, preferred: string[]): string | null {
  const extensions = typeof entry === "string" ? [entry] : entry;
  const extension = preferred.find((candidate) => extensions.includes(candidate)) ?? extensions[0];
  return extension === undefined ? null : resourcePath(name, extension);
}

function needsAppleFormats(): boolean {
  return Platform.isSafari || Platform.isEdge || Platform.isSafariMobile;
}

function resourcePath(name: string, extension: string): string {
  const { usePlayStoreExpansionFile, gameIdentifier } = $PARAMS.platform;
  const isInExpansionFile = Platform.isAndroid && usePlayStoreExpansionFile;
  const root = isInExpansionFile ? `content://${gameIdentifier}/resources/` : "resources/";
  return root + DataPreparer.prepareFilePath(name + extension);
}
