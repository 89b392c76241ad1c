const DIRECTIVE = /%(?:%|(0?)(\d*)([sd]))/g;

/**
 * Puts one value into a pattern: `%s` as text, `%d` as a whole number, a width pads on the left (`%03d` with zeros).
 * What is no number stays text in `%d`; `%%`, and a `%` that stands alone, print as one.
 */
export function printf(pattern: string, value: unknown): string {
  return pattern.replace(DIRECTIVE, (directive, zero: string, width: string, kind: string) => {
    if (directive === "%%") return "%";
    if (kind === "s") return String(value ?? "").padStart(Number(width));
    const number = Number.parseFloat(String(value));
    if (!Number.isFinite(number)) return String(value ?? "");
    return String(Math.trunc(number)).padStart(Number(width), zero || " ");
  });
}
