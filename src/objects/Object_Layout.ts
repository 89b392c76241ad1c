import { findClass, gs } from "../namespaces";
import type { Component_LayoutSceneBehavior } from "../scenes/Component_LayoutSceneBehavior";
import { UIManager } from "../services";
import { Component_InputHandler } from "../ui/behaviours/Component_InputHandler";
import type { ControlDescriptor, UIDescriptor } from "../ui/framework/descriptors";
import { Object_SceneRoot } from "./Object_SceneRoot";

/** Root object of a menu screen, such as the title. An unknown layout name creates an empty screen. */
export class Object_Layout extends Object_SceneRoot {
  visible = true;
  layoutData: UIDescriptor | null;
  behavior: Component_LayoutSceneBehavior;

  constructor(public layoutName = "") {
    super();
    this.layoutData = UIManager.layouts[layoutName] ?? null;
    this.behavior = createBehavior(this.layoutData);
    this.addComponent(new Component_InputHandler());
    this.addComponent(this.behavior);
  }
}

/** Creates the menu's behaviour component. `layout.component` can select its class. */
function createBehavior(layout: UIDescriptor | null): Component_LayoutSceneBehavior {
  const named = layout?.component as ControlDescriptor["component"];
  if (!named) return new gs.Component_LayoutSceneBehavior();
  const type = findClass(named.ns ?? "gs", named.className) as (new () => object) | undefined;
  if (type) return new type() as Component_LayoutSceneBehavior;
  console.error(`[Object_Layout] behaviour class "${named.className}" is unknown; the default class is used`);
  return new gs.Component_LayoutSceneBehavior();
}
