/*
 * Checks that expressions compile to functions with the right result for a parent size, that
 * temporary fields are read on each call, and that invalid text throws.
 */
import { describe, expect, it } from "vitest";
import { provide, type Services } from "../../services";
import { compileFrameExpression } from "./frameExpression";

const tempFields: Record<string, unknown> = { digits: 3, letters: 10 };
provide({ GameManager: { tempFields } as unknown as Services["GameManager"] });

describe("compileFrameExpression", () => {
  // For example, "70% - 10" with a parent size of 1280 gives 896 - 10 = 886.
  it.each([
    ["70% - 10", 1280, 886],
    ["50% + 50", 720, 410],
    ["100% - 20 - 30", 100, 50],
    ["100 / 5 * 2 + 3", 0, 43],
    ["-(10 - 50%) * 2", 100, 80],
    ["MAX($tempFields.digits * 110, 460)", 0, 460],
    ["MAX($tempFields.letters * 110, 900) - 130", 0, 970],
    ["MIN($tempFields.unknown, 5)", 0, 0],
    ["12.5", 0, 12.5],
  ])("%s of %d is %d", (text, size, result) => {
    expect(compileFrameExpression(text)(size)).toBe(result);
  });

  it("reads the current value of a temporary field", () => {
    const width = compileFrameExpression("$tempFields.digits * 10");
    expect(width(0)).toBe(30);
    tempFields.digits = 5;
    expect(width(0)).toBe(50);
    // The other cases share `tempFields`, so the initial value must come back.
    tempFields.digits = 3;
  });

  // Percentages must be whole numbers, so "12.5%" fails although "12.5" is valid.
  it.each([
    "",
    "12.5%",
    "100% +",
    "(1",
    "1 2",
    "alert(1)",
    "$dataFields.x",
    "MAX(1)",
    "10px",
    "MAXIMUM(1, 2)",
  ])("throws an error that quotes the invalid expression %j", (text) => {
    expect(() => compileFrameExpression(text)).toThrow(`"${text}"`);
  });
});
