import type { LegacyRenderer, Placement } from "./LegacyRenderer";

/** Fills an area with copies of a tile. Copies at the right and bottom edges are cropped. */
export function drawTiling(renderer: LegacyRenderer, ...placement: Placement): void {
  const [bitmap, left, top, areaWidth, areaHeight, sourceX, sourceY, tileWidth, tileHeight] = placement;
  if (tileWidth <= 0 || tileHeight <= 0) return;
  for (let x = 0; x < areaWidth; x += tileWidth) {
    for (let y = 0; y < areaHeight; y += tileHeight) {
      const width = Math.min(tileWidth, areaWidth - x);
      const height = Math.min(tileHeight, areaHeight - y);
      // Adds `ox` and `oy`, because `drawBitmapSimple` subtracts them.
      const [screenX, screenY] = [left + x + renderer.ox, top + y + renderer.oy];
      renderer.drawBitmapSimple(bitmap, screenX, screenY, width, height, sourceX, sourceY, width, height);
    }
  }
}
