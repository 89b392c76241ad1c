import { Bitmap } from "../engine/graphics/Bitmap";
import { Graphics, ResourceManager } from "../services";

const SNAPSHOT = "$snapshot";
const DEFAULT_SCALE = 1 / 8;
/** A sixth of a PNG's size, so that a hundred saved games fit into any browser's storage. */
const FORMAT = ["image/jpeg", 0.85] as const;

/** Keeps the picture on screen for the thumbnail of the next save, in place of the last one. */
export function takeSnapshot(): void {
  ResourceManager.getCustomBitmap(SNAPSHOT)?.dispose();
  ResourceManager.setCustomBitmap(SNAPSHOT, Graphics.snapshot());
}

/** The last snapshot as a small picture in a data URL; without both sizes an eighth of the screen. */
export function createThumbnail(width?: number, height?: number): string | undefined {
  const snapshot = ResourceManager.getCustomBitmap(SNAPSHOT);
  if (!snapshot?.loaded) return undefined;
  const isSized = width && height;
  const area = {
    x: 0,
    y: 0,
    width: isSized ? width : Math.round(Graphics.width * DEFAULT_SCALE),
    height: isSized ? height : Math.round(Graphics.height * DEFAULT_SCALE),
  };
  const thumbnail = new Bitmap(area.width, area.height, 1);
  thumbnail.stretchBlt(area, snapshot, { x: 0, y: 0, width: snapshot.width, height: snapshot.height });
  const url = (thumbnail.image as HTMLCanvasElement).toDataURL(...FORMAT);
  thumbnail.dispose();
  return url;
}
