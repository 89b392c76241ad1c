import type { Object_Base } from "../../objects/Object_Base";
import { SceneManager, UIManager } from "../../services";
import { LayoutManagementMode } from "../values/enumerations";
import { selfAndAncestors } from "../values/selfAndAncestors";
import { addChildren } from "./buildChildren";
import {
  applyAppearance,
  applyFrame,
  applyGeneralKeys,
  applyHandlers,
  applyLayoutAndStates,
} from "./controlKeys";
import { copyDescriptor, omitValue } from "./copyDescriptor";
import type { ControlDescriptor, UIDescriptor } from "./descriptors";
import { expandTemplate } from "./expandTemplate";
import type { Object_UIElement } from "./Object_UIElement";
import { fillPlaceholders } from "./placeholders";
import { setAnimations } from "./styleFields";

/** Builds a control with its descendants and applies the styles for its initial view states. */
export function buildControl(
  source: UIDescriptor,
  parent: Object_Base | null,
  index?: number,
): Object_UIElement {
  return buildFromCopy(copyDescriptor(source) as unknown as ControlDescriptor, parent, index);
}

/** Builds a control from a copy of its descriptor. Changes the copy, for example to fill in its placeholders. */
function buildFromCopy(
  given: ControlDescriptor,
  parent: Object_Base | null,
  index?: number,
): Object_UIElement {
  normalizeStyles(given);
  fillPlaceholders(given, given.params ?? UIManager.defaultPlaceholderParams);
  const descriptor = omitValue(null, given);
  const control = UIManager.createControl(descriptor);
  if (!control) return buildFromCopy(expandTemplate(given), parent);

  if (parent) parent.addObject(control);
  else SceneManager.addObject(control);
  control.index = index;
  control.addComponent(control.ui);
  control.params = descriptor.params;
  applyGeneralKeys(control, descriptor);
  applyFrame(control, descriptor);
  applyAppearance(control, descriptor);
  applyHandlers(control, descriptor);
  applyLayoutAndStates(control, descriptor);
  UIManager.addControlStyles(control, descriptor.styles ?? []);
  // A "just_in_time" layout creates its children later, when it is first visible.
  const mode = LayoutManagementMode.fromString(descriptor.managementMode);
  if (control.behavior) control.behavior.managementMode = mode;
  if (mode === LayoutManagementMode.NORMAL) addChildren(control, descriptor);
  indexAncestorsByStyle(control);
  if (descriptor.animations) setAnimations(control, descriptor.animations);
  control.ui.updateStyle();
  control.setup();
  return control;
}

/** If `style` is set, replaces the list `styles` by a list that contains only this style. */
function normalizeStyles(descriptor: ControlDescriptor): void {
  if (!descriptor.style) return;
  descriptor.styles = [descriptor.style];
  delete descriptor.style;
}

/** Lists the control's ancestors in `parentsByStyle`, because some styles depend on the view state of an ancestor. */
function indexAncestorsByStyle({ parent, parentsByStyle }: Object_UIElement): void {
  if (!parentsByStyle) return;
  for (const ancestor of selfAndAncestors(parent)) {
    for (const { id } of ancestor.styles ?? []) {
      parentsByStyle[id] ??= [];
      parentsByStyle[id].push(ancestor as Object_UIElement);
    }
  }
}
