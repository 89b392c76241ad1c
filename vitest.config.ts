import { playwright } from "@vitest/browser-playwright";
import { defineConfig, type Plugin, type TestProjectInlineConfiguration } from "vitest/config";
import { chromiumArguments, findChromium } from "./tools/chromium.mjs";

const HANGING_TEST_MS = 900_000;

/** They end what hangs, however busy the machine is: no test has a limit of its own. */
export const limits = {
  testTimeout: HANGING_TEST_MS,
  hookTimeout: HANGING_TEST_MS,
  teardownTimeout: HANGING_TEST_MS,
  browser: { connectTimeout: HANGING_TEST_MS },
  expect: { poll: { timeout: HANGING_TEST_MS } },
};

/** Other tests may run on this machine, and a server that seeks its port behind theirs reports each that is taken. */
const anyPort: Plugin = {
  name: "any-port",
  configResolved({ server }) {
    server.port = 0;
  },
};

export default defineConfig({
  test: {
    ...limits,
    // A Mac puts a hidden file next to each one that it copies to a stick.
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
    extends: true,
    optimizeDeps: { include: ["fflate"] },
    plugins: [anyPort],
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
          // One reference for all machines.
          toMatchScreenshot: {
            resolveScreenshotPath: ({ root, arg, ext }) => `${root}/tests/pictures/${arg}${ext}`,
          },
        },
      },
    },
  };
}
