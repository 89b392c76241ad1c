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

/** Function that creates the data fields of a screen. The formulas of the screen read these fields. */
type DataSourceFunction = () => Record<string, unknown>;

/** Stores the definitions of the user interface by name, and builds controls from them. */
export class UIManager {
  /** Descriptors of complete screens. */
  layouts: Record<string, UIDescriptor> = {};
  /** Templates by name. A descriptor selects a template by its key `type`. */
  customTypes: Record<string, UIDescriptor> = {};
  /** Styles by key. `setupStyles` replaces the registered descriptors by `Style` objects. */
  styles: Record<string, Style> = {};
  stylesById: Style[] = [];
  /** Styles by name, for all view states. */
  stylesByName: Record<string, Style[]> = {};
  /**
   * Components that perform actions of controls, by name. An entry with only a `type` becomes a component when the next
   * screen is built.
   */
  controllers: Record<string, Component | { type: string }> = {};
  dataSources: Record<string, DataSourceFunction> = {};

  alignments = alignments;
  blendModes: Record<string, number> = { normal: 0, add: 1, sub: 2 };
  selectors = selectors;
  defaultPlaceholderParams = {};

  /** Adds style descriptors. Their keys have the form "name", "name:state" or "ancestor:state name". */
  registerStyles(styles: Record<string, StyleDescriptor>): void {
    Object.assign(this.styles, styles);
  }

  /** Creates the registered styles. Call this method before you build the first control. */
  setup(): void {
    this.setupStyles();
  }

  /** Creates the styles from the registered descriptors. Call this method again after you have registered more. */
  setupStyles(): void {
    const { byId, byKey, byName } = createStyleTables(this.styles);
    this.styles = byKey;
    this.stylesById = byId;
    this.stylesByName = byName;
  }

  /** Builds a complete screen as a child of `parent`. Also creates the registered controllers that do not exist yet. */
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
   * Builds a control with its descendants, and adds it to `parent`, by default `SceneManager`. Does not change the
   * descriptor. Throws if the control cannot be built, but only logs and skips children that cannot be built.
   */
  createControlFromDescriptor(
    descriptor: UIDescriptor,
    parent?: Object_Base | null,
    index?: number,
  ): Object_UIElement {
    return buildControl(descriptor, parent ?? null, index);
  }

  /** Builds the children of a layout that was built without children. */
  createChildren(layout: Object_UIElement): void {
    if (layout.descriptor) addChildren(layout, layout.descriptor);
  }

  /** Alias of `_createFromDescriptor` for host pages. */
  createLayoutFromDescriptor(
    descriptor: UIDescriptor,
    parent?: Object_Base | null,
    index?: number,
  ): Object_UIElement {
    return this._createFromDescriptor(descriptor, parent, index);
  }

  /**
   * Creates a control of a built-in type with a method such as `createImage`, which host pages can replace. Returns
   * null for other types.
   */
  createControl(descriptor: ControlDescriptor): Object_UIElement | null {
    const { type } = descriptor;
    if (!Object.hasOwn(controlFactories, type)) return null;
    return (this as unknown as typeof controlFactories)[factoryName(type)]?.(descriptor) ?? null;
  }

  /** Creates an instance of a class by its full name, such as "gs.Object_Picture". */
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

  /**
   * Creates the data fields of a screen with the registered function `source`, or with "default" if `source` is
   * unknown.
   */
  createDataFields(source?: unknown): Record<string, unknown> {
    const create =
      this.dataSources[typeof source === "string" ? source : "default"] ?? this.dataSources.default;
    return create?.() ?? {};
  }

  /** Adds styles to a control by name, and immediately applies those for the normal state. Ignores unknown names. */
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
