import { readAndParse } from "./readFile";

let buildHash = "";

/** Sets the hash that identifies the build of the game's documents. */
export function setBuildHash(hash: string): void {
  buildHash = hash;
}

/** Reads a file of the current build. The hash in the URL avoids cached files of other builds. */
export function readBuildFile<T>(path: string, parse: (text: string) => T): Promise<T> {
  return readAndParse(buildHash ? `${path}?${buildHash}` : path, (bytes) =>
    parse(new TextDecoder().decode(bytes)),
  );
}
