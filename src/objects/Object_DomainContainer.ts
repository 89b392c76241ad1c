import { Component_DomainContainer, DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Object_Base } from "./Object_Base";

/** Game objects that are found by a number within a domain. */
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

  /** What stands at a number; nothing once it is disposed. */
  get(domain: string, number: number): Kind | null {
    const object = this.findList(domain)?.[number];
    return object && !object.disposed ? object : null;
  }

  put(domain: string, number: number, object: Kind): void {
    this.setObject(object, number, this.getOrCreateList(domain));
  }

  /** Ends an object. Its number is free at once, unless another has taken it. */
  disposeAndRemove(object: Kind): void {
    object.dispose();
    this.removeObject(object);
  }

  *allObjects(): Iterable<Kind> {
    for (const objects of Object.values(this.subObjectsByDomain)) {
      for (const object of objects) if (object) yield object;
    }
  }

  /** The objects of a domain by their numbers; an unknown domain begins empty. */
  getOrCreateList(domain: string): (Kind | null)[] {
    const list = this.findList(domain) ?? [];
    this.subObjectsByDomain[domain] = list;
    return list;
  }

  private findList(domain: string): (Kind | null)[] | undefined {
    const lists = this.subObjectsByDomain;
    return Object.hasOwn(lists, domain) ? lists[domain] : undefined;
  }

  /** The others keep their numbers. */
  override removeObject(object: Kind): void {
    for (const objects of Object.values(this.subObjectsByDomain)) {
      const number = objects.indexOf(object);
      if (number >= 0) objects[number] = null;
    }
    object.parent = null;
    this.needsUpdate = true;
  }
}
