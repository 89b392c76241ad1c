/** Replaces each `{n}` by the n-th value, counted from 0. A placeholder without a value stays. */
export function format(template: string, ...values: unknown[]): string {
  return template.replace(/\{(\d+)\}/g, (placeholder, index) =>
    values[index] === undefined ? placeholder : String(values[index]),
  );
}

/** Overwrites as many characters as the new text has, from the index on. */
export function replaceAt(text: string, index: number, replacement: string): string {
  return text.slice(0, index) + replacement + text.slice(index + replacement.length);
}

export function escapeHtml(text: string): string {
  return text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");
}
