import { readAndParse } from "./readFile";

let buildHash = "";

/** Tells of which build the game's documents are. */
export function setBuildHash(build: string): void {
  buildHash = build;
}

/** Reads what that build has written, and nothing that the browser has kept of another one. */
export function readBuildFile<T>(path: string, parse: (text: string) => T): Promise<T> {
  return readAndParse(buildHash ? `${path}?${buildHash}` : path, (bytes) =>
    parse(new TextDecoder().decode(bytes)),
  );
}
