import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import type { Object_Base } from "../objects/Object_Base";
import { Component } from "./Component";

/** A sub-object that can be shown and hidden. */
type Showable = Object_Base & { visible?: boolean };

/** What was hidden together with its scene; what a command has hidden stays hidden when the scene comes back. */
const hiddenWithScene = new WeakSet<Object_Base>();

/** Updates its object's sub-objects every frame, the higher `order` first, and drops disposed ones. */
export class Component_Container<Host extends Object_Base = Object_Base> extends Component<Host> {
  constructor(public disposeBehavior: number = ContainerDisposeBehavior.REMOVE) {
    super();
  }

  /** Puts the higher `order` first. */
  sort_(a: Object_Base, b: Object_Base): number {
    return b.order - a.order;
  }

  /** Takes every sub-object off the screen, and brings back what it took. */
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
      // Controls rest while they cannot be seen.
      object.needsUpdate = true;
      object.update();
    }
  }
}

/** Sorts in place; empty entries end up behind all objects. */
function sortObjects(
  objects: (Object_Base | null)[],
  compare: (a: Object_Base, b: Object_Base) => number,
): void {
  objects.sort((a, b) => (a && b ? compare(a, b) : Number(!a) - Number(!b)));
}

/** Walks the live list, so objects that are added on the way are updated too. */
export function updateOrRemoveObjects(objects: (Object_Base | null)[], disposeBehavior: number): void {
  for (let index = 0; index < objects.length; index++) {
    const object = objects[index];
    if (!object?.active) continue;
    if (!object.disposed) object.update();
    else if (disposeBehavior === ContainerDisposeBehavior.NULL) objects[index] = null;
    else objects.splice(index--, 1);
  }
}
