import { Component_Container } from "../components/Component_Container";
import { Object_Base } from "./Object_Base";

/** List of game objects. An update of the container updates the active objects in it. */
export class Object_Container<Kind extends Object_Base = Object_Base> extends Object_Base {
  declare subObjects: (Kind | null)[];
  behavior: Component_Container;

  constructor(disposeBehavior?: number) {
    super();
    this.behavior = new Component_Container(disposeBehavior);
    this.addComponent(this.behavior);
  }
}
