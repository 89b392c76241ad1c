import { readBuildFile } from "./buildHash";
import { FileNotFoundError } from "./readFile";

const packs = new Map<string, Promise<ReadonlyMap<string, unknown>>>();

/**
 * Reads a packaged file that holds many things by name, once. Without the file there is none of them. One that does not
 * come, or only half, is read again for whoever needs it next.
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
