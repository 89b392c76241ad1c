import { Bitmap } from "../Bitmap";
import { type Combination, combinations, quarterSource } from "./autotileCombinations";
import type { TilesetConfiguration } from "./TilesetConfiguration";

const SOURCE_COLUMNS = 3;
const SOURCE_ROWS = 4;
/** An expanded autotile is so many tiles wide and high; the last two rows stay empty. */
const BLOCK = 8;
const FRAMES_OF_EXPANDED_SHEET = 4;

/** Turns a sheet with the pieces of one terrain into its 48 ready-made tiles, for each picture of its animation. */
export class AutotileExpander {
  /** Both are set before each use. */
  static tileSize = 32;
  static tilesetConfig: TilesetConfiguration | null = null;
  /** The combinations without an inner corner that others can be replaced by. */
  static readonly substitutableFrames: readonly number[] = [34, 36, 38, 40, 16, 20, 24, 28, 46];

  /** A sheet that is expanded already comes back itself, or four times side by side if it has a single picture. */
  static expand(sheet: Bitmap): Bitmap {
    const { tileSize, tilesetConfig } = AutotileExpander;
    if (sheet.height > SOURCE_ROWS * tileSize) return repeatSingleFrame(sheet, tileSize);
    const blockSize = BLOCK * tileSize;
    const frames = Math.floor(tilesetConfig!.specialTiles.width / blockSize);
    const sourceFrames = Math.max(Math.floor(sheet.width / (SOURCE_COLUMNS * tileSize)), 1);
    const result = new Bitmap(blockSize * frames, blockSize, 1);
    for (let frame = 0; frame < frames; frame++) {
      // A shorter animation stays at its last picture.
      const sourceX = Math.min(frame, sourceFrames - 1) * SOURCE_COLUMNS * tileSize;
      for (const [place, combination] of combinations.entries()) {
        const x = frame * blockSize + (place % BLOCK) * tileSize;
        const y = Math.floor(place / BLOCK) * tileSize;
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

/** Puts a tile together from four quarters. */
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
