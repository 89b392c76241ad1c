import { playwright } from "@vitest/browser-playwright";
import { defineConfig, type TestProjectInlineConfiguration } from "vitest/config";
import { chromiumArguments, findChromium } from "./tools/chromium.mjs";

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: "node",
          // A busy machine compiles the story slowly.
          testTimeout: 30_000,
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
          // They end what hangs, no more: on a busy machine a road takes ten times as long.
          testTimeout: 900_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 60_000 } },
        },
      },
      browserProject("browser", 1, "{src,tests/pictures}/**/*.browser.test.ts"),
      // Screens with finer pixels show faults that others hide.
      browserProject("pictures at 1.5", 1.5, "tests/pictures/*.browser.test.ts"),
      browserProject("pictures at 2", 2, "tests/pictures/*.browser.test.ts"),
    ],
  },
});

/** Tests in a browser whose screen has so many pixels for each one of the page, across and down. */
function browserProject(
  name: string,
  deviceScaleFactor: number,
  files: string,
): TestProjectInlineConfiguration {
  return {
    optimizeDeps: { include: ["fflate"] },
    test: {
      name,
      include: [files],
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
          contextOptions: { deviceScaleFactor },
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
  };
}
