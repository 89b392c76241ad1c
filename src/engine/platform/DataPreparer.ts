import { $PARAMS } from "../../services";

/** Every packaged file passes through here, so that a release may ship its files scrambled. */
export const DataPreparer = {
  /** Unscrambles the bytes in place when the game's parameters say that its files are scrambled. */
  prepare(bytes: ArrayBuffer): ArrayBuffer {
    if (!$PARAMS.needsPreparation) return bytes;
    const key = $PARAMS.preparationKey ?? [0];
    const view = new Uint8Array(bytes);
    for (let index = 0; index < view.length; index++) view[index] ^= key[index % key.length] & 0xff;
    return bytes;
  },
};
