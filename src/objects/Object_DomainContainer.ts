import { Component_DomainContainer, DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Object_Base } from "./Object_Base";

/** Numbered game objects, one list for each domain. */
export class Object_DomainContainer extends Object_Base {
  subObjectsByDomain: Record<string, (Object_Base | null)[]>;
  behavior: Component_DomainContainer;

  constructor(disposeBehavior?: number) {
    super();
    this.subObjectsByDomain = { [DEFAULT_DOMAIN]: this.subObjects };
    this.behavior = new Component_DomainContainer(disposeBehavior);
    this.addComponent(this.behavior);
  }
}
