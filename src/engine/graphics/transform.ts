/**
 * A 2 x 3 matrix: x' = m[0] x + m[2] y + m[4], y' = m[1] x + m[3] y + m[5]. Saved games may contain it, so it is a
 * plain array. Functions multiply on the right, so the last call affects a point first.
 */
export type Transform = [
  xAxisX: number,
  xAxisY: number,
  yAxisX: number,
  yAxisY: number,
  x: number,
  y: number,
];

const RADIANS_PER_DEGREE = Math.PI / 180;

export function identity(): Transform {
  return [1, 0, 0, 1, 0, 0];
}

export function copyTransform(target: Transform, source: Transform): void {
  target[0] = source[0];
  target[1] = source[1];
  target[2] = source[2];
  target[3] = source[3];
  target[4] = source[4];
  target[5] = source[5];
}

export function resetTransform(target: Transform): void {
  setToRect(target, 0, 0, 1, 1);
}

/** Sets the matrix that maps the unit square onto a rectangle. */
export function setToRect(target: Transform, x: number, y: number, width: number, height: number): void {
  target[0] = width;
  target[1] = target[2] = 0;
  target[3] = height;
  target[4] = x;
  target[5] = y;
}

export function mapX(transform: Transform, x: number, y: number): number {
  return transform[4] + transform[0] * x + transform[2] * y;
}

export function mapY(transform: Transform, x: number, y: number): number {
  return transform[5] + transform[1] * x + transform[3] * y;
}

export function translate(target: Transform, x: number, y: number): void {
  target[4] = mapX(target, x, y);
  target[5] = mapY(target, x, y);
}

export function scale(target: Transform, x: number, y: number): void {
  target[0] *= x;
  target[1] *= x;
  target[2] *= y;
  target[3] *= y;
}

/** Rotates clockwise by degrees. */
function rotate(target: Transform, degrees: number): void {
  const sine = Math.sin(degrees * RADIANS_PER_DEGREE);
  const cosine = Math.cos(degrees * RADIANS_PER_DEGREE);
  const [a, b, c, d] = target;
  target[0] = a * cosine + c * sine;
  target[1] = b * cosine + d * sine;
  target[2] = c * cosine - a * sine;
  target[3] = d * cosine - b * sine;
}

/** Rotates clockwise about a point in untransformed coordinates. */
export function rotateAbout(target: Transform, degrees: number, x: number, y: number): void {
  translate(target, x, y);
  rotate(target, degrees);
  translate(target, -x, -y);
}

/** Sets `target` to the inverse of `source`, or to the identity if `source` cannot be inverted. */
export function invertTransform(target: Transform, source: Transform): void {
  const [a, b, c, d, x, y] = source;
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

/** Rounds the translation to whole canvas pixels. `pixelRatio` is the number of canvas pixels per game pixel. */
export function snapToPixels(target: Transform, pixelRatio: number): void {
  target[4] = Math.round(target[4] * pixelRatio) / pixelRatio;
  target[5] = Math.round(target[5] * pixelRatio) / pixelRatio;
}
