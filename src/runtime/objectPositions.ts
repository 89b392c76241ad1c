import { Point } from "../engine/platform/Point";
import { Graphics } from "../services";

/** Object with the fields that determine its size on the screen. */
interface Placeable {
  dstRect: { width: number; height: number };
  zoom: { x: number; y: number };
}

/**
 * Returns the position of an object's upper left corner in game pixels. Only functions of host pages use `params`, the
 * command's parameters.
 */
export type PositionOperation = (object: Placeable, params?: object) => { x: number; y: number } | null;

/**
 * Named positions on the screen: 0 aligns an object with the left or top edge, 1 with the right or bottom edge. Keep
 * the order, since the game's documents also refer to the positions by index.
 */
const freeSpaceShares: Record<string, [left: number, above: number]> = {
  "Top-Left": [0, 0],
  Top: [0.5, 0],
  "Top-Right": [1, 0],
  Right: [1, 0.5],
  "Bottom-Right": [1, 1],
  Bottom: [0.5, 1],
  "Bottom-Left": [0, 1],
  Left: [0, 0.5],
  Center: [0.5, 0.5],
};

/** Anchor points within an object, by the index that documents use. (0.5, 0.5) is the centre. */
export const anchorPoints: readonly Point[] = Object.values(freeSpaceShares).map(([x, y]) => new Point(x, y));

/**
 * Returns the function that calculates a named position, such as "Top-Left". For an unknown name, the returned function
 * returns null.
 */
export function positionOperation(name: string): PositionOperation {
  const share = freeSpaceShares[name];
  if (!share) return () => null;
  const [left, above] = share;
  return ({ dstRect, zoom }) => ({
    x: (Graphics.width - dstRect.width * zoom.x) * left,
    y: (Graphics.height - dstRect.height * zoom.y) * above,
  });
}
