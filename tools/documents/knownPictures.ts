import { readdirSync, readFileSync } from "node:fs";

const folders = ["Backgrounds", "Characters", "Icons", "Pictures"];
/** On a phone's line a request takes as long as this many bytes and more. */
const mostBytes = 4000;
/** From here on a smaller copy is worth its place. */
const largeBytes = 50_000;

/** A small picture whole, as data URL. Of others the size, and where a smaller copy of a large one lies. */
type KnownPicture = string | [width: number, height: number, copy?: string];

/**
 * By the path of their file: pictures that are not worth a request of their own, and the sizes of all others, so that
 * a screen keeps its shape while one of them is missing.
 */
export function knownPictures(): Record<string, KnownPicture> {
  return Object.fromEntries(
    folders.flatMap((folder) =>
      readdirSync(`public/resources/Graphics/${folder}`)
        .filter((name) => name.endsWith(".png"))
        .sort()
        .map((name) => {
          const file = `resources/Graphics/${folder}/${name}`;
          return [file, knownOf(readFileSync(`public/${file}`), `data/${folder}/${name}`)];
        }),
    ),
  );
}

function knownOf(png: Buffer, copy: string): KnownPicture {
  if (png.length <= mostBytes) return `data:image/png;base64,${png.toString("base64")}`;
  const size = [png.readUInt32BE(16), png.readUInt32BE(20)] as const;
  return png.length < largeBytes ? [...size] : [...size, copy.replace(".png", ".webp")];
}
