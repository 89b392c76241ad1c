import { ObjectCodec } from "../src/engine/platform/ObjectCodec";
import { ObjectCodecContext } from "../src/engine/platform/ObjectCodecContext";

/**
 * Saves an object as JSON, like a saved game, but omits `unsavedObjects`. The returned function loads a copy that
 * refers to these objects or to their `replacements`.
 */
export function saveObject<Saved extends object>(
  object: Saved,
  unsavedObjects: unknown[] = [],
): (replacements?: unknown[]) => Saved {
  const saving = new ObjectCodecContext(
    [...unsavedObjects],
    unsavedObjects.map(() => null),
  );
  const root = ObjectCodec.encode(object, saving);
  const text = JSON.stringify(saving.encodedObjectStore);
  return (replacements = unsavedObjects) => {
    const loading = new ObjectCodecContext([...replacements], JSON.parse(text));
    const restored = ObjectCodec.decode(root, loading) as Saved;
    ObjectCodec.onRestore({ restored }, loading);
    return restored;
  };
}
