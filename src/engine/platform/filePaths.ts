import { $PARAMS } from "../../services";
import { dataCache } from "./Data";
import { DataPreparer } from "./DataPreparer";
import { Platform } from "./Platform";

/** Extension of a resource. Sounds and movies have a list of extensions, one for each format. */
type Extensions = string | string[];

/** Sound formats for Apple's browsers, best first. */
const APPLE_SOUND_EXTENSIONS = [".m4a", ".mp4", ".mp3", ".aac"];

/** Returns the path of the image `key`, or of its variant for the language. */
export function imagePath(key: string, languageCode?: string | null): string {
  const [name, entry] = findResource(key, languageCode);
  const extension = entry as string | undefined;
  // The resource list contains a bitmap font's description (".fnt"), but the font's picture is a PNG file.
  return resourcePath(name, !extension || extension === ".fnt" ? ".png" : extension);
}

/** Returns the path of the Live2D model `key`, or of its variant for the language. */
export function modelPath(key: string, languageCode?: string | null): string {
  const [name, extension = ".live2d"] = findResource(key, languageCode);
  return resourcePath(name, extension as string);
}

/**
 * Returns the path of a movie, if possible in a format that the browser plays. Null if the movie's entry in the
 * resource list is empty.
 */
export function videoPath(key: string, languageCode?: string | null): string | null {
  const [name, entry = [".webm"]] = findResource(key, languageCode);
  return pickFormat(name, entry, needsAppleFormats() ? [".mp4"] : [".webm"]);
}

/**
 * Returns the path of a sound, if possible in a format that the browser plays. Null if the sound's entry in the
 * resource list is empty.
 */
export function audioPath(key: string, languageCode?: string | null): string | null {
  const [name, entry = [".wav"]] = findResource(key, languageCode);
  return pickFormat(name, entry, needsAppleFormats() ? APPLE_SOUND_EXTENSIONS : []);
}

/** Returns the extensions of the game's resources, by resource key. */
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
