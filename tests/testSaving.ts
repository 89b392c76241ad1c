import { ObjectCodec } from "../src/engine/platform/ObjectCodec";
import { ObjectCodecContext } from "../src/engine/platform/ObjectCodecContext";

/**
 * Saves an object as a game does, through text, and gives the function that brings it back. What `surroundings` lists
 * is not saved: whoever loads has its own.
 */
export function saveObject<Saved extends object>(
  object: Saved,
  surroundings: unknown[] = [],
): (surroundings?: unknown[]) => Saved {
  const saving = new ObjectCodecContext(
    [...surroundings],
    surroundings.map(() => null),
  );
  const root = ObjectCodec.encode(object, saving);
  const text = JSON.stringify(saving.encodedObjectStore);
  return (newSurroundings = surroundings) => {
    const loading = new ObjectCodecContext([...newSurroundings], JSON.parse(text));
    const restored = ObjectCodec.decode(root, loading) as Saved;
    ObjectCodec.onRestore({ restored }, loading);
    return restored;
  };
}
