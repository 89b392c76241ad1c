import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import type { Object_Base } from "../objects/Object_Base";
import { Component } from "./Component";

type Showable = Object_Base & { visible?: boolean };

/**
 * Objects that `setVisible(false)` has hidden. `setVisible(true)` shows only these objects, not those that a command
 * has hidden.
 */
const hiddenWithScene = new WeakSet<Object_Base>();

/**
 * Updates the sub-objects of an object in every frame, those with a higher `order` first. Removes disposed sub-objects.
 */
export class Component_Container<Host extends Object_Base = Object_Base> extends Component<Host> {
  constructor(public disposeBehavior: number = ContainerDisposeBehavior.REMOVE) {
    super();
  }

  /** Compares two objects: a higher `order` comes first. */
  sort_(a: Object_Base, b: Object_Base): number {
    return b.order - a.order;
  }

  /** Hides all sub-objects or, if `visible` is true, shows those that an earlier call has hidden. */
  setVisible(visible: boolean): void {
    this.setListVisible(this.object.subObjects, visible);
  }

  override update(): void {
    const { object } = this;
    if (object.needsSort) {
      sortObjects(object.subObjects, (a, b) => this.sort_(a, b));
      object.needsSort = false;
    }
    updateOrRemoveObjects(object.subObjects, this.disposeBehavior);
  }

  protected setListVisible(objects: (Object_Base | null)[], visible: boolean): void {
    for (const object of objects as (Showable | null)[]) {
      if (!object) continue;
      if (visible) {
        if (hiddenWithScene.delete(object)) object.visible = true;
      } else if (object.visible !== false) {
        hiddenWithScene.add(object);
        object.visible = false;
      }
      // Hidden controls are not updated, so they need an update when they are shown.
      object.needsUpdate = true;
      object.update();
    }
  }
}

/** Sorts a list in place. Empty entries come last. */
function sortObjects(
  objects: (Object_Base | null)[],
  compare: (a: Object_Base, b: Object_Base) => number,
): void {
  objects.sort((a, b) => (a && b ? compare(a, b) : Number(!a) - Number(!b)));
}

/** Updates the active objects of a list, also those that are added meanwhile. Removes disposed objects. */
export function updateOrRemoveObjects(objects: (Object_Base | null)[], disposeBehavior: number): void {
  for (let index = 0; index < objects.length; index++) {
    const object = objects[index];
    if (!object?.active) continue;
    if (!object.disposed) object.update();
    else if (disposeBehavior === ContainerDisposeBehavior.NULL) objects[index] = null;
    else objects.splice(index--, 1);
  }
}
