import { Component_Container } from "../components/Component_Container";
import { Object_Base } from "./Object_Base";

/** A plain list of game objects that updates itself. */
export class Object_Container extends Object_Base {
  behavior: Component_Container;

  constructor(disposeBehavior?: number) {
    super();
    this.behavior = new Component_Container(disposeBehavior);
    this.addComponent(this.behavior);
  }
}
