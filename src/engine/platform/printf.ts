const DIRECTIVE = /%(?:%|([-+0]*)(\d*)(?:\.(\d*))?([sd]))/g;

/**
 * Puts one value into a pattern: `%s` as text, `%d` as a whole number. A width pads it on the left, with zeros after the
 * flag 0 and on the right after "-"; "+" shows the sign of every number. A precision is the least count of digits, or the
 * greatest of letters. What is no number stays text in `%d`; `%%`, and a `%` that stands alone, print as one.
 */
export function printf(pattern: string, value: unknown): string {
  return pattern.replace(DIRECTIVE, (directive, flags, width, precision: string | undefined, kind) => {
    if (directive === "%%") return "%";
    const text = String(value ?? "");
    const number = Number.parseFloat(text);
    if (kind === "s")
      return pad(text.slice(0, precision === undefined ? undefined : Number(precision)), "", width, flags);
    if (!Number.isFinite(number)) return text;
    const digits = String(Math.abs(Math.trunc(number))).padStart(Number(precision ?? 0), "0");
    const plus = flags.includes("+") ? "+" : "";
    const fillsWithZeros = flags.includes("0") && precision === undefined;
    return pad(digits, number <= -1 ? "-" : plus, width, flags, fillsWithZeros);
  });
}

function pad(text: string, sign: string, width: string, flags: string, fillsWithZeros = false): string {
  if (flags.includes("-")) return (sign + text).padEnd(Number(width));
  if (fillsWithZeros) return sign + text.padStart(Number(width) - sign.length, "0");
  return (sign + text).padStart(Number(width));
}
