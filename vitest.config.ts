import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { chromiumArguments, findChromium } from "./tools/chromium.mjs";

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: "node",
          environment: "node",
          include: ["{src,game,art,tools}/**/*.test.ts"],
          exclude: ["**/*.browser.test.ts"],
        },
      },
      {
        test: {
          name: "play",
          environment: "node",
          include: ["tests/play/**/*.test.ts"],
          testTimeout: 120_000,
          hookTimeout: 60_000,
        },
      },
      {
        optimizeDeps: { include: ["fflate"] },
        test: {
          name: "browser",
          include: ["{src,tests/pictures}/**/*.browser.test.ts"],
          setupFiles: ["tests/browserSetup.ts"],
          // A busy machine draws slowly, without a GPU.
          testTimeout: 60_000,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 1280, height: 720 },
            provider: playwright({
              launchOptions: { executablePath: findChromium(), args: chromiumArguments },
            }),
            instances: [{ browser: "chromium" }],
            expect: {
              // One reference for all machines.
              toMatchScreenshot: {
                resolveScreenshotPath: ({ root, arg, ext }) => `${root}/tests/pictures/${arg}${ext}`,
              },
            },
          },
        },
      },
    ],
  },
});
