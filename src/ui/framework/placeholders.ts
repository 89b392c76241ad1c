import { Formula } from "../../runtime/Formula";
import { isRecord } from "./copyDescriptor";

type PlaceholderFunction = (params: object, holder: object) => unknown;

/**
 * Replaces every placeholder below a record by its value for the given parameters. What a placeholder gives is not
 * looked into; a formula keeps its logic, only its data is walked.
 */
export function fillPlaceholders(record: object, params: object): void {
  fillEntries(record as Record<string, unknown>, record, params);
}

/** Placeholders in a list see the record that holds the list. */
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
