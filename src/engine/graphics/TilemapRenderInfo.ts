import type { Bitmap } from "./Bitmap";

/** What a layer of a tile map is drawn with. */
export class TilemapRenderInfo {
  tilesetBitmap: Bitmap | null = null;
  /** One pixel for each cell: red is the column in the tileset, green the row; (255, 255) leaves the cell empty. */
  dataBitmap: Bitmap | null = null;
  /** Scroll of the map in pixels. */
  ox = 0;
  oy = 0;
  /** Added to the place in the tileset of animated tiles, which begin at `autotileAreaStart`. */
  autotileOffset = 0;
  autotileAreaStart = 0;
  tileSize = 32;
}
