import { formulaValue } from "../../runtime/formulaValue";
import { UIManager } from "../../services";
import { Component_Handler } from "../behaviours/Component_Handler";
import { selfAndAncestors } from "../values/selfAndAncestors";
import type { ControlDescriptor, UIDescriptor } from "./descriptors";
import type { Object_UIElement } from "./Object_UIElement";
import { UIElementRectangle } from "./UIElementRectangle";

type BuildChild = (index: number) => Object_UIElement;

/** Builds the children of a layout: first the children for the data items, then the children in `controls`. */
export function addChildren(control: Object_UIElement, descriptor: ControlDescriptor): void {
  // A data grid has no `controls`, because it builds its items while it scrolls.
  if (!control.controls) return;
  if (descriptor.template) addDataChildren(control, descriptor);
  const children = formulaValue<UIDescriptor[] | 0 | undefined>(descriptor, descriptor.controls) || [];
  children.forEach((child, index) => {
    addChild(control, index, () => UIManager._createFromDescriptor(child, control, index));
  });
}

function addDataChildren(control: Object_UIElement, descriptor: ControlDescriptor): void {
  const template = descriptor.template as unknown as UIDescriptor;
  const data = formulaValue<unknown[] | number | null | undefined>(control, control.dataField);
  const count = Array.isArray(data) ? data.length : (data ?? 0);
  for (let index = 0; index < count; index++) {
    const item = Array.isArray(data) ? data[index] : undefined;
    if (Array.isArray(data) && !passesFilter(item, descriptor)) continue;
    const child = addChild(control, index, () =>
      UIManager.createControlFromDescriptor(template, control, index),
    );
    if (!child) continue;
    child.order = count - index;
    child.data[0] = item;
    const { dstRect } = (item ?? {}) as { dstRect?: UIElementRectangle | null };
    if (dstRect) child.dstRect = UIElementRectangle.fromRect(child, dstRect);
  }
}

function passesFilter(item: unknown, { dataFilter }: ControlDescriptor): boolean {
  if (item === null || item === undefined) return false;
  return !dataFilter || Component_Handler.checkCondition(item, dataFilter);
}

/**
 * Builds a child and adds it to a control. If this fails, logs the error and skips the child, so that the rest of the
 * screen still appears.
 */
function addChild(control: Object_UIElement, index: number, build: BuildChild): Object_UIElement | null {
  const countBefore = control.subObjects.length;
  try {
    const child = build(index);
    child.index = index;
    if (!child.clipRect && control.clipRect) child.clipRect = control.clipRect;
    // Handlers that run before the first update need the origin. Each update computes the origin again.
    child.origin.x = control.origin.x + control.dstRect.x;
    child.origin.y = control.origin.y + control.dstRect.y;
    control.controls?.push(child);
    return child;
  } catch (error) {
    console.error(`[UIManager] child ${index} of ${pathOf(control)} is skipped:`, error);
    for (const object of control.subObjects.splice(countBefore)) object?.dispose();
    return null;
  }
}

/** Returns the path of a control for error messages: types and ids, from the outermost ancestor to the control. */
function pathOf(control: Object_UIElement): string {
  return [...selfAndAncestors(control)]
    .flatMap(({ descriptor, id }) =>
      descriptor ? [id ? `${descriptor.type} "${id}"` : descriptor.type] : [],
    )
    .reverse()
    .join(" > ");
}
