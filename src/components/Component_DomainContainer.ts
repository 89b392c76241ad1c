import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import type { Object_DomainContainer } from "../objects/Object_DomainContainer";
import { Component_Container, updateOrRemoveObjects } from "./Component_Container";

export const DEFAULT_DOMAIN = "com.halvane.qzr.default";

/** Updates the objects of all domains, the namespaces for object numbers. A disposed object frees its number. */
export class Component_DomainContainer extends Component_Container<Object_DomainContainer> {
  /** Current domain (namespace for object numbers), set by commands. The container's `subObjects` belong to it. */
  domain = DEFAULT_DOMAIN;

  get domains(): string[] {
    return Object.keys(this.object.subObjectsByDomain);
  }

  override dispose(): void {
    super.dispose();
    for (const object of [...this.object.allObjects()]) object.dispose();
  }

  changeDomain(domain: string): void {
    this.domain = domain;
    this.object.subObjects = this.object.getOrCreateList(domain);
  }

  override setVisible(visible: boolean): void {
    for (const objects of Object.values(this.object.subObjectsByDomain)) {
      this.setListVisible(objects, visible);
    }
  }

  override update(): void {
    for (const objects of Object.values(this.object.subObjectsByDomain)) {
      updateOrRemoveObjects(objects, ContainerDisposeBehavior.NULL);
    }
  }
}
