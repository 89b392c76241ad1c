import { existsSync, mkdirSync, readdirSync, renameSync, rmSync } from "node:fs";
import path from "node:path";
import { isNewer } from "../projectFiles";

/**
 * Writes smaller copies of large pictures: a third of the bytes, and nobody sees a difference. Both are named from the
 * folder of public files. A copy that is newer than its picture is kept, one that nobody wants any more goes.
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
      // Most runs write none, and loading it would take a sixth of their time.
      const { default: sharp } = await import("sharp");
      // More effort takes four times as long, for as many bytes and a difference that only numbers show.
      const packed = sharp(source).webp({ quality: 83, effort: 2 });
      // Takes its place when it is whole: a build may be stopped at any moment.
      await packed.toFile(`${target}.new`).catch(({ message }: Error) => {
        throw new Error(`${source} cannot be read to its end; save it again (${message})`);
      });
      renameSync(`${target}.new`, target);
    }),
  );
}
