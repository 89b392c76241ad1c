const DIRECTIVE = /%(?:%|([-+0]*)(\d*)(?:\.(\d*))?([sdf]))/g;

/**
 * Puts one value into a pattern: `%s` as text, `%d` as a whole number, `%f` with decimals. A width pads it on the left,
 * with zeros after the flag 0 and on the right after "-"; "+" shows the sign of every number. A precision is the least
 * count of digits, or the greatest of letters, or the count of decimals, 6 without one. What is no number stays text;
 * `%%`, and a `%` that stands alone, print as one.
 */
export function printf(pattern: string, value: unknown): string {
  return pattern.replace(DIRECTIVE, (directive, flags, width, precision: string | undefined, kind) => {
    if (directive === "%%") return "%";
    const text = String(value ?? "");
    const number = Number.parseFloat(text);
    if (kind === "s")
      return pad(text.slice(0, precision === undefined ? undefined : Number(precision)), "", width, flags);
    if (!Number.isFinite(number)) return text;
    const digits =
      kind === "f"
        ? Math.abs(number).toFixed(Math.min(Number(precision ?? 6), 100))
        : String(Math.abs(Math.trunc(number))).padStart(Number(precision ?? 0), "0");
    const plus = flags.includes("+") ? "+" : "";
    const sign = number < 0 && Number(digits) > 0 ? "-" : plus;
    return pad(digits, sign, width, flags, flags.includes("0") && (kind === "f" || precision === undefined));
  });
}

function pad(text: string, sign: string, width: string, flags: string, fillsWithZeros = false): string {
  if (flags.includes("-")) return (sign + text).padEnd(Number(width));
  if (fillsWithZeros) return sign + text.padStart(Number(width) - sign.length, "0");
  return (sign + text).padStart(Number(width));
}
