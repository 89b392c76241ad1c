import type { RectRecord } from "../../platform/Rect";
import type { Bitmap } from "../Bitmap";
import type { LegacyRenderer } from "./LegacyRenderer";

/** Fills an area with copies of a tile from a bitmap. Those at the right and bottom edges are cut, not squeezed. */
export function drawTiledBitmap(
  renderer: LegacyRenderer,
  bitmap: Bitmap,
  area: RectRecord,
  tile: RectRecord,
): void {
  if (tile.width <= 0 || tile.height <= 0) return;
  for (let x = 0; x < area.width; x += tile.width) {
    for (let y = 0; y < area.height; y += tile.height) {
      const width = Math.min(tile.width, area.width - x);
      const height = Math.min(tile.height, area.height - y);
      renderer.drawBitmapSimple(bitmap, area.x + x, area.y + y, width, height, tile.x, tile.y, width, height);
    }
  }
}
