import { existsSync, mkdirSync, readdirSync, renameSync, rmSync } from "node:fs";
import path from "node:path";
import { isNewer } from "../projectFiles";

/**
 * Writes copies of large pictures. The copies look the same and have less than half the file size. Skips copies that
 * are newer than their picture, and deletes all other files in the folders of the copies. All paths are relative to
 * `root`.
 */
export async function writeSmallerPictures(
  wanted: readonly { picture: string; copy: string }[],
  root = "public",
): Promise<void> {
  const copies = new Set(wanted.map(({ copy }) => copy));
  for (const folder of new Set(wanted.map(({ copy }) => path.posix.dirname(copy)))) {
    mkdirSync(`${root}/${folder}`, { recursive: true });
    const old = readdirSync(`${root}/${folder}`).map((name) => `${folder}/${name}`);
    for (const file of old.filter((name) => !copies.has(name))) rmSync(`${root}/${file}`);
  }
  await Promise.all(
    wanted.map(async ({ picture, copy }) => {
      const [source, target] = [`${root}/${picture}`, `${root}/${copy}`];
      if (existsSync(target) && isNewer(target, source)) return;
      // Imported here, because the import is slow and most runs write no copies.
      const { default: sharp } = await import("sharp");
      // A higher effort would take up to four times as long and make the files only slightly smaller.
      const packed = sharp(source).webp({ quality: 83, effort: 2 });
      // The copy gets its final name only when it is complete, because the build may be stopped at any moment.
      await packed.toFile(`${target}.new`).catch(({ message }: Error) => {
        throw new Error(`${source} is damaged; save it again (${message})`);
      });
      renameSync(`${target}.new`, target);
    }),
  );
}
