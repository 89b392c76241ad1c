import { mkdirSync, readdirSync, writeFileSync } from "node:fs";
import sharp from "sharp";
import type { GamePage } from "../play/inPage";
import type { Player } from "../play/Player";

/** The pictures of all engines stay there, to be laid side by side. */
const FOLDER = ".cache/browsers";

const fileOf = (engine: string, screen: string): string => `${FOLDER}/${engine}/${screen}.png`;

/** Keeps the game's picture as it stands. Browsers may lose it once it is shown, so it is drawn anew. */
export async function saveScreenshot({ page }: Player, engine: string, screen: string): Promise<void> {
  const picture = await page.evaluate(() => {
    const { Graphics } = globalThis as unknown as GamePage;
    Graphics.redraw();
    Graphics.update();
    return document.querySelector("canvas")!.toDataURL();
  });
  mkdirSync(`${FOLDER}/${engine}`, { recursive: true });
  writeFileSync(fileOf(engine, screen), Buffer.from(picture.split(",")[1]!, "base64"));
}

/**
 * How far the most different place of each screen is from Chromium's, on the scale from 0 to 255. Places are so large
 * that letters may have edges and distances of their own, and so small that a line which stands lower is seen.
 */
export async function compareWithChromium(engine: string): Promise<Record<string, number>> {
  const differences: Record<string, number> = {};
  for (const file of readdirSync(`${FOLDER}/chromium`)) {
    const screen = file.replace(".png", "");
    const [here, there] = await Promise.all([
      readThumbnail(engine, screen),
      readThumbnail("chromium", screen),
    ]);
    differences[screen] = Math.max(...here.map((value, index) => Math.abs(value - there[index]!)));
  }
  return differences;
}

async function readThumbnail(engine: string, screen: string): Promise<number[]> {
  return [...(await sharp(fileOf(engine, screen)).resize(160, 90).greyscale().raw().toBuffer())];
}
