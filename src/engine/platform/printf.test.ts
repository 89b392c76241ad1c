/*
 * Checks `printf` with one pattern and value per row, mainly where flags, width and precision
 * interact.
 */
import { expect, it } from "vitest";
import { printf } from "./printf";

// In `%+05.2d`, the precision makes 7 into `07` and turns off zero padding, so spaces fill the
// width: `  +07`.
it.each([
  ["%02d", "5", "05"],
  ["%03d", 1234.9, "1234"],
  ["%3d|", -7, " -7|"],
  ["%s%", 80, "80%"],
  ["%+d", 7, "+7"],
  ["%d% dari semua", 7, "7% dari semua"],
  ["%03d", -7, "-07"],
  ["%-4d|", 7, "7   |"],
  ["%+05.2d", 7, "  +07"],
  ["%.3s", "Steven", "Ste"],
  ["%5.1s|", "Steven", "    S|"],
  ["%+d", 0, "+0"],
  ["%.1f s", "2.25", "2.3 s"],
  ["%06.2f", -1.5, "-01.50"],
  ["%.1f", "soon", "soon"],
  ["%d%%", "40", "40%"],
  ["%02d", "", ""],
  ["%d", "soon", "soon"],
  ["plain", 1, "plain"],
])("the pattern %j formats %j as %j", (pattern, value, text) => {
  expect(printf(pattern, value)).toBe(text);
});
