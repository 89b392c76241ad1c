import { Rect } from "../../platform/Rect";

/** Layout of an expanded tileset, in pixels. */
export class TilesetConfiguration {
  /** Whether a `Tilemap` uses its tilesets unchanged. Otherwise the `Tilemap` adds the autotiles to each tileset. */
  useOriginalTileset = true;
  /** Tile id of empty cells. */
  invisibleTileId = 32767;
  expandedSize: { width: number; height: number } = { width: 2048, height: 2048 };
  /** Area of the original tileset, 8 tiles wide. */
  regularTiles: Rect;
  /** Area of the expanded autotiles: one below the other, animation frames side by side. */
  specialTiles: Rect;
  /** Size of one animation frame of an expanded autotile. */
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
