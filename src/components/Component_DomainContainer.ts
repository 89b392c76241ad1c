import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import type { Object_DomainContainer } from "../objects/Object_DomainContainer";
import { Component_Container, updateList } from "./Component_Container";

export const DEFAULT_DOMAIN = "com.halvane.qzr.default";

/**
 * Updates the sub-objects of all domains and keeps each one's number: a disposed object leaves an empty entry.
 * The object's `subObjects` are always the list of the current domain.
 */
export class Component_DomainContainer extends Component_Container<Object_DomainContainer> {
  domain = DEFAULT_DOMAIN;
  domains: string[] = [DEFAULT_DOMAIN];

  /** The current domain's objects are left to their host, which disposes them right after its components. */
  override dispose(): void {
    super.dispose();
    const { object } = this;
    for (const domain of this.domains) {
      if (domain === this.domain) continue;
      object.subObjects = object.subObjectsByDomain[domain];
      object.disposeObjects();
    }
    object.subObjects = object.subObjectsByDomain[this.domain];
  }

  /** Makes a domain current; an unknown one begins empty. */
  changeDomain(domain: string): void {
    const lists = this.object.subObjectsByDomain;
    if (!Object.hasOwn(lists, domain)) {
      lists[domain] = [];
      this.domains = Object.keys(lists);
    }
    this.domain = domain;
    this.object.subObjects = lists[domain];
  }

  override setVisible(visible: boolean): void {
    for (const domain of this.domains) {
      this.setListVisible(this.object.subObjectsByDomain[domain], visible);
    }
  }

  override update(): void {
    for (const domain of this.domains) {
      const objects = this.object.subObjectsByDomain[domain];
      if (objects) updateList(objects, ContainerDisposeBehavior.NULL);
    }
  }
}
