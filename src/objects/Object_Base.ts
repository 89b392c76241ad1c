import type { Component } from "../components/Component";
import { removeFirst } from "../engine/platform/lists";
import { classNameOf, findClass } from "../namespaces";
import { ObjectManager } from "../runtime/ObjectManager";
import { SceneManager } from "../services";
import { createBundle, type DataBundle, decodeBundle } from "./dataBundle";
import type { Object_Scene } from "./Object_Scene";

/** Component as plain data. Each component class adds its own fields. */
export interface ComponentBundle {
  /** Name of the class in the namespace `gs`. */
  className: string;
}

/**
 * Game object. Its components determine its behaviour and appearance. An object updates its sub-objects only with a
 * component such as `Component_Container`.
 */
export class Object_Base {
  /** Names of fields that saved games do not contain. A subclass with its own list must repeat the inherited names. */
  static objectCodecBlackList?: string[];

  subObjects: (Object_Base | null)[] = [];
  components: Component[] = [];
  componentsById: Record<string, Component> = {};
  disposed = false;
  active = true;
  /** Name by which code can find the object, for example as the global variable `$id`. */
  id: string | null = null;
  group_: string | null = null;
  parent: Object_Base | null = null;
  order_ = 0;
  /** Position in the drawing order. Objects on top have higher values and usually receive presses first. */
  rIndex = 0;
  needsSort = true;
  needsUpdate_ = true;
  initialized = false;
  customData: Record<string, unknown> = {};

  onDataBundleRestore(_data?: unknown, _context?: unknown): void {
    if (this.id) ObjectManager.setGlobalName(this.id, this);
  }

  /** Game scene that contains the object. It may differ from the current scene. */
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

  /** In most containers, objects with a higher order are updated first. */
  get order(): number {
    return this.order_;
  }

  set order(order: number) {
    if (order === this.order_) return;
    this.order_ = order;
    if (this.parent) this.parent.needsSort = true;
  }

  /** Whether layouts must arrange the object again. Always true while the current scene is being prepared. */
  get needsUpdate(): boolean {
    return this.needsUpdate_ || SceneManager?.scene?.preparing === true;
  }

  /** True marks the object, its ancestors and its descendants for an update. False still marks the ancestors. */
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

  /** Updates this object, its ancestors and its direct sub-objects now, outside the normal frame order. */
  fullUpdate(): void {
    for (let object: Object_Base | null = this; object; object = object.parent) object.update();
    for (const object of this.subObjects) object?.update();
  }

  /** Updates the components, including those that are added during this update. */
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

  /** Replaces the entry of `list` at an index. Does not dispose the previous object. */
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

  /** Removes the object at an index. The entry becomes null, so that the other objects keep their indices. */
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

  /** Returns the object with its components and sub-objects in a form that JSON can store. */
  toDataBundle(): object {
    return createBundle(this, this.parent);
  }

  /** Replaces the object's contents with those of a bundle. The parent stays the same. */
  restore(bundle: object): void {
    const { parent } = this;
    this.disposeComponents();
    this.disposeObjects();
    decodeBundle(bundle as DataBundle, parent, this);
    this.parent = parent;
  }

  /**
   * Returns the object's components of the class `type` as plain data. Skips components that do not support
   * `toDataBundle`.
   */
  componentsToDataBundle(type: abstract new () => Component): ComponentBundle[] {
    return this.components.flatMap((component) => {
      const bundle = component instanceof type && component.toDataBundle?.();
      return bundle ? { ...bundle, className: classNameOf(component) } : [];
    });
  }

  /**
   * Creates the components in `record.components`. Then deletes this list, so that callers can copy the remaining
   * fields.
   */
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

  /** Removes an object from its previous parent and makes this object the new parent. */
  private adopt(object: Object_Base): void {
    ObjectManager.current?.remove(object);
    object.parent?.removeObject(object);
    object.parent = this;
  }

  /** Registers an object by its id, in place of an older object with the same id. */
  private registerId(object: Object_Base): void {
    if (object.id !== null) ObjectManager.current?.setObjectById(object, object.id);
  }
}
