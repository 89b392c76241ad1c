import { playwright } from "@vitest/browser-playwright";
import { defineConfig, type Plugin, type TestProjectInlineConfiguration } from "vitest/config";
import type { Reporter } from "vitest/node";
import { chromiumArguments, findChromium } from "./tools/chromium.mjs";

const HANGING_TEST_MS = 900_000;

/**
 * Time limits that end a hanging test, but never a slow one on a busy machine. Tests do not set limits of their own.
 * Most hanging tests end much earlier, because `until` in `tests/until.ts` has a shorter limit.
 */
export const limits = {
  testTimeout: HANGING_TEST_MS,
  hookTimeout: HANGING_TEST_MS,
  teardownTimeout: HANGING_TEST_MS,
  browser: { connectTimeout: HANGING_TEST_MS },
  expect: { poll: { timeout: 120_000 } },
};

/** False in watch mode, which runs tests again after each change. */
const isSingleRun = process.argv.includes("run");

/** Prints each failure immediately. The default reporter prints it only when all tests of the file have ended. */
const failurePrinter: Reporter = {
  onTestCaseResult(test) {
    const [error] = test.result().errors ?? [];
    if (error)
      console.error(`\nFAILED ${test.module.relativeModuleId} > ${test.fullName}\n${error.message}\n`);
  },
};

/** Lets the system choose a free port. Otherwise Vite logs each port that other tests on this machine already use. */
const anyPort: Plugin = {
  name: "any-port",
  configResolved({ server }) {
    server.port = 0;
  },
};

export default defineConfig({
  test: {
    ...limits,
    // Applies separately to the tests in Node and in the browser. More workers would only slow each other down.
    maxWorkers: "50%",
    reporters: ["default", failurePrinter],
    // A Mac adds a hidden file for each file that it copies to a USB stick.
    exclude: ["**/.*"],
    projects: [
      {
        extends: true,
        test: {
          name: "node",
          environment: "node",
          include: ["{src,game,art,tools}/**/*.test.ts"],
          exclude: ["**/*.browser.test.ts"],
        },
      },
      {
        extends: true,
        test: {
          name: "play",
          environment: "node",
          include: ["tests/play/**/*.test.ts"],
        },
      },
      browserProject("browser", 1, "{src,tests/pictures}/**/*.browser.test.ts"),
      // Some faults are visible only on screens with a higher pixel density.
      browserProject("pictures at 1.5", 1.5, "tests/pictures/*.browser.test.ts"),
      browserProject("pictures at 2", 2, "tests/pictures/*.browser.test.ts"),
    ],
  },
});

/**
 * Creates a project that runs test files in Chromium.
 * @param deviceScaleFactor Device pixels per CSS pixel
 */
function browserProject(
  name: string,
  deviceScaleFactor: number,
  files: string,
): TestProjectInlineConfiguration {
  return {
    extends: true,
    optimizeDeps: { include: ["fflate"] },
    plugins: [anyPort],
    // Each test file opens a new page, which would otherwise request all modules again.
    server: { headers: isSingleRun ? { "Cache-Control": "max-age=3600" } : {} },
    test: {
      name,
      include: [files],
      setupFiles: ["tests/browserSetup.ts"],
      browser: {
        enabled: true,
        headless: true,
        screenshotFailures: false,
        viewport: { width: 1280, height: 720 },
        provider: playwright({
          launchOptions: { executablePath: findChromium(), args: chromiumArguments, timeout: 0 },
          contextOptions: { deviceScaleFactor },
          actionTimeout: 0,
        }),
        instances: [{ browser: "chromium" }],
        expect: {
          // By default, each operating system would have its own reference pictures.
          toMatchScreenshot: {
            resolveScreenshotPath: ({ root, arg, ext }) => `${root}/tests/pictures/${arg}${ext}`,
          },
        },
      },
    },
  };
}
