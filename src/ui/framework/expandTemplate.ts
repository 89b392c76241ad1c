import { UIManager } from "../../services";
import { copyDescriptor, omitValue } from "./copyDescriptor";
import type { ControlDescriptor } from "./descriptors";
import { fillPlaceholders } from "./placeholders";

/**
 * Lays an instance over the template that its type names. The instance wins key by key; bindings, formulas and
 * lists of actions of both run, and custom fields of the template stay. An unknown type throws.
 */
export function expandTemplate(instance: ControlDescriptor): ControlDescriptor {
  const { customTypes, defaultPlaceholderParams } = UIManager;
  if (!Object.hasOwn(customTypes, instance.type)) {
    throw new Error(`type "${instance.type}" is neither built in nor a registered template`);
  }
  const template = copyDescriptor(customTypes[instance.type]) as unknown as ControlDescriptor;
  fillPlaceholders(template, instance.params ?? defaultPlaceholderParams);
  // A key that has got no value leaves the template's; a null takes it back.
  const expanded: ControlDescriptor = { ...template, ...omitValue(undefined, instance), type: template.type };
  if (template.style && !instance.styles) expanded.styles = [template.style];
  delete expanded.style;
  if (template.customFields) expanded.customFields = { ...instance.customFields, ...template.customFields };
  expanded.bindings = joinLists(instance.bindings, template.bindings);
  expanded.formulas = joinLists(instance.formulas, template.formulas);
  expanded.actions = joinLists(template.actions, instance.actions);
  return expanded;
}

function joinLists<Entry>(first: Entry[] | undefined, second: Entry[] | undefined): Entry[] | undefined {
  return first && second ? [...first, ...second] : (first ?? second);
}
