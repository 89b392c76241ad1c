/** Replaces each `{n}` by the n-th value, counted from 0. A placeholder without a value stays. */
export function format(template: string, ...values: unknown[]): string {
  return template.replace(/\{(\d+)\}/g, (placeholder, index) =>
    values[index] === undefined ? placeholder : String(values[index]),
  );
}
