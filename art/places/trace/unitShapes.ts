import type { Picture } from "./scene";

const NEVER = Infinity;
const TOO_NEAR = 1e-4;
/** Distance within which a ray cannot hit a board, so that a board casts no shadow on itself. */
const PAPER = 0.02;

/** A ray in the coordinates of a shape. */
export class LocalRay {
  x = 0.5;
  y = 0.5;
  z = 0.5;
  dx = 0.5;
  dy = 0.5;
  dz = 0.5;
}

/** Returns the distance to a cube. If the ray starts inside, returns the distance to the exit. */
export function boxDistance(ray: LocalRay): number {
  const ix = 1 / ray.dx;
  const iy = 1 / ray.dy;
  const iz = 1 / ray.dz;
  const x = -ray.x * ix;
  const y = -ray.y * iy;
  const z = -ray.z * iz;
  const ax = Math.abs(ix);
  const ay = Math.abs(iy);
  const az = Math.abs(iz);
  const enter = Math.max(x - ax, y - ay, z - az);
  const leave = Math.min(x + ax, y + ay, z + az);
  if (!(enter <= leave) || leave <= TOO_NEAR) return NEVER;
  return enter > TOO_NEAR ? enter : leave;
}

/** Returns the distance to a vertical square. The ray passes through the transparent parts of the square's picture. */
export function boardDistance(ray: LocalRay, { width, height, data }: Picture): number {
  const t = -ray.z / ray.dz;
  if (!(t > PAPER)) return NEVER;
  const across = (ray.x + ray.dx * t + 1) / 2;
  const down = (1 - ray.y - ray.dy * t) / 2;
  if (!(across >= 0 && across < 1 && down >= 0 && down < 1)) return NEVER;
  const pixel = Math.floor(down * height) * width + Math.floor(across * width);
  return data[pixel * 4 + 3] > 127 ? t : NEVER;
}

/** Returns the distance to a ball of radius 1. */
export function ballDistance(ray: LocalRay): number {
  const a = ray.dx * ray.dx + ray.dy * ray.dy + ray.dz * ray.dz;
  const b = ray.x * ray.dx + ray.y * ray.dy + ray.z * ray.dz;
  const c = ray.x * ray.x + ray.y * ray.y + ray.z * ray.z - 1;
  const root = b * b - a * c;
  if (root <= 0) return NEVER;
  const half = Math.sqrt(root);
  const enter = (-b - half) / a;
  if (enter > TOO_NEAR) return enter;
  const leave = (half - b) / a;
  return leave > TOO_NEAR ? leave : NEVER;
}

/** Returns the distance to an upright tube with a radius of 1 at its lower and `top` at its upper end. */
export function tubeDistance(ray: LocalRay, top: number): number {
  const lean = (top - 1) / 2;
  const middle = (top + 1) / 2;
  const radius = middle + lean * ray.y;
  const a = ray.dx * ray.dx + ray.dz * ray.dz - lean * lean * ray.dy * ray.dy;
  const b = ray.x * ray.dx + ray.z * ray.dz - lean * ray.dy * radius;
  const c = ray.x * ray.x + ray.z * ray.z - radius * radius;
  let best = NEVER;
  const root = b * b - a * c;
  if (root > 0 && a !== 0) {
    const half = Math.sqrt(root);
    for (let side = -1; side <= 1; side += 2) {
      const t = (-b + side * half) / a;
      if (t > TOO_NEAR && t < best && Math.abs(ray.y + ray.dy * t) <= 1) best = t;
    }
  }
  for (let end = -1; end <= 1; end += 2) {
    const t = (end - ray.y) / ray.dy;
    if (!(t > TOO_NEAR && t < best)) continue;
    const x = ray.x + ray.dx * t;
    const z = ray.z + ray.dz * t;
    const limit = end > 0 ? top : 1;
    if (x * x + z * z <= limit * limit) best = t;
  }
  return best;
}

/** Returns the distance to a cube whose top is scaled by `topX` and `topZ`, such as a roof or a lampshade. */
export function taperDistance(ray: LocalRay, topX: number, topZ: number): number {
  const iy = 1 / ray.dy;
  let enter = -ray.y * iy - Math.abs(iy);
  let leave = -ray.y * iy + Math.abs(iy);
  for (let side = 0; side < 4; side++) {
    const top = side < 2 ? topX : topZ;
    const sign = side & 1 ? -1 : 1;
    const lean = (top - 1) / 2;
    const start = sign * (side < 2 ? ray.x : ray.z) - lean * ray.y - (top + 1) / 2;
    const slope = sign * (side < 2 ? ray.dx : ray.dz) - lean * ray.dy;
    const t = -start / slope;
    if (slope < 0) enter = Math.max(enter, t);
    else if (slope > 0) leave = Math.min(leave, t);
    else if (start > 0) return NEVER;
  }
  if (!(enter <= leave) || leave <= TOO_NEAR) return NEVER;
  return enter > TOO_NEAR ? enter : leave;
}
