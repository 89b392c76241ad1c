import { readdirSync, readFileSync } from "node:fs";

const folders = ["resources/Graphics/Icons", "resources/Graphics/Pictures"];
/** On a phone's line a request takes as long as this many bytes and more. */
const mostBytes = 4000;

/** All pictures that are not worth a request of their own, as data URLs by the path of their file. */
export function smallPictures(): Record<string, string> {
  const files = folders.flatMap((folder) =>
    readdirSync(`public/${folder}`)
      .sort()
      .map((name) => ({ file: `${folder}/${name}`, bytes: readFileSync(`public/${folder}/${name}`) })),
  );
  return Object.fromEntries(
    files
      .filter(({ bytes }) => bytes.length <= mostBytes)
      .map(({ file, bytes }) => [file, `data:image/png;base64,${bytes.toString("base64")}`]),
  );
}
