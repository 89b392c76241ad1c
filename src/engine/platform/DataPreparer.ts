import { $PARAMS } from "../../services";

/** Every packaged file passes through here, so that a release may ship its files scrambled. */
export const DataPreparer = {
  /** Unscrambles the bytes in place when the game's parameters say that its files are scrambled. */
  prepare(bytes: ArrayBuffer): ArrayBuffer {
    if (!$PARAMS.needsPreparation) return bytes;
    const key = DataPreparer.generateKey();
    const view = new Uint8Array(bytes);
    view.forEach((byte, place) => {
      view[place] = byte ^ (key[place % key.length] ?? 0);
    });
    return bytes;
  },

  /** Where a resource really lies. A host page that moves or renames files puts an operation of its own here. */
  prepareFilePath(path: string): string {
    return path;
  },

  /** Numbers whose low bytes scramble a file, in turn. */
  generateKey(): number[] {
    return $PARAMS.preparationKey ?? [0];
  },
};
