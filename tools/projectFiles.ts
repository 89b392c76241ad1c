import { readdirSync, statSync } from "node:fs";

/** Hidden files, backups, and files that systems add to folders. A Mac's `Icon` ends with an invisible character. */
const ignoredFiles = /(^|\/)([.~]|(#.*#|desktop\.ini|thumbs\.db|icon\W?)$)|~$/i;

const withSlashes = (file: string): string => file.replaceAll("\\", "/");

/** Whether a file belongs to the project, by its path there. Files that editors and systems leave behind do not. */
export const isProjectFile = (file: string): boolean => !ignoredFiles.test(withSlashes(file));

/** Paths of all files and folders that a folder contains at any depth, relative to the folder and with slashes. */
export const listProjectFiles = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: "utf8" }).filter(isProjectFile).map(withSlashes);

/**
 * Whether a file was written or put in its place after another one. The time of modification does not tell: a file that
 * is moved, copied or unpacked may keep the time that it had elsewhere.
 */
export const isNewer = (file: string, other: string): boolean =>
  statSync(file).ctimeMs > statSync(other).ctimeMs;
