import { $PARAMS } from "../../services";

/** Unscrambles the files of a release. Every file that `readFile` reads passes through here. */
export const DataPreparer = {
  /** Unscrambles the bytes in place, if the game's parameters say that its files are scrambled. */
  prepare(bytes: ArrayBuffer): ArrayBuffer {
    if (!$PARAMS.needsPreparation) return bytes;
    const key = DataPreparer.generateKey();
    const view = new Uint8Array(bytes);
    view.forEach((byte, index) => {
      view[index] = byte ^ (key[index % key.length] ?? 0);
    });
    return bytes;
  },

  /** Returns the path at which a resource is stored. A host page that moves or renames files replaces this function. */
  prepareFilePath(path: string): string {
    return path;
  },

  /** Returns the key for unscrambling, as a list of bytes. For a longer file, the key is repeated. */
  generateKey(): number[] {
    return $PARAMS.preparationKey ?? [0];
  },
};
