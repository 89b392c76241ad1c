import { ObjectCodec } from "../engine/platform/ObjectCodec";
import { type EncodedObject, ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import { classNameOf } from "../namespaces";
import { GameManager, Graphics } from "../services";
import type { Object_Base } from "./Object_Base";

/** Single object with its contents, in the format of saved games. JSON can store the bundle. */
export interface DataBundle {
  className: string;
  encodedObjectStore: EncodedObject[];
  /** Reference to the object's record in `encodedObjectStore`. */
  data: string;
}

/** Encodes an object with its contents as a bundle. `owner` is the object's parent. */
export function createBundle(object: object, owner: Object_Base | null): DataBundle {
  const live = externalObjects(object, owner);
  const context = new ObjectCodecContext(live, new Array(live.length).fill(null));
  const data = ObjectCodec.encode(object, context) as string;
  return { className: classNameOf(object), encodedObjectStore: context.encodedObjectStore, data };
}

/** Creates the object that a bundle contains. With a `target`, restores the bundle into this object instead. */
export function decodeBundle(
  { data, encodedObjectStore }: DataBundle,
  owner: Object_Base | null,
  target?: object,
): object {
  const context = new ObjectCodecContext(externalObjects(target, owner), encodedObjectStore);
  if (target) ObjectCodec.decodeReferenceInto(target, data, context);
  const root = target ?? (ObjectCodec.decode(data, context) as object);
  ObjectCodec.onRestore({ root }, context);
  return root;
}

/**
 * Returns the existing objects, such as the game scene, that bundles refer to by index. Their order must not change.
 * Without an owner, uses the objects of the current game scene.
 */
function externalObjects(object: object | undefined, owner: Object_Base | null): unknown[] {
  const scene = owner?.scene ?? GameManager.scene;
  const screen = scene?.viewport;
  const stage = [
    Graphics.viewport,
    scene,
    scene?.behavior,
    scene?.interpreter,
    screen,
    screen?.visual.viewport,
  ];
  return [...stage, owner].map((live) => (live === object ? null : (live ?? null)));
}
