import { setGlobalGetter } from "./globalNames";

/** Data of the current screen. Property paths and host pages read this data as `$dataFields`. */
export let dataFields: Record<string, unknown> | null = null;

export function setDataFields(fields: Record<string, unknown> | null): void {
  dataFields = fields;
  setGlobalGetter("$dataFields", () => dataFields);
}
