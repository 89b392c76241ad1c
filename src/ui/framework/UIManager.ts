import { Component } from "../../components/Component";
import { findClass } from "../../namespaces";
import type { Object_Base } from "../../objects/Object_Base";
import { compileFrameExpression, type FrameExpression } from "../values/frameExpression";
import { alignments } from "./alignments";
import { addChildren } from "./buildChildren";
import { buildControl } from "./buildControl";
import { controlFactories, factoryName } from "./controlFactories";
import type { ControlDescriptor, UIDescriptor } from "./descriptors";
import type { Object_UIElement } from "./Object_UIElement";
import { fillPlaceholders } from "./placeholders";
import type { Style, StyleDescriptor } from "./Style";
import { createStyleTables, selectors } from "./styleRegistry";

/** Gives the record that formulas of a screen read as its data fields. */
type DataSourceFunction = () => Record<string, unknown>;

/** Holds the definitions of the interface by name, and builds controls from them. */
export class UIManager {
  /** Whole screens. */
  layouts: Record<string, UIDescriptor> = {};
  /** Templates, which descriptors name as their type. */
  customTypes: Record<string, UIDescriptor> = {};
  /** Registered as descriptors; `setupStyles` puts the finished styles in their place. */
  styles: Record<string, Style> = {};
  stylesById: Style[] = [];
  /** All styles of a name, whatever state they are for. */
  stylesByName: Record<string, Style[]> = {};
  /** They answer actions. One that only names its class as `type` is made with the next screen. */
  controllers: Record<string, Component | { type: string }> = {};
  dataSources: Record<string, DataSourceFunction> = {};

  alignments = alignments;
  blendModes: Record<string, number> = { normal: 0, add: 1, sub: 2 };
  selectors = selectors;
  defaultPlaceholderParams = {};

  /** Styles are named as "name", "name:state" or "ancestor:state name". */
  registerStyles(styles: Record<string, StyleDescriptor>): void {
    Object.assign(this.styles, styles);
  }

  /** Finishes the definitions. No control may be built before. */
  setup(): void {
    this.setupStyles();
  }

  /** Makes styles of the registered descriptors. A page that registers further ones later calls it again. */
  setupStyles(): void {
    const { byId, byKey, byName } = createStyleTables(this.styles);
    this.styles = byKey;
    this.stylesById = byId;
    this.stylesByName = byName;
  }

  /** Builds a whole screen under a scene object. */
  createFromDescriptor(descriptor: UIDescriptor, parent?: Object_Base | null): Object_UIElement {
    for (const [name, controller] of Object.entries(this.controllers)) {
      if (controller instanceof Component || !controller.type) continue;
      this.controllers[name] = this.createObject(controller.type) as Component;
    }
    return this._createFromDescriptor(descriptor, parent);
  }

  /** Builds a control and attaches the controller that its descriptor names. */
  _createFromDescriptor(
    descriptor: UIDescriptor,
    parent?: Object_Base | null,
    index?: number,
  ): Object_UIElement {
    const control = this.createControlFromDescriptor(descriptor, parent, index);
    const controller = this.controllers[(descriptor.controller as string | undefined) ?? ""];
    if (controller instanceof Component) {
      control.controller = controller;
      control.ui.attachController();
    }
    return control;
  }

  /**
   * Builds one control with all below it. Without a parent it joins the top of the current scene. The descriptor
   * stays as it is. A faulty one throws, naming the place; a faulty child is reported and left out.
   */
  createControlFromDescriptor(
    descriptor: UIDescriptor,
    parent?: Object_Base | null,
    index?: number,
  ): Object_UIElement {
    return buildControl(descriptor, parent ?? null, index);
  }

  /** Builds the children of a layout that was made without them. */
  createChildren(layout: Object_UIElement): void {
    if (layout.descriptor) addChildren(layout, layout.descriptor);
  }

  /** The same by the name that pages know. */
  createLayoutFromDescriptor(
    descriptor: UIDescriptor,
    parent?: Object_Base | null,
    index?: number,
  ): Object_UIElement {
    return this._createFromDescriptor(descriptor, parent, index);
  }

  /**
   * A bare control of a built-in type, or nothing for any other name. Each type has its own method, `createImage` for
   * "ui.Image", which a page calls or replaces.
   */
  createControl(descriptor: ControlDescriptor): Object_UIElement | null {
    const { type } = descriptor;
    if (!Object.hasOwn(controlFactories, type)) return null;
    return (this as unknown as typeof controlFactories)[factoryName(type)]?.(descriptor) ?? null;
  }

  /** A new instance of a class, named by its namespace, a point and its name. */
  createObject(type: string): object {
    const [namespace = "", name = ""] = type.split(".");
    const found = findClass(namespace, name) as (new () => object) | undefined;
    if (!found) throw new Error(`class "${type}" is unknown`);
    return new found();
  }

  createCalcFunction(expression: string): FrameExpression {
    return compileFrameExpression(expression);
  }

  executePlaceholderFormulas(descriptor: object, _id?: unknown, params?: object | null): void {
    fillPlaceholders(descriptor, params ?? this.defaultPlaceholderParams);
  }

  /** The data fields of a screen, from the source that its layout names. An unknown name gives the default ones. */
  createDataFields(source?: unknown): Record<string, unknown> {
    const create =
      this.dataSources[typeof source === "string" ? source : "default"] ?? this.dataSources.default;
    return create?.() ?? {};
  }

  /** Attaches styles by name; those for the normal state are laid on at once. Unknown names are passed over. */
  addControlStyles(control: Object_UIElement, names: string[]): void {
    for (const name of names) {
      for (const style of this.stylesByName[name] ?? []) {
        control.styles.push(style);
        if (style.target < 0 && style.selector === selectors.normal) style.apply(control);
      }
    }
  }
}

for (const [type, create] of Object.entries(controlFactories)) {
  Object.assign(UIManager.prototype, { [factoryName(type)]: create });
}
