import { readdirSync, statSync } from "node:fs";

/**
 * Hidden files, backups, and files that operating systems add to folders. The name of the Mac's file `Icon` ends with
 * an invisible character.
 */
const ignoredFiles = /(^|\/)([.~]|(#.*#|desktop\.ini|thumbs\.db|icon\W?)$)|~$/i;

const withSlashes = (file: string): string => file.replaceAll("\\", "/");

/** Whether the file at this path belongs to the project, and was not added by an editor or the operating system. */
export const isProjectFile = (file: string): boolean => !ignoredFiles.test(withSlashes(file));

/** Returns the paths of all project files and folders inside `folder`, relative to `folder` and with slashes. */
export const listProjectFiles = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: "utf8" }).filter(isProjectFile).map(withSlashes);

/**
 * Whether a file was written, moved or copied to its path later than another file. Does not compare the times of
 * modification, because a moved, copied or unpacked file can keep its old time.
 */
export const isNewer = (file: string, other: string): boolean =>
  statSync(file).ctimeMs > statSync(other).ctimeMs;
