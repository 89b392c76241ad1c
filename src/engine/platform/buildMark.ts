import { readAs } from "./readFile";

let mark = "";

/** Tells of which build the game's documents are. */
export function setBuildMark(build: string): void {
  mark = build;
}

/** Reads what that build has written, and nothing that the browser has kept of another one. */
export function readBuilt<T>(path: string, parse: (text: string) => T): Promise<T> {
  return readAs(mark ? `${path}?${mark}` : path, (bytes) => parse(new TextDecoder().decode(bytes)));
}
