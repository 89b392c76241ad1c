import { Point } from "../engine/platform/Point";
import { Graphics } from "../services";

/** What a position depends on: the object's size on screen. */
interface Placeable {
  dstRect: { width: number; height: number };
  zoom: { x: number; y: number };
}

/** Where an object's top left corner goes, in pixels of the picture. A page's own may read the command's parameters. */
export type PositionOperation = (object: Placeable, params?: object) => { x: number; y: number } | null;

/** How much of the free space lies left of the object and above it. Documents know them by their order, too. */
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

/** The same places as points within an object, by the number that documents have for them. */
export const anchorPoints: readonly Point[] = Object.values(freeSpaceShares).map(([x, y]) => new Point(x, y));

/** The operation for a named position; for an unknown name it gives nothing. */
export function positionOperation(name: string): PositionOperation {
  const share = freeSpaceShares[name];
  if (!share) return () => null;
  const [left, above] = share;
  return ({ dstRect, zoom }) => ({
    x: (Graphics.width - dstRect.width * zoom.x) * left,
    y: (Graphics.height - dstRect.height * zoom.y) * above,
  });
}
