import { Formula } from "../../runtime/Formula";
import { isRecord } from "./copyDescriptor";

type PlaceholderFunction = (params: object, holder: object) => unknown;

/**
 * Replaces the placeholders in a record, at any depth, by their results for `params`. Placeholders inside the results
 * stay. In a formula, only the field `data` can contain placeholders.
 */
export function fillPlaceholders(record: object, params: object): void {
  fillEntries(record as Record<string, unknown>, record, params);
}

/**
 * Replaces the placeholders in a record or list. `holder` is the record itself or, for a list, the record that contains
 * the list.
 */
function fillEntries(container: Record<string, unknown>, holder: object, params: object): void {
  for (const key in container) {
    const value = container[key];
    if (typeof value === "function") {
      container[key] = (value as PlaceholderFunction)(params, holder);
    } else if (Array.isArray(value)) {
      fillEntries(value as unknown as Record<string, unknown>, holder, params);
    } else if (value instanceof Formula) {
      const box = { data: value.data };
      fillEntries(box, value, params);
      value.data = box.data;
    } else if (isRecord(value)) {
      fillEntries(value, value, params);
    }
  }
}
