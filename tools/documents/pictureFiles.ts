import { closeSync, existsSync, openSync, readdirSync, readSync } from "node:fs";
import { type Size, screenSize } from "../../game/geometry";
import { type BackgroundName, pictures, unlistedPictures } from "../../game/names/pictures";
import { isProjectFile } from "../projectFiles";

const root = "public/resources/Graphics";
/** Of what is seen. A mask is only read for its grey levels, which a smaller copy would coarsen. */
export const visibleFolders = ["Backgrounds", "Characters", "Icons", "Pictures"] as const;
export type PictureFolder = (typeof visibleFolders)[number] | "Masks";

const found = new Map<PictureFolder, ReadonlySet<string>>();

/** A game without masks has no folder for them. */
const listFiles = (folder: PictureFolder): string[] =>
  existsSync(`${root}/${folder}`) ? readdirSync(`${root}/${folder}`).filter(isProjectFile) : [];

/** The pictures that a folder below `resources/Graphics` really holds, without their ending. */
export function listPictureNames(folder: PictureFolder): ReadonlySet<string> {
  if (!found.has(folder)) {
    const files = listFiles(folder).filter((file) => file.endsWith(".png"));
    found.set(folder, new Set(files.map((file) => file.slice(0, -4))));
  }
  return found.get(folder)!;
}

/** Returns what is wrong with the file name of a picture that exists, but that the game cannot find by its name. */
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
  // A Mac stores a letter and its accent as two characters.
  const fault = file.endsWith(".png")
    ? "needs a name without accents, which systems store in different ways"
    : "has to be a PNG picture that ends with .png";
  return `${root}/${folder}/${file} ${fault}`;
}

const headerLength = 24;

/** Read from the first bytes alone: there are many pictures. Nothing when a file only calls itself .png. */
export function readPictureSize(folder: PictureFolder, name: string): Size | undefined {
  const header = Buffer.alloc(headerLength);
  const file = openSync(`${root}/${folder}/${name}.png`, "r");
  readSync(file, header);
  closeSync(file);
  if (header.toString("latin1", 1, 4) !== "PNG") return undefined;
  return { width: header.readUInt32BE(16), height: header.readUInt32BE(20) };
}

/** Every place that a scene may show. */
export const listBackgroundNames = (): BackgroundName[] =>
  [...listPictureNames("Backgrounds")] as BackgroundName[];

/** Pictures that are missing, that only call themselves .png, and places that would not fill the screen. */
export const findPictureErrors = (): string[] => [
  ...findMissingPictureErrors(),
  ...visibleFolders.flatMap(findPictureFormatErrors),
];

function findPictureFormatErrors(folder: PictureFolder): string[] {
  return [...listPictureNames(folder)].flatMap((name) => {
    const file = `${root}/${folder}/${name}.png`;
    const size = readPictureSize(folder, name);
    if (!size) return [`${file} is no PNG picture; save it as one`];
    const { width, height } = size;
    if (folder !== "Backgrounds" || (width === screenSize.width && height === screenSize.height)) return [];
    return [
      `${file} is ${width} × ${height} pixels; a place needs ${screenSize.width} × ${screenSize.height}`,
    ];
  });
}

function findMissingPictureErrors(): string[] {
  return [pictures, unlistedPictures].flatMap((folders) =>
    (Object.entries(folders) as [PictureFolder, readonly string[]][]).flatMap(([folder, names]) => {
      const files = listPictureNames(folder);
      const missing = names.filter((name) => !files.has(name));
      return missing.map((name) => `${root}/${folder}/${name}.png is missing; npm run pictures paints it`);
    }),
  );
}
