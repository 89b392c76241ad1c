import { readdirSync, readFileSync } from "node:fs";

const folders = ["Backgrounds", "Characters", "Icons", "Pictures"].map(
  (name) => `resources/Graphics/${name}`,
);
/** On a phone's line a request takes as long as this many bytes and more. */
const mostBytes = 4000;

/**
 * By the path of their file: pictures that are not worth a request of their own, as data URLs, and the sizes of all
 * others, so that a screen keeps its shape while one of them is missing.
 */
export function knownPictures(): Record<string, string | [width: number, height: number]> {
  const files = folders.flatMap((folder) =>
    readdirSync(`public/${folder}`)
      .filter((name) => name.endsWith(".png"))
      .sort()
      .map((name) => ({ file: `${folder}/${name}`, bytes: readFileSync(`public/${folder}/${name}`) })),
  );
  return Object.fromEntries(files.map(({ file, bytes }) => [file, knownOf(bytes)]));
}

function knownOf(png: Buffer): string | [width: number, height: number] {
  if (png.length <= mostBytes) return `data:image/png;base64,${png.toString("base64")}`;
  return [png.readUInt32BE(16), png.readUInt32BE(20)];
}
