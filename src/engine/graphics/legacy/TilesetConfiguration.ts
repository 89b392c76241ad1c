import { Rect } from "../../platform/Rect";

/** How an expanded tileset is laid out, in pixels, for tiles of a size. */
export class TilesetConfiguration {
  /** Draw from the tilesets as they are; without it `Tilemap` expands each one by its autotiles. */
  useOriginalTileset = true;
  /** The id of an empty cell. */
  invisibleTileId = 32767;
  expandedSize: { width: number; height: number } = { width: 2048, height: 2048 };
  /** The tileset itself, 8 tiles wide. */
  regularTiles: Rect;
  /** The autotiles, one below the other, their animation side by side. */
  specialTiles: Rect;
  /** One picture of one expanded autotile. */
  specialTileSize: { width: number; height: number };
  animationFrames = 4;

  constructor(tileSize = 32) {
    const width = 8 * tileSize;
    const height = 6 * tileSize;
    this.regularTiles = new Rect(0, 0, width, 64 * tileSize);
    this.specialTiles = new Rect(width, 0, 4 * width, 10 * height);
    this.specialTileSize = { width, height };
  }
}
