import { mkdirSync, writeFileSync } from "node:fs";
import type { GamePage } from "../play/inPage";
import type { Player } from "../play/Player";

/** The pictures of all engines stay there, to be laid side by side. */
const FOLDER = ".cache/browsers";

/** Keeps the game's picture as it stands. Browsers may lose it once it is shown, so it is drawn anew. */
export async function keepPicture({ page }: Player, engine: string, screen: string): Promise<void> {
  const picture = await page.evaluate(() => {
    const { Graphics } = globalThis as unknown as GamePage;
    Graphics.shownUploads = -1;
    Graphics.update();
    return document.querySelector("canvas")!.toDataURL();
  });
  mkdirSync(`${FOLDER}/${engine}`, { recursive: true });
  writeFileSync(fileOf(engine, screen), Buffer.from(picture.split(",")[1]!, "base64"));
}

const fileOf = (engine: string, screen: string): string => `${FOLDER}/${engine}/${screen}.png`;
