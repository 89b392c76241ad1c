/**
 * Hashes grid corners to repeatable values from 0 to just below 1, and blends the four corners
 * around a point. Equal coordinates and seeds give equal noise.
 */
function randomAtCorner(x: number, y: number, seed: number): number {
  let hash = Math.imul(x * 374761393 + y * 668265263 + seed * 974711, 1274126177);
  hash = Math.imul(hash ^ (hash >>> 13), 1103515245);
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967296;
}

/** Returns smooth noise from -0.5 to 0.5. The bumps of the noise are about one unit wide. */
export function noise(x: number, y: number, seed: number): number {
  const column = Math.floor(x);
  const row = Math.floor(y);
  // The slope is zero at 0 and 1, so no creases appear along grid lines.
  const ease = (t: number) => t * t * (3 - 2 * t);
  const a = ease(x - column);
  const b = ease(y - row);
  const upper = randomAtCorner(column, row, seed) * (1 - a) + randomAtCorner(column + 1, row, seed) * a;
  const lower =
    randomAtCorner(column, row + 1, seed) * (1 - a) + randomAtCorner(column + 1, row + 1, seed) * a;
  return upper * (1 - b) + lower * b - 0.5;
}
