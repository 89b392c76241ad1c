import { expect } from "vitest";
import { page } from "vitest/browser";
import { Graphics } from "../src/services";

/**
 * Draws the screen and compares it with a reference picture in `tests/pictures`. Each device pixel ratio has its own
 * reference. `npx vitest run tests/pictures src/ui -u` replaces the references; look at them before you commit them.
 * @param allowedDifference Share of the pixels that may differ from the reference
 */
export async function expectScreenshot(name: string, allowedDifference = 0.002): Promise<void> {
  Graphics.update();
  const reference = devicePixelRatio === 1 ? name : `${name}-at-${devicePixelRatio * 100}`;
  await expect(page.elementLocator(Graphics.canvas)).toMatchScreenshot(reference, {
    comparatorName: "pixelmatch",
    // No time limit, because a screenshot can take long on a busy machine.
    timeout: 0,
    comparatorOptions: { threshold: 0.1, allowedMismatchedPixelRatio: allowedDifference },
  });
}
