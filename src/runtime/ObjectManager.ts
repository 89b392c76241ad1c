import { removeFirst } from "../engine/platform/lists";
import type { Object_Base } from "../objects/Object_Base";
import { setGlobalObject } from "./globalNames";

/**
 * Updates game objects once a frame, those with a higher `order` first, and finds them by id and by group. If several
 * objects have the same id, the one that was registered last is found.
 */
export class ObjectManager {
  /** Manager in which new game objects register themselves: the `SceneManager`, a subclass. */
  static current: ObjectManager | null = null;

  objects: Object_Base[] = [];
  objectsById: Record<string, Object_Base[] | undefined> = Object.create(null);
  objectsByGroup_: Record<string, Object_Base[] | undefined> = Object.create(null);
  needsSort = true;
  /** Whether the current scene is shown. A menu screen turns this off when it is hidden. */
  active = true;

  /** Makes an object available as the global variable `$id`. Undefined removes the variable. */
  static setGlobalName(id: string, object: Object_Base | undefined): void {
    setGlobalObject(`$${id}`, object);
  }

  add(object: Object_Base): void {
    this.objects.push(object);
    this.needsSort = true;
    // Controls without an id have an empty one. Registering them would set the global variable `$`.
    if (object.id !== "") this.registerObject(object);
    this.addToGroup(object, object.group);
  }

  addObject(object: Object_Base): void {
    this.add(object);
  }

  /** Stops updating an object and removes its id. The object stays in its group until it is disposed. */
  remove(object: Object_Base | null | undefined): void {
    if (!object) return;
    removeFirst(this.objects, object);
    this.unregisterId(object);
  }

  removeObject(object: Object_Base | null | undefined): void {
    this.remove(object);
  }

  registerObject(object: Object_Base): void {
    if (object.id !== null && object.id !== undefined) this.registerId(object, object.id);
  }

  /** Prevents an object from being found by its id or its group. */
  unregisterObject(object: Object_Base | null | undefined): void {
    if (!object) return;
    this.unregisterId(object);
    this.removeFromGroup(object);
  }

  /** Gives an object an id and registers the object under this id. */
  setObjectById(object: Object_Base, id: string | null | undefined): void {
    if (!id) return;
    object.id = id;
    this.registerId(object, id);
  }

  objectById(id: string): Object_Base | null {
    return this.objectsById[id]?.at(-1) ?? null;
  }

  byId(id: string): Object_Base | null {
    return this.objectById(id);
  }

  /** Moves an object from its current group into another one. */
  addToGroup(object: Object_Base, group: string | null | undefined): void {
    if (group === null || group === undefined) return;
    this.removeFromGroup(object);
    this.objectsByGroup_[group] ??= [];
    this.objectsByGroup_[group].push(object);
  }

  objectsByGroup(group: string): Object_Base[] {
    return this.objectsByGroup_[group] ?? [];
  }

  /** Updates all active objects, also those that are added during the update. Removes disposed objects. */
  update(): void {
    const { objects } = this;
    if (this.needsSort) {
      objects.sort(compareOrder);
      this.needsSort = false;
    }
    let index = 0;
    for (let object = objects[index]; object; object = objects[index]) {
      if (object.disposed) {
        this.remove(object);
        this.removeFromGroup(object);
      } else {
        if (object.active) object.update();
        index++;
      }
    }
  }

  dispose(): void {
    disposeAll(this.objects);
  }

  /** Disposes all objects that have an id. */
  disposeObjects(): void {
    for (const objects of Object.values(this.objectsById)) disposeAll(objects ?? []);
  }

  private registerId(object: Object_Base, id: string): void {
    this.objectsById[id] ??= [];
    this.objectsById[id].push(object);
    ObjectManager.setGlobalName(id, object);
  }

  private unregisterId(object: Object_Base): void {
    const { id } = object;
    const objects = id === null || id === undefined ? undefined : this.objectsById[id];
    if (!objects) return;
    removeFirst(objects, object);
    ObjectManager.setGlobalName(id as string, objects.at(-1));
  }

  private removeFromGroup(object: Object_Base): void {
    const objects = object.group ? this.objectsByGroup_[object.group] : undefined;
    if (objects) removeFirst(objects, object);
  }
}

function compareOrder(a: Object_Base, b: Object_Base): number {
  return b.order - a.order;
}

/** Loops over a copy, since a disposed object may remove itself from the list. */
function disposeAll(objects: Object_Base[]): void {
  for (const object of [...objects]) {
    if (!object.disposed) object.dispose();
  }
}
