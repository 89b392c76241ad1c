import { mkdirSync, readdirSync, writeFileSync } from "node:fs";
import sharp from "sharp";
import type { GamePage } from "../play/inPage";
import type { Player } from "../play/Player";

/** Folder with the screenshots of all browser engines. They remain after the tests, so that you can compare them. */
const FOLDER = ".cache/browsers";

const fileOf = (engine: string, screen: string): string => `${FOLDER}/${engine}/${screen}.png`;

/**
 * Saves the last frame as a picture. Reads the canvas immediately after drawing, because browsers may clear it later.
 */
export async function saveScreenshot({ page }: Player, engine: string, screen: string): Promise<void> {
  const picture = await page.evaluate(() => {
    (globalThis as unknown as GamePage).drawCanvas();
    return document.querySelector("canvas")!.toDataURL();
  });
  mkdirSync(`${FOLDER}/${engine}`, { recursive: true });
  writeFileSync(fileOf(engine, screen), Buffer.from(picture.split(",")[1]!, "base64"));
}

/**
 * Returns for each screen the largest difference in brightness from Chromium's screenshot, from 0 to 255. Compares
 * small thumbnails, in which different letter spacing matters less than a misplaced line of text.
 */
export async function compareWithChromium(engine: string): Promise<Record<string, number>> {
  const differences: Record<string, number> = {};
  for (const file of readdirSync(`${FOLDER}/chromium`)) {
    const screen = file.replace(".png", "");
    const [own, reference] = await Promise.all([
      readThumbnail(engine, screen),
      readThumbnail("chromium", screen),
    ]);
    differences[screen] = Math.max(...own.map((value, index) => Math.abs(value - reference[index]!)));
  }
  return differences;
}

/** Reduces a screenshot to 160 by 90 pixels, and returns the brightness of each pixel, from 0 to 255. */
async function readThumbnail(engine: string, screen: string): Promise<number[]> {
  return [...(await sharp(fileOf(engine, screen)).resize(160, 90).greyscale().raw().toBuffer())];
}
