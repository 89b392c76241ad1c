/**
 * A 2 x 3 matrix as six numbers: x' = m[0] x + m[2] y + m[4], y' = m[1] x + m[3] y + m[5]. A plain list, since
 * saved games hold the transforms of ghosts. The operations multiply on the right: the last one acts first.
 */
export type Transform = number[];

const RADIANS_PER_DEGREE = Math.PI / 180;

export function identity(): Transform {
  return [1, 0, 0, 1, 0, 0];
}

export function copyTransform(target: Transform, source: Transform): void {
  for (let i = 0; i < 6; i++) target[i] = source[i];
}

export function resetTransform(target: Transform): void {
  target[0] = target[3] = 1;
  target[1] = target[2] = target[4] = target[5] = 0;
}

export function translate(target: Transform, x: number, y: number): void {
  target[4] += target[0] * x + target[2] * y;
  target[5] += target[1] * x + target[3] * y;
}

export function scale(target: Transform, x: number, y: number): void {
  target[0] *= x;
  target[1] *= x;
  target[2] *= y;
  target[3] *= y;
}

/** Turns by degrees; a positive angle turns clockwise, since y points down. */
export function rotate(target: Transform, degrees: number): void {
  const sine = Math.sin(degrees * RADIANS_PER_DEGREE);
  const cosine = Math.cos(degrees * RADIANS_PER_DEGREE);
  const [a, b, c, d] = target as [number, number, number, number];
  target[0] = a * cosine + c * sine;
  target[1] = b * cosine + d * sine;
  target[2] = c * cosine - a * sine;
  target[3] = d * cosine - b * sine;
}

/** Turns about a point given in the units of the matrix. */
export function rotateAbout(target: Transform, degrees: number, x: number, y: number): void {
  translate(target, x, y);
  rotate(target, degrees);
  translate(target, -x, -y);
}

/** Writes the inverse of `source`; a matrix that flattens everything to a line gives the identity. */
export function invertTransform(target: Transform, source: Transform): void {
  const [a, b, c, d, x, y] = source as [number, number, number, number, number, number];
  const determinant = a * d - b * c;
  if (determinant === 0) {
    resetTransform(target);
    return;
  }
  target[0] = d / determinant;
  target[1] = -b / determinant;
  target[2] = -c / determinant;
  target[3] = a / determinant;
  target[4] = (c * y - d * x) / determinant;
  target[5] = (b * x - a * y) / determinant;
}

/** Moves the origin to the nearest pixel of a device that has `pixelRatio` of them for each pixel of the game. */
export function snapToPixels(target: Transform, pixelRatio: number): void {
  target[4] = Math.round(target[4] * pixelRatio) / pixelRatio;
  target[5] = Math.round(target[5] * pixelRatio) / pixelRatio;
}
