import { defineConfig } from "vitest/config";

export default defineConfig({
  test: { include: ["tests/browsers/**/*.test.ts"], testTimeout: 240_000, fileParallelism: false },
});
