import { UIManager } from "../../services";
import { copyDescriptor, omitValue } from "./copyDescriptor";
import type { ControlDescriptor } from "./descriptors";
import { fillPlaceholders } from "./placeholders";

/**
 * Merges a descriptor with the template that its `type` names. The descriptor's keys take precedence, except in
 * `customFields`. Bindings, formulas and `actions` are joined. Throws if the type is unknown.
 */
export function expandTemplate(instance: ControlDescriptor): ControlDescriptor {
  const { customTypes, defaultPlaceholderParams } = UIManager;
  if (!Object.hasOwn(customTypes, instance.type)) {
    throw new Error(`type "${instance.type}" is neither built in nor a registered template`);
  }
  const template = copyDescriptor(customTypes[instance.type]) as unknown as ControlDescriptor;
  fillPlaceholders(template, instance.params ?? defaultPlaceholderParams);
  // In the descriptor, undefined keeps the value of the template, while null replaces it.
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
