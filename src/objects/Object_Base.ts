import type { Component } from "../components/Component";
import { removeFirst } from "../engine/platform/lists";
import { classNameOf, findClass } from "../namespaces";
import { ObjectManager } from "../runtime/ObjectManager";
import { SceneManager } from "../services";
import { createBundle, type DataBundle, decodeBundle } from "./dataBundle";
import type { Object_Scene } from "./Object_Scene";

/** A component as plain data. Its other fields are its own. */
export interface ComponentBundle {
  /** Within `gs`. */
  className: string;
}

/**
 * A game object: an ordered list of components that give it behaviour and looks, and a list of sub-objects that
 * a container component updates. Scenes are trees of these.
 */
export class Object_Base {
  /** Names of fields that a saved game leaves out. A list of a subclass replaces this one. */
  static objectCodecBlackList?: string[];

  subObjects: (Object_Base | null)[] = [];
  components: Component[] = [];
  componentsById: Record<string, Component> = {};
  disposed = false;
  active = true;
  /** Also the object's global name, behind a "$". */
  id: string | null = null;
  group_: string | null = null;
  parent: Object_Base | null = null;
  order_ = 0;
  /** Place in the drawing order; events reach the topmost owner first. */
  rIndex = 0;
  needsSort = true;
  needsUpdate_ = true;
  initialized = false;
  customData: Record<string, unknown> = {};

  onDataBundleRestore(_data?: unknown, _context?: unknown): void {
    if (this.id) ObjectManager.setGlobalName(this.id, this);
  }

  /** The game's scene that it stands in, whatever is shown just now. */
  get scene(): Object_Scene | null {
    return this.parent?.scene ?? null;
  }

  get group(): string | null {
    return this.group_;
  }

  set group(group: string | null) {
    ObjectManager.current?.addToGroup(this, group);
    this.group_ = group;
  }

  /** Among siblings the higher order is updated earlier. */
  get order(): number {
    return this.order_;
  }

  set order(order: number) {
    if (order === this.order_) return;
    this.order_ = order;
    if (this.parent) this.parent.needsSort = true;
  }

  /** Whether layouts have to look at this object again; always true while its scene is being prepared. */
  get needsUpdate(): boolean {
    return this.needsUpdate_ || SceneManager?.scene?.preparing === true;
  }

  /** Marks the way up to the root as well, and with true everything in the object. */
  set needsUpdate(needsUpdate: boolean) {
    this.needsUpdate_ = needsUpdate;
    for (let ancestor = this.parent; ancestor; ancestor = ancestor.parent) ancestor.needsUpdate_ = true;
    if (needsUpdate) this.requestSubUpdate();
  }

  requestSubUpdate(): void {
    for (const object of this.subObjects) {
      if (!object) continue;
      object.needsUpdate_ = true;
      object.requestSubUpdate();
    }
  }

  get needsFullUpdate(): boolean {
    return this.needsUpdate_;
  }

  set needsFullUpdate(needsFullUpdate: boolean) {
    this.needsUpdate = needsFullUpdate;
  }

  dispose(): void {
    if (this.disposed) return;
    this.disposed = true;
    this.disposeComponents();
    this.disposeObjects();
    ObjectManager.current?.unregisterObject(this);
  }

  disposeObjects(): void {
    for (const object of [...this.subObjects]) object?.dispose();
  }

  disposeComponents(): void {
    for (const component of [...this.components]) component.dispose();
  }

  setup(): void {
    for (const component of this.components) {
      if (!component.isSetup) component.setup();
    }
    this.initialized = true;
  }

  fullRefresh(): void {
    this.needsUpdate = true;
  }

  /** Updates this object, every ancestor and the direct sub-objects, outside the usual frame order. */
  fullUpdate(): void {
    for (let object: Object_Base | null = this; object; object = object.parent) object.update();
    for (const object of this.subObjects) object?.update();
  }

  /** Walks the live list: a component that is attached on the way is updated in the same walk. */
  update(): void {
    if (!this.active) return;
    const { components } = this;
    let index = 0;
    for (let component = components[index]; component; component = components[index]) {
      if (component.disposed) {
        components.splice(index, 1);
      } else {
        component.update();
        index++;
      }
    }
  }

  findComponent(className: string): Component | undefined {
    return this.components.find((component) => classNameOf(component) === className);
  }

  findComponents(className: string): Component[] {
    return this.components.filter((component) => classNameOf(component) === className);
  }

  findComponentById(id: string): Component | undefined {
    return Object.hasOwn(this.componentsById, id) ? this.componentsById[id] : undefined;
  }

  findComponentByName(name: string): Component | undefined {
    return this.components.find((component) => component.name === name);
  }

  findComponentsByName(name: string): Component[] {
    return this.components.filter((component) => component.name === name);
  }

  addObject(object: Object_Base): void {
    this.adopt(object);
    this.subObjects.push(object);
    this.needsSort = true;
    this.needsUpdate = true;
    this.registerId(object);
  }

  insertObject(object: Object_Base, index: number): void {
    this.adopt(object);
    this.subObjects.splice(index, 0, object);
    this.registerId(object);
  }

  /** Puts an object, or nothing, at a number; whatever stood there drops out of the list. */
  setObject(object: Object_Base | null, index: number, list = this.subObjects): void {
    if (object) this.adopt(object);
    while (list.length < index) list.push(null);
    list[index] = object;
    if (object) this.registerId(object);
  }

  removeObject(object: Object_Base): void {
    removeFirst(this.subObjects, object);
    object.parent = null;
    this.needsUpdate = true;
  }

  removeObjectAt(index: number): void {
    const [object] = this.subObjects.splice(index, 1);
    if (object) object.parent = null;
    this.needsUpdate = true;
  }

  removeAllObjects(): void {
    while (this.subObjects.length > 0) this.removeObjectAt(0);
  }

  /** Empties an entry; the objects behind it keep their numbers. */
  eraseObject(index: number): void {
    const object = this.subObjects[index];
    if (object) object.parent = null;
    while (this.subObjects.length < index) this.subObjects.push(null);
    this.subObjects[index] = null;
  }

  addComponent(component: Component, id?: string): void {
    if (this.components.includes(component)) return;
    component.object = this;
    this.components.push(component);
    if (id) this.componentsById[id] = component;
  }

  insertComponent(component: Component, index: number, id?: string): void {
    removeFirst(this.components, component);
    component.object = this;
    this.components.splice(index, 0, component);
    if (id) this.componentsById[id] = component;
  }

  removeComponent(component: Component, id?: string): void {
    removeFirst(this.components, component);
    if (id) delete this.componentsById[id];
  }

  // Bundles, for pages and scripts that keep objects by themselves. Saved games hold all objects of a scene together.

  /** With all that belongs to it. What only shows something has a plain one. */
  toDataBundle(): object {
    return createBundle(this, this.parent);
  }

  /** Becomes what the bundle holds, and stays where it is. */
  restore(bundle: object): void {
    const { parent } = this;
    this.disposeComponents();
    this.disposeObjects();
    decodeBundle(bundle as DataBundle, parent, this);
    this.parent = parent;
  }

  /** The components of a class, as far as they can be kept. */
  componentsToDataBundle(type: abstract new () => Component): ComponentBundle[] {
    return this.components.flatMap((component) => {
      const bundle = component instanceof type && component.toDataBundle?.();
      return bundle ? { ...bundle, className: classNameOf(component) } : [];
    });
  }

  /** Attaches the components that a record lists, and takes the list out of it. */
  componentsFromDataBundle(record?: { components?: ComponentBundle[] } | null): void {
    for (const { className, ...bundle } of record?.components ?? []) {
      const type = findClass("gs", className) as (new (bundle: object) => Component) | undefined;
      if (!type) throw new Error(`component class "${className}" is unknown`);
      const component = new type(bundle);
      component.restore?.(bundle);
      this.addComponent(component);
    }
    delete record?.components;
  }

  /** Takes an object out of wherever it was before it enters this one. */
  private adopt(object: Object_Base): void {
    ObjectManager.current?.remove(object);
    object.parent?.removeObject(object);
    object.parent = this;
  }

  /** An object that enters a tree is from now on the one that its id names. */
  private registerId(object: Object_Base): void {
    if (object.id !== null) ObjectManager.current?.setObjectById(object, object.id);
  }
}
