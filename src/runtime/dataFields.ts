import { setGlobalGetter } from "./globalNames";

/** The data that formulas of the scene on screen read as `$dataFields`. */
export let dataFields: Record<string, unknown> | null = null;

export function setDataFields(fields: Record<string, unknown> | null): void {
  dataFields = fields;
  setGlobalGetter("$dataFields", () => dataFields);
}
