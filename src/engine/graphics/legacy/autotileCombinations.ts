/** Borders in a tile: sides where the terrain ends, and corners that are cut out of it. */
export interface Combination {
  sides: string;
  corners: string;
}

// Sides: l left, t top, r right, b bottom. Corners: 1 top left, 2 top right, 3 bottom right, 4 bottom left.
const LIST = `
  -; -1; -2; -12; -3; -13; -23; -123; -4; -14; -24; -124; -34; -134; -234; -1234;
  l-; l-2; l-3; l-23; t-; t-3; t-4; t-34; r-; r-4; r-1; r-14; b-; b-1; b-2; b-12;
  lr-; tb-; lt-; lt-3; tr-; tr-4; rb-; rb-1; lb-; lb-2; ltr-; ltb-; lrb-; trb-; ltrb-; ltrb-`;

/** Borders of the 48 tiles of an expanded autotile, in their order. */
export const combinations: readonly Combination[] = LIST.split(";").map((entry) => {
  const [sides = "", corners = ""] = entry.trim().split("-");
  return { sides, corners };
});

// Borders of a quarter of a tile: `SIDES` (left, right) by column, `ENDS` (top, bottom) by row, `CORNERS` by both.
const SIDES = ["l", "r"] as const;
const ENDS = ["t", "b"] as const;
const CORNERS = [
  ["1", "4"],
  ["2", "3"],
] as const;

/**
 * Returns the position of a quarter of a tile on the autotile sheet, in half tiles. The sheet has 3 by 4 tiles: the
 * four inner corners at the right of the first row, and a patch of terrain with all its sides in the rows below.
 */
export function quarterSource(
  { sides, corners }: Combination,
  column: 0 | 1,
  row: 0 | 1,
): { x: number; y: number } {
  if (corners.includes(CORNERS[column][row])) return { x: 4 + column, y: row };
  const isAtSide = sides.includes(SIDES[column]);
  const isAtEnd = sides.includes(ENDS[row]);
  const patchColumn = isAtSide ? 2 * column : 1;
  const patchRow = isAtEnd ? 2 * row : 1;
  return { x: 2 * patchColumn + column, y: 2 + 2 * patchRow + row };
}
