import { Bitmap } from "../engine/graphics/Bitmap";
import { Color } from "../engine/platform/Color";
import { Graphics, ResourceManager } from "../services";

const SNAPSHOT = "$snapshot";
const DEFAULT_SCALE = 1 / 8;
/** Width and height of the snapshot relative to the screen. */
const SNAPSHOT_RESOLUTION = 1 / 4;
const CARD = new Color(244, 236, 220);
const CARD_INK = new Color(59, 59, 59);
const CARD_LETTERS = 20;
/** A JPEG has a sixth of a PNG's size, so a hundred saved games fit into the storage of any browser. */
const FORMAT = ["image/jpeg", 0.85] as const;

/** Captures the screen for the thumbnail of the next saved game. Replaces the previous snapshot. */
export function takeSnapshot(): void {
  findSnapshot()?.dispose();
  ResourceManager.setCustomBitmap(SNAPSHOT, Graphics.startSnapshot(SNAPSHOT_RESOLUTION));
}

export const findSnapshot = (): Bitmap | null => ResourceManager.getCustomBitmap(SNAPSHOT);

/**
 * Returns a reduced copy of the latest snapshot. Without `width` or `height`, the copy is an eighth as wide and high as
 * the screen.
 */
export function createThumbnail(width?: number, height?: number): Bitmap | null {
  const snapshot = findSnapshot();
  if (!snapshot?.loaded) return null;
  const thumbnail = width && height ? new Bitmap(width, height, 1, true) : createDefaultThumbnail();
  thumbnail.stretchBlt({ x: 0, y: 0, width: thumbnail.width, height: thumbnail.height }, snapshot, {
    x: 0,
    y: 0,
    width: snapshot.width,
    height: snapshot.height,
  });
  return thumbnail;
}

/**
 * Stores the thumbnail of a save slot, given as a data URL, as the custom bitmap "$slot_0", "$slot_1" and so on. The
 * bitmap is only created if it is requested.
 */
export function storeSlotThumbnail(slot: number, image: string): void {
  const key = `$slot_${slot}`;
  const stored = ResourceManager.customBitmapsByKey[key];
  if (typeof stored === "object") {
    if (stored.filePath === image) return;
    stored.dispose();
  }
  ResourceManager.setCustomBitmap(key, () => new Bitmap(image));
}

/** Draws the name of a scene as a thumbnail, for a saved game without a thumbnail. Returns a data URL. */
export function drawSceneCard(name: string): string {
  const card = createDefaultThumbnail();
  const { width, height } = card;
  card.fillRect(0, 0, width, height, CARD);
  Object.assign(card.font, { name: "Verdana", size: CARD_LETTERS, color: CARD_INK });
  card.drawText(0, 0, width, height, name, 1, 1);
  return toDataUrlAndDispose(card);
}

const createDefaultThumbnail = (): Bitmap =>
  new Bitmap(
    Math.round(Graphics.width * DEFAULT_SCALE),
    Math.round(Graphics.height * DEFAULT_SCALE),
    1,
    true,
  );

/** Returns a thumbnail as a data URL for the storage and disposes the bitmap. */
export function toDataUrlAndDispose(thumbnail: Bitmap): string {
  const url = (thumbnail.image as HTMLCanvasElement).toDataURL(...FORMAT);
  thumbnail.dispose();
  return url;
}
