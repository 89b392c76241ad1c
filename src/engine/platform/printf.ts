const DIRECTIVE = /%(?:%|([-+0]*)(\d*)(?:\.(\d*))?([sdf]))/g;

/**
 * Formats one value by a pattern: `%s` as text, `%d` as an integer, `%f` with decimals. A width pads with spaces on the
 * left, or on the right with the flag `-`. The flag `0` pads numbers with zeros, except with `-` or with a precision
 * for `%d`. The flag `+` shows the sign of every number. A precision is the minimum number of digits for `%d`, the
 * maximum number of letters for `%s`, and the number of decimals for `%f` (6 by default). A value that is not a number
 * stays text. `%%` and a single `%` print `%`.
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
