import { Component_DomainContainer, DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Object_Base } from "./Object_Base";

/** Game objects that are found by a number within a domain. */
export class Object_DomainContainer extends Object_Base {
  subObjectsByDomain: Record<string, (Object_Base | null)[]>;
  behavior: Component_DomainContainer;

  constructor(disposeBehavior?: number) {
    super();
    this.subObjectsByDomain = { [DEFAULT_DOMAIN]: this.subObjects };
    this.behavior = new Component_DomainContainer(disposeBehavior);
    this.addComponent(this.behavior);
  }

  /** What stands at a number; nothing once it is disposed. */
  get(domain: string, number: number): Object_Base | null {
    const object = this.findList(domain)?.[number];
    return object && !object.disposed ? object : null;
  }

  put(domain: string, number: number, object: Object_Base): void {
    this.setObject(object, number, this.listOf(domain));
  }

  /** Ends an object. Its number is free at once, unless another has taken it. */
  free(object: Object_Base): void {
    object.dispose();
    this.removeObject(object);
  }

  *each(): Iterable<Object_Base> {
    for (const objects of Object.values(this.subObjectsByDomain)) {
      for (const object of objects) if (object) yield object;
    }
  }

  /** The objects of a domain by their numbers; an unknown domain begins empty. */
  listOf(domain: string): (Object_Base | null)[] {
    const list = this.findList(domain) ?? [];
    this.subObjectsByDomain[domain] = list;
    return list;
  }

  private findList(domain: string): (Object_Base | null)[] | undefined {
    const lists = this.subObjectsByDomain;
    return Object.hasOwn(lists, domain) ? lists[domain] : undefined;
  }

  /** The others keep their numbers. */
  override removeObject(object: Object_Base): void {
    for (const objects of Object.values(this.subObjectsByDomain)) {
      const number = objects.indexOf(object);
      if (number >= 0) objects[number] = null;
    }
    object.parent = null;
    this.needsUpdate = true;
  }
}
