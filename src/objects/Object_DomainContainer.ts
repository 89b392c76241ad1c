import { Component_DomainContainer, DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Object_Base } from "./Object_Base";

/** Container of numbered objects. Commands can group them into object domains, each with its own numbers. */
export class Object_DomainContainer<Kind extends Object_Base = Object_Base> extends Object_Base {
  declare subObjects: (Kind | null)[];
  subObjectsByDomain: Record<string, (Kind | null)[]>;
  behavior: Component_DomainContainer;

  constructor(disposeBehavior?: number) {
    super();
    this.subObjectsByDomain = { [DEFAULT_DOMAIN]: this.subObjects };
    this.behavior = new Component_DomainContainer(disposeBehavior);
    this.addComponent(this.behavior);
  }

  /** Returns an object by its number, or null if the object is missing or disposed. */
  get(domain: string, number: number): Kind | null {
    const object = this.findList(domain)?.[number];
    return object && !object.disposed ? object : null;
  }

  put(domain: string, number: number, object: Kind): void {
    this.setObject(object, number, this.getOrCreateList(domain));
  }

  /** Disposes an object and frees its number, unless another object already uses the number. */
  disposeAndRemove(object: Kind): void {
    object.dispose();
    this.removeObject(object);
  }

  *allObjects(): Iterable<Kind> {
    for (const objects of Object.values(this.subObjectsByDomain)) {
      for (const object of objects) if (object) yield object;
    }
  }

  /** Returns the list of an object domain, indexed by object number. Creates a missing list. */
  getOrCreateList(domain: string): (Kind | null)[] {
    const list = this.findList(domain) ?? [];
    this.subObjectsByDomain[domain] = list;
    return list;
  }

  private findList(domain: string): (Kind | null)[] | undefined {
    const lists = this.subObjectsByDomain;
    return Object.hasOwn(lists, domain) ? lists[domain] : undefined;
  }

  /** Removes an object. The other objects keep their numbers. */
  override removeObject(object: Kind): void {
    for (const objects of Object.values(this.subObjectsByDomain)) {
      const number = objects.indexOf(object);
      if (number >= 0) objects[number] = null;
    }
    object.parent = null;
    this.needsUpdate = true;
  }
}
