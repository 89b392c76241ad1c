import { buildTree, type Tree } from "./boundingVolumes";
import { type Picture, type Shape, ShapeKind } from "./scene";
import {
  ballDistance,
  boardDistance,
  boxDistance,
  LocalRay,
  taperDistance,
  tubeDistance,
} from "./unitShapes";

/** A ray in the space of the whole model. Reuse one object for many rays, which avoids allocations. */
export class Ray {
  originX = 0.5;
  originY = 0.5;
  originZ = 0.5;
  directionX = 0.5;
  directionY = 0.5;
  directionZ = 0.5;
}

/** Finds the shapes that a ray hits. */
export class Geometry {
  /** Distance to the shape that `findNearest` found, as a multiple of the length of the ray's direction. */
  distance = 0.5;
  private readonly tree: Tree;
  private readonly kinds: Uint8Array;
  private readonly toLocal: Float64Array;
  private readonly tops: Float64Array;
  private readonly cutouts: (Picture | undefined)[];
  private readonly local = new LocalRay();
  private readonly stack = new Int32Array(96);

  constructor(shapes: Shape[]) {
    this.tree = buildTree(shapes.map((shape) => shape.bounds));
    // Sort the shapes like the leaves of the tree, so that close shapes are also close in memory.
    const sorted = Array.from(this.tree.order, (index) => shapes[index]);
    this.kinds = Uint8Array.from(sorted, (shape) => shape.kind);
    this.cutouts = sorted.map((shape) => shape.cutout);
    this.toLocal = new Float64Array(sorted.length * 12);
    this.tops = new Float64Array(sorted.length * 2);
    sorted.forEach((shape, i) => {
      this.toLocal.set(shape.toLocal, i * 12);
      this.tops.set(shape.top, i * 2);
    });
  }

  /** Returns the index of the first shape that the ray hits, or -1. Stores the distance in `distance`. */
  findNearest(ray: Ray): number {
    const position = this.findHit(ray, 1e9, false);
    return position < 0 ? -1 : this.tree.order[position];
  }

  /** Whether the ray hits a shape before the distance `limit`. */
  isBlocked(ray: Ray, limit: number): boolean {
    return this.findHit(ray, limit, true) >= 0;
  }

  private findHit(ray: Ray, limit: number, any: boolean): number {
    const { bounds, next, count, axis } = this.tree;
    const stack = this.stack;
    const ox = ray.originX;
    const oy = ray.originY;
    const oz = ray.originZ;
    const ix = 1 / ray.directionX;
    const iy = 1 / ray.directionY;
    const iz = 1 / ray.directionZ;
    // Offsets, in the bounds of a node, of the sides that the ray reaches first. They are the same for all nodes.
    const nearX = ix < 0 ? 3 : 0;
    const nearY = iy < 0 ? 4 : 1;
    const nearZ = iz < 0 ? 5 : 2;
    let found = -1;
    let best = limit;
    let depth = 0;
    stack[depth++] = 0;
    while (depth > 0) {
      const node = stack[--depth];
      const b = node * 6;
      let enter = (bounds[b + nearX] - ox) * ix;
      const enterY = (bounds[b + nearY] - oy) * iy;
      const enterZ = (bounds[b + nearZ] - oz) * iz;
      if (enterY > enter) enter = enterY;
      if (enterZ > enter) enter = enterZ;
      if (enter > best) continue;
      if (enter < 0) enter = 0;
      if ((bounds[b + 3 - nearX] - ox) * ix < enter) continue;
      if ((bounds[b + 5 - nearY] - oy) * iy < enter) continue;
      if ((bounds[b + 7 - nearZ] - oz) * iz < enter) continue;
      if (count[node] > 0) {
        for (let i = next[node], end = i + count[node]; i < end; i++) {
          const distance = this.intersect(ray, i);
          if (distance >= best) continue;
          if (any) return i;
          best = distance;
          found = i;
        }
      } else {
        // Search the nearer half first, because its shapes often hide the other half.
        const inverse = axis[node] === 0 ? ix : axis[node] === 1 ? iy : iz;
        stack[depth++] = inverse > 0 ? next[node] : node + 1;
        stack[depth++] = inverse > 0 ? node + 1 : next[node];
      }
    }
    this.distance = best;
    return found;
  }

  private intersect(ray: Ray, index: number): number {
    const m = this.toLocal;
    const o = index * 12;
    const { originX: x, originY: y, originZ: z, directionX: dx, directionY: dy, directionZ: dz } = ray;
    const local = this.local;
    local.x = m[o] * x + m[o + 1] * y + m[o + 2] * z + m[o + 3];
    local.y = m[o + 4] * x + m[o + 5] * y + m[o + 6] * z + m[o + 7];
    local.z = m[o + 8] * x + m[o + 9] * y + m[o + 10] * z + m[o + 11];
    local.dx = m[o] * dx + m[o + 1] * dy + m[o + 2] * dz;
    local.dy = m[o + 4] * dx + m[o + 5] * dy + m[o + 6] * dz;
    local.dz = m[o + 8] * dx + m[o + 9] * dy + m[o + 10] * dz;
    const kind = this.kinds[index];
    if (kind === ShapeKind.box) return boxDistance(local);
    if (kind === ShapeKind.ball) return ballDistance(local);
    if (kind === ShapeKind.tube) return tubeDistance(local, this.tops[index * 2]);
    if (kind === ShapeKind.taper) return taperDistance(local, this.tops[index * 2], this.tops[index * 2 + 1]);
    return boardDistance(local, this.cutouts[index]!);
  }
}
