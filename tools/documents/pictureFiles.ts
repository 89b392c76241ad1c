import { closeSync, existsSync, openSync, readdirSync, readSync } from "node:fs";
import { type Size, screenSize } from "../../game/geometry";
import {
  type BackgroundName,
  pictures,
  renamedBackgrounds,
  unlistedPictures,
} from "../../game/names/pictures";
import { isProjectFile } from "../projectFiles";

const root = "public/resources/Graphics";
/** Folders of the pictures that players see. Masks are excluded, because compression would change their grey levels. */
export const visibleFolders = ["Backgrounds", "Characters", "Icons", "Pictures"] as const;
export type PictureFolder = (typeof visibleFolders)[number] | "Masks";

const found = new Map<PictureFolder, ReadonlySet<string>>();

/** Returns the files in a folder, or none if the folder is missing: a game without masks has no folder for them. */
const listFiles = (folder: PictureFolder): string[] =>
  existsSync(`${root}/${folder}`) ? readdirSync(`${root}/${folder}`).filter(isProjectFile) : [];

/** Returns the names of all PNG files in a folder of `resources/Graphics`, without their extension. */
export function listPictureNames(folder: PictureFolder): ReadonlySet<string> {
  if (!found.has(folder)) {
    const files = listFiles(folder).filter((file) => file.endsWith(".png"));
    found.set(folder, new Set(files.map((file) => file.slice(0, -4))));
  }
  return found.get(folder)!;
}

/**
 * Returns an error if the picture `name` exists, but has a file name that the game cannot use, such as `name.jpg`.
 * Returns undefined if the file name is valid or the picture is missing.
 */
export function findFileNameError(folder: PictureFolder, name: string): string | undefined {
  const normalizeFileName = (file: string): string =>
    file
      .normalize()
      .toLowerCase()
      .replace(/\.\w+$/, "");
  const isValidFileName = (file: string): boolean => file.endsWith(".png") && file === file.normalize();
  const file = listFiles(folder).find(
    (file) => !isValidFileName(file) && normalizeFileName(file) === normalizeFileName(name),
  );
  if (!file) return undefined;
  // A PNG file gets here if a Mac has stored an accent in its name as a separate character. The name then differs from
  // the one in the script.
  const advice = file.endsWith(".png")
    ? "remove the accents from the file name, because not all computers store them in the same way"
    : "save it as a PNG picture whose name ends with .png in small letters";
  return `${root}/${folder}/${file}: ${advice}`;
}

const headerLength = 24;

/**
 * Returns the size of a picture, or undefined if the file is not really a PNG picture. Reads only the file's header.
 */
export function readPictureSize(folder: PictureFolder, name: string): Size | undefined {
  const header = Buffer.alloc(headerLength);
  const file = openSync(`${root}/${folder}/${name}.png`, "r");
  readSync(file, header);
  closeSync(file);
  if (header.toString("latin1", 1, 4) !== "PNG") return undefined;
  return { width: header.readUInt32BE(16), height: header.readUInt32BE(20) };
}

export const listBackgroundNames = (): BackgroundName[] =>
  [...listPictureNames("Backgrounds")] as BackgroundName[];

/**
 * Returns errors for missing pictures, for files that are not PNG pictures, for backgrounds of the wrong size, and for
 * renamed backgrounds that saved games could not find.
 */
export const findPictureErrors = (): string[] => [
  ...findMissingPictureErrors(),
  ...visibleFolders.flatMap(findPictureFormatErrors),
  ...findRenameErrors(),
];

/**
 * Returns an error for each entry of `renamedBackgrounds` whose new name does not exist, unless a later entry renames
 * it again.
 */
export function findRenameErrors(renames = renamedBackgrounds): string[] {
  const files = listPictureNames("Backgrounds");
  return renames.flatMap(([before, after], index) => {
    const isRenamedAgain = renames.slice(index + 1).some(([name]) => name === after);
    if (files.has(after) || isRenamedAgain) return [];
    return [
      `game/names/pictures.ts: renamedBackgrounds changes "${before}" to "${after}", but there is no background "${after}"; correct the new name, or restore the picture`,
    ];
  });
}

function findPictureFormatErrors(folder: PictureFolder): string[] {
  return [...listPictureNames(folder)].flatMap((name) => {
    const file = `${root}/${folder}/${name}.png`;
    const size = readPictureSize(folder, name);
    if (!size) return [`${file} is not a PNG picture; open it in an image editor and save it as PNG`];
    const { width, height } = size;
    if (folder !== "Backgrounds" || (width === screenSize.width && height === screenSize.height)) return [];
    return [
      `${file} has ${width} × ${height} pixels; a background needs ${screenSize.width} × ${screenSize.height}`,
    ];
  });
}

function findMissingPictureErrors(): string[] {
  return [pictures, unlistedPictures].flatMap((folders) =>
    (Object.entries(folders) as [PictureFolder, readonly string[]][]).flatMap(([folder, names]) => {
      const files = listPictureNames(folder);
      const missing = names.filter((name) => !files.has(name));
      return missing.map(
        (name) =>
          `${root}/${folder}/${name}.png is missing; to paint it again, type npm run pictures in the terminal`,
      );
    }),
  );
}
