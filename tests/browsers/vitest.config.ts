/*
 * Test files run one after another, because they write the same screenshots.
 */
import { defineConfig } from "vitest/config";
import { limits } from "../../vitest.config.ts";

export default defineConfig({
  test: { ...limits, include: ["tests/browsers/**/*.test.ts"], fileParallelism: false },
});
