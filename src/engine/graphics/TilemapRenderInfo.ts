import type { Bitmap } from "./Bitmap";

/** Settings for drawing one layer of a tile map. */
export class TilemapRenderInfo {
  tilesetBitmap: Bitmap | null = null;
  /** One pixel per map cell: red is the tile's column in the tileset, green its row; 255 in both is an empty cell. */
  dataBitmap: Bitmap | null = null;
  /** Scroll position of the map in pixels. */
  ox = 0;
  oy = 0;
  /**
   * Horizontal distance in the tileset, in pixels, from the first to the current animation frame. Only tiles at
   * `autotileAreaStart` or to the right of it are animated.
   */
  autotileOffset = 0;
  autotileAreaStart = 0;
  tileSize = 32;
}
