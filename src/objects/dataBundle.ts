import { ObjectCodec } from "../engine/platform/ObjectCodec";
import { type EncodedObject, ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import { classNameOf } from "../namespaces";
import { GameManager, Graphics } from "../services";
import type { Object_Base } from "./Object_Base";

/** An object or a component by itself, in the form of saved games. JSON can hold it. */
export interface DataBundle {
  className: string;
  encodedObjectStore: EncodedObject[];
  /** Refers to its record in the store. */
  data: string;
}

/** `owner` is what the object belongs to. */
export function createBundle(object: object, owner: Object_Base | null): DataBundle {
  const live = externalObjects(object, owner);
  const context = new ObjectCodecContext(live, new Array(live.length).fill(null));
  const data = ObjectCodec.encode(object, context) as string;
  return { className: classNameOf(object), encodedObjectStore: context.encodedObjectStore, data };
}

/** Makes the object of a bundle, or gives what the bundle holds to one that is there. */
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
 * What a bundle refers to without holding it: the stage, as it is when the bundle is made and when it is read. What
 * stands nowhere belongs to the running game's.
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
