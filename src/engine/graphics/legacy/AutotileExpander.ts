import { Bitmap } from "../Bitmap";
import { type Combination, combinations, quarterSource } from "./autotileCombinations";
import type { TilesetConfiguration } from "./TilesetConfiguration";

const SOURCE_COLUMNS = 3;
const SOURCE_ROWS = 4;
/** Width and height of an expanded autotile, in tiles; the last two rows stay empty. */
const BLOCK = 8;
const FRAMES_OF_EXPANDED_SHEET = 4;

/** Composes the 48 tiles of an autotile from the pieces on its sheet, for each animation frame. */
export class AutotileExpander {
  /** Size of a tile in pixels. Set it and `tilesetConfig` before each call of `expand`. */
  static tileSize = 32;
  static tilesetConfig: TilesetConfiguration | null = null;
  /**
   * Tile indices of a terrain's outer corners and sides, and of the isolated tile. The engine does not use this list; a
   * game's own code may.
   */
  static readonly substitutableFrames: readonly number[] = [34, 36, 38, 40, 16, 20, 24, 28, 46];

  /**
   * Expands an autotile sheet. Returns an already expanded sheet unchanged, except that a single animation frame is
   * copied to all four frames.
   */
  static expand(sheet: Bitmap): Bitmap {
    const { tileSize, tilesetConfig } = AutotileExpander;
    if (sheet.height > SOURCE_ROWS * tileSize) return repeatSingleFrame(sheet, tileSize);
    const blockSize = BLOCK * tileSize;
    const frames = Math.floor(tilesetConfig!.specialTiles.width / blockSize);
    const sourceFrames = Math.max(Math.floor(sheet.width / (SOURCE_COLUMNS * tileSize)), 1);
    const result = new Bitmap(blockSize * frames, blockSize, 1);
    for (let frame = 0; frame < frames; frame++) {
      // If the sheet has too few animation frames, its last one is repeated.
      const sourceX = Math.min(frame, sourceFrames - 1) * SOURCE_COLUMNS * tileSize;
      for (const [index, combination] of combinations.entries()) {
        const x = frame * blockSize + (index % BLOCK) * tileSize;
        const y = Math.floor(index / BLOCK) * tileSize;
        composeTile(result, x, y, sheet, sourceX, combination, tileSize / 2);
      }
    }
    return result;
  }
}

function repeatSingleFrame(sheet: Bitmap, tileSize: number): Bitmap {
  const blockSize = BLOCK * tileSize;
  if (sheet.width > blockSize) return sheet;
  const result = new Bitmap(FRAMES_OF_EXPANDED_SHEET * blockSize, blockSize, 1);
  for (let frame = 0; frame < FRAMES_OF_EXPANDED_SHEET; frame++) {
    result.blt(frame * blockSize, 0, sheet, { x: 0, y: 0, width: sheet.width, height: sheet.height });
  }
  return result;
}

/** Composes a tile from four quarters. */
function composeTile(
  result: Bitmap,
  x: number,
  y: number,
  sheet: Bitmap,
  sourceX: number,
  combination: Combination,
  half: number,
): void {
  for (const column of [0, 1] as const) {
    for (const row of [0, 1] as const) {
      const source = quarterSource(combination, column, row);
      const quarter = { x: sourceX + source.x * half, y: source.y * half, width: half, height: half };
      result.blt(x + column * half, y + row * half, sheet, quarter);
    }
  }
}
