/*
 * Transfers descriptor keys that do not depend on the control's type to a control that already
 * exists. The exported functions each cover one group of keys and change the control in place.
 * They share state through it: `applyFrame` writes the rectangle that `applyLayoutAndStates` later
 * copies for clipping, so the frame has to come first. Many omitted keys leave the control's value
 * untouched, while some, such as opacity and `enabled`, are always written with a default.
 */
import type { Component } from "../../components/Component";
import { Font } from "../../engine/graphics/Font";
import { Point } from "../../engine/platform/Point";
import { Rect } from "../../engine/platform/Rect";
import { findClass } from "../../namespaces";
import { SceneManager, UIManager } from "../../services";
import { Component_ActionHandler } from "../behaviours/Component_ActionHandler";
import { Component_BindingHandler } from "../behaviours/Component_BindingHandler";
import { Component_Draggable } from "../behaviours/Component_Draggable";
import { Component_FormulaHandler } from "../behaviours/Component_FormulaHandler";
import { type HandlerRecord, hasTapEvent } from "../behaviours/Component_Handler";
import { UpdateBehavior } from "../values/enumerations";
import { compileFrameExpression } from "../values/frameExpression";
import { Space } from "../values/Space";
import { alignmentOf } from "./alignments";
import type { ComponentEntry, ControlDescriptor } from "./descriptors";
import { applyFontDescriptor } from "./fontDescriptor";
import type { Object_UIElement } from "./Object_UIElement";

/** Applies the id, font, components, focus, actions and other general keys of a descriptor. */
export function applyGeneralKeys(control: Object_UIElement, descriptor: ControlDescriptor): void {
  const { components, focusable, font, id, inheritProperties, initialFocus, nextKeyObject, updateBehavior } =
    descriptor;
  if (updateBehavior === "continuous") control.updateBehavior = UpdateBehavior.CONTINUOUS;
  if (inheritProperties) control.inheritProperties = inheritProperties;
  if (font) {
    // The control gets a new font object, so the styles applied next do not affect a font used by
    // other controls.
    control.font = new Font(font.name, font.size);
    applyFontDescriptor(control.font, font);
  }
  // Runs before `applyActions`, so that a listed component with the id "actionHandler" is found
  // there and no second handler is inserted.
  for (const entry of components ?? []) addNamedComponent(control, entry);
  if (focusable !== undefined) control.focusable = focusable;
  if (nextKeyObject) control.ui.nextKeyObjectId = nextKeyObject;
  if (initialFocus) control.ui.focus();
  applyActions(control, descriptor);
  if (id) SceneManager.setObjectById(control, id);
  // Stores the descriptor itself, not a copy, so later changes to either reference show in both.
  control.descriptor = descriptor;
}

/**
 * Creates a component from its class name, looked up in the module "gs" by default. An unknown
 * class throws, which also stops the remaining general keys from being applied.
 */
function addNamedComponent(
  control: Object_UIElement,
  { id, module = "gs", params, type }: ComponentEntry,
): void {
  const found = findClass(module, type) as (new (params: unknown) => Component) | undefined;
  if (!found) throw new Error(`component class "${module}.${type}" is unknown`);
  const component = new found(params);
  control.addComponent(component, id);
  // Makes the component reachable as a field of the control. The id must therefore differ from the
  // names of fields the control already uses, because the assignment replaces their value.
  if (id) (control as unknown as Record<string, Component>)[id] = component;
}

/**
 * Sets the actions of a control and adds the component that runs them. The default target is the controller that the
 * descriptor names, or else the scene's behaviour.
 */
function applyActions(control: Object_UIElement, descriptor: ControlDescriptor): void {
  const { action, actions, animations, bindings, formulas, target } = descriptor;
  // A single `action` takes precedence, and the `actions` list is then ignored.
  const records = action ? [action] : actions;
  const others = [animations, bindings, formulas].flatMap((list): HandlerRecord[] => list ?? []);
  // A handler is also needed without actions if an animation, binding or formula has a tap event.
  // An empty `actions` list does not return here, because an empty array is truthy.
  if (!records && !others.some(hasTapEvent)) return;
  // A name with no registered controller gives undefined, and the target then falls back to the
  // scene's behaviour.
  const controller = target ? UIManager.controllers[target] : undefined;
  control.actions = records?.map((record) => {
    // Null entries stay in the list, so the positions of the other actions do not shift.
    if (!record) return null;
    // "onAccept" is filled in only if the record names neither `event` nor `events`. A record with
    // just `events` keeps an undefined `event`.
    const hasEvent = record.event || record.events;
    return {
      ...record,
      event: hasEvent ? record.event : "onAccept",
      target: record.target ?? controller ?? SceneManager.scene?.behavior,
    };
  });
  if (control.findComponentById("actionHandler")) return;
  control.insertComponent(new Component_ActionHandler(), 1, "actionHandler");
}

/** Sets the position and size of a control: numbers immediately, expressions in each update. */
export function applyFrame(control: Object_UIElement, { frame }: ControlDescriptor): void {
  // Null marks a side without an expression; the loop below fills in only the sides given as
  // strings.
  control.layoutRect = { x: null, y: null, width: null, height: null };
  const sides = ["x", "y", "width", "height"] as const;
  for (const [index, side] of sides.entries()) {
    const value = frame?.[index];
    if (typeof value === "number") {
      control.dstRect[side] = value;
    } else if (typeof value === "string") {
      control.layoutRect[side] = compileFrameExpression(value);
      // Provisional value until an update computes the expression: 0 for a position, 1 for a size.
      // The frame ["50% - 10", 20, "50%", 40] starts as 0, 20, 1, 40. A missing side keeps the
      // value the control already has.
      control.dstRect[side] = index < 2 ? 0 : 1;
    }
  }
}

/**
 * Sets blending, anchor, opacity and sizing flags. Opacity is written in every case, with 255 as
 * default. The three flags are compared with undefined, so an explicit false still takes effect.
 */
export function applyAppearance(control: Object_UIElement, descriptor: ControlDescriptor): void {
  const { anchor, blendMode, fixedSize, resizable, scrollable } = descriptor;
  if (blendMode) control.blendMode = UIManager.blendModes[blendMode];
  if (anchor) control.anchor.setFromObject(new Point(anchor[0], anchor[1]));
  control.opacity = descriptor.opacity ?? 255;
  if (resizable !== undefined) control.resizable = resizable;
  if (scrollable !== undefined) control.scrollable = scrollable;
  if (fixedSize !== undefined) control.fixedSize = fixedSize;
}

/**
 * Adds the components for dragging, bindings and formulas. In an update, the formulas run first, then the bindings,
 * then all other components.
 */
export function applyHandlers(
  control: Object_UIElement,
  { bindings, draggable, formulas }: ControlDescriptor,
): void {
  if (draggable) {
    const { rect } = draggable;
    // The control gets its own record, with the rectangle converted from an array, or null if
    // there is none, and with `step` starting at 0. The descriptor's record stays unchanged.
    control.draggable = { ...draggable, rect: rect ? Rect.fromArray(rect) : null, step: 0 };
    control.addComponent(new Component_Draggable());
  }
  if (bindings) {
    control.bindings = bindings;
    control.insertComponent(new Component_BindingHandler(), 0);
  }
  if (formulas) {
    control.formulas = formulas;
    // Both handlers are inserted at index 0, so the one inserted last ends up in front. Swapping
    // this block with the one for bindings would reverse their order.
    control.insertComponent(new Component_FormulaHandler(), 0);
  }
}

/**
 * Applies the keys that the parent layout reads, such as `margin`, and the states of the control, such as `enabled`.
 */
export function applyLayoutAndStates(control: Object_UIElement, descriptor: ControlDescriptor): void {
  const { alignment, customFields, group, margin, padding, selectable, visible, zoom } = descriptor;
  control.dataField = descriptor.dataField;
  control.enabled = descriptor.enabled ?? true;
  if (selectable !== undefined) control.selectable = selectable;
  if (group) control.group = group;
  if (customFields) control.customFields = customFields;
  if (margin) control.margin.setFromObject(Space.fromArray(margin));
  if (padding) control.padding.setFromObject(Space.fromArray(padding));
  // Left alone if omitted, unlike the two alignments per axis below, which fall back to 0.
  if (alignment !== undefined) control.alignment = alignmentOf(alignment);
  control.alignmentX = alignmentOf(descriptor.alignmentX ?? 0);
  control.alignmentY = alignmentOf(descriptor.alignmentY ?? 0);
  control.zIndex = descriptor.zIndex ?? 0;
  control.order = descriptor.order ?? 0;
  // Percentages become factors, and a missing axis counts as 100: [50] gives 0.5 and 1.
  const [zoomX = 100, zoomY = 100] = zoom ?? [];
  if (zoom) control.zoom.set(zoomX / 100, zoomY / 100);
  if (visible !== undefined) control.visible = visible;
  // Anything added after this line would run only for controls that clip their content.
  if (!descriptor.clipRect) return;
  const { dstRect, origin } = control;
  control.clipsContent = true;
  // Copies the current rectangle, shifted by the origin: x 10 with an origin of 5 gives 15, while
  // width and height stay the same. Later changes to `dstRect` do not reach this copy.
  control.clipRect = new Rect(dstRect.x + origin.x, dstRect.y + origin.y, dstRect.width, dstRect.height);
}
