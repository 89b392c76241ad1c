import type { Bitmap } from "../Bitmap";
import type { LegacyRenderer } from "./LegacyRenderer";

/** A bitmap, the area to fill, and the tile's place and size in the bitmap. */
export type Tiling = [
  bitmap: Bitmap,
  x: number,
  y: number,
  width: number,
  height: number,
  sourceX: number,
  sourceY: number,
  tileWidth: number,
  tileHeight: number,
];

/** Fills an area with copies of a tile. Those at the right and bottom edges are cut, not squeezed. */
export function drawTiling(renderer: LegacyRenderer, ...tiling: Tiling): void {
  const [bitmap, left, top, areaWidth, areaHeight, sourceX, sourceY, tileWidth, tileHeight] = tiling;
  if (tileWidth <= 0 || tileHeight <= 0) return;
  for (let x = 0; x < areaWidth; x += tileWidth) {
    for (let y = 0; y < areaHeight; y += tileHeight) {
      const width = Math.min(tileWidth, areaWidth - x);
      const height = Math.min(tileHeight, areaHeight - y);
      // The area is one of the screen, whatever the renderer's offset is.
      const [screenX, screenY] = [left + x + renderer.ox, top + y + renderer.oy];
      renderer.drawBitmapSimple(bitmap, screenX, screenY, width, height, sourceX, sourceY, width, height);
    }
  }
}
