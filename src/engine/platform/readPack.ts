import { readBuildFile } from "./buildHash";
import { FileNotFoundError } from "./readFile";

const packs = new Map<string, Promise<ReadonlyMap<string, unknown>>>();

/**
 * Reads a JSON file with many entries and returns them by name. The file is requested only once, unless loading fails:
 * the result is then empty, and the next call requests the file again. A file that does not exist counts as empty.
 */
export function readPack<Entry>(path: string): Promise<ReadonlyMap<string, Entry>> {
  const known = packs.get(path);
  if (known) return known as Promise<ReadonlyMap<string, Entry>>;
  const pack = readBuildFile(path, (text) => new Map<string, Entry>(Object.entries(JSON.parse(text)))).catch(
    (error) => {
      if (!(error instanceof FileNotFoundError)) packs.delete(path);
      return new Map<string, Entry>();
    },
  );
  packs.set(path, pack);
  return pack;
}
