import type { Ray } from "./Geometry";
import { Face, type Scene, type Shape, ShapeKind, type Surface } from "./scene";
import { toLinear } from "./srgb";

/** Width in metres of the rounded edges of boxes. Rounded edges catch light. */
const EDGE = 0.014;
/** How far the normals of a flat drawing point to the sides, as if the drawn thing were round. */
const ROUNDNESS = 0.7;
/**
 * How far the normals of a flat drawing point upward, so that its brightness hardly depends on the direction in which
 * it stands.
 */
const LIFT = 1.1;

/** The point at which a ray hits a surface, with the normal, the colour and the glow of the surface. */
export class Hit {
  x = 0.5;
  y = 0.5;
  z = 0.5;
  normalX = 0.5;
  normalY = 0.5;
  normalZ = 0.5;
  red = 0.5;
  green = 0.5;
  blue = 0.5;
  glowRed = 0.5;
  glowGreen = 0.5;
  glowBlue = 0.5;
  surface: Surface;
  face: Face = Face.near;
  private u = 0.5;
  private v = 0.5;
  private width = 0.5;
  private height = 0.5;

  constructor(private readonly scene: Scene) {
    this.surface = scene.surfaces[0];
  }

  /** Sets all fields for the point at `distance` along the ray. The point must be on the given shape. */
  readSurface(ray: Ray, distance: number, shapeIndex: number, softEdges: boolean): void {
    const shape = this.scene.shapes[shapeIndex];
    this.x = ray.originX + ray.directionX * distance;
    this.y = ray.originY + ray.directionY * distance;
    this.z = ray.originZ + ray.directionZ * distance;
    const m = shape.toLocal;
    const x = m[0] * this.x + m[1] * this.y + m[2] * this.z + m[3];
    const y = m[4] * this.x + m[5] * this.y + m[6] * this.z + m[7];
    const z = m[8] * this.x + m[9] * this.y + m[10] * this.z + m[11];
    this.surface = this.scene.surfaces[shape.surface];
    if (shape.kind === ShapeKind.ball) this.readBall(shape, x, y, z);
    else if (shape.kind === ShapeKind.tube) this.readTube(shape, x, y, z);
    else if (shape.kind === ShapeKind.board) this.readBoard(shape, x, y);
    else this.readBox(shape, x, y, z, softEdges && shape.kind === ShapeKind.box && !this.surface.seamless);
    this.readColourAndGlow(shape.kind === ShapeKind.board);
  }

  /**
   * Whether the hit point is on `face`. A property of a surface without a face applies to all faces, so `undefined`
   * returns true.
   */
  isOn(face: Face | undefined): boolean {
    return face === undefined || face === this.face;
  }

  private setNormal(m: Float64Array, x: number, y: number, z: number): void {
    const wx = m[0] * x + m[4] * y + m[8] * z;
    const wy = m[1] * x + m[5] * y + m[9] * z;
    const wz = m[2] * x + m[6] * y + m[10] * z;
    const scale = 1 / Math.sqrt(wx * wx + wy * wy + wz * wz);
    this.normalX = wx * scale;
    this.normalY = wy * scale;
    this.normalZ = wz * scale;
  }

  /** Wraps the picture around a ball like a map around a globe. */
  private readBall(shape: Shape, x: number, y: number, z: number): void {
    const [halfX, halfY, halfZ] = shape.half;
    this.face = Face.mantle;
    this.setTexturePosition(
      Math.atan2(z, x) / (2 * Math.PI) + 0.5,
      Math.acos(Math.min(1, Math.max(-1, y))) / Math.PI,
      Math.PI * (halfX + halfZ),
      Math.PI * halfY,
    );
    this.setNormal(shape.toLocal, x, y, z);
  }

  private readTube(shape: Shape, x: number, y: number, z: number): void {
    const [radius, half] = shape.half;
    const isEnd = Math.abs(y) > 1 - 1e-6;
    this.face = isEnd ? (y > 0 ? Face.top : Face.bottom) : Face.mantle;
    if (isEnd) this.setNormal(shape.toLocal, 0, Math.sign(y), 0);
    else {
      const across = Math.sqrt(x * x + z * z);
      this.setNormal(shape.toLocal, x / across, (1 - shape.top[0]) / 2, z / across);
    }
    this.u = isEnd ? (x + 1) / 2 : Math.atan2(z, x) / (2 * Math.PI) + 0.5;
    this.v = isEnd ? (z + 1) / 2 : (1 - y) / 2;
    this.width = isEnd ? 2 * radius : 2 * Math.PI * radius;
    this.height = isEnd ? 2 * radius : 2 * half;
  }

  /** Gives a flat drawing the normals of a round object, because it shows one. */
  private readBoard(shape: Shape, x: number, y: number): void {
    this.face = Face.near;
    this.setTexturePosition((x + 1) / 2, (1 - y) / 2, 1, 1);
    this.setNormal(shape.toLocal, x * ROUNDNESS * shape.half[0], LIFT * shape.half[1], -shape.half[2]);
  }

  private readBox(shape: Shape, x: number, y: number, z: number, softEdges: boolean): void {
    const [halfX, halfY, halfZ] = shape.half;
    const [topX, topZ] = shape.top;
    const limitX = (1 + topX) / 2 + ((topX - 1) / 2) * y;
    const limitZ = (1 + topZ) / 2 + ((topZ - 1) / 2) * y;
    const gapX = Math.abs(Math.abs(x) - limitX) * halfX;
    const gapY = Math.abs(Math.abs(y) - 1) * halfY;
    const gapZ = Math.abs(Math.abs(z) - limitZ) * halfZ;
    const lean = (gap: number, side: number) =>
      softEdges && gap < EDGE ? Math.sign(side) * (1 - gap / EDGE) * 0.9 : 0;
    if (gapY <= gapX && gapY <= gapZ) {
      this.face = y > 0 ? Face.top : Face.bottom;
      this.setTexturePosition((x + 1) / 2, (1 - z) / 2, 2 * halfX, 2 * halfZ);
      this.setNormal(shape.toLocal, lean(gapX, x) * halfX, Math.sign(y) * halfY, lean(gapZ, z) * halfZ);
    } else if (gapX <= gapZ) {
      this.face = x > 0 ? Face.right : Face.left;
      this.setTexturePosition(x > 0 ? (z + 1) / 2 : (1 - z) / 2, (1 - y) / 2, 2 * halfZ, 2 * halfY);
      this.setNormal(
        shape.toLocal,
        Math.sign(x) * halfX,
        (lean(gapY, y) + ((1 - topX) / 2) * (halfX / halfY)) * halfY,
        lean(gapZ, z) * halfZ,
      );
    } else {
      this.face = z > 0 ? Face.far : Face.near;
      this.setTexturePosition(z > 0 ? (1 - x) / 2 : (x + 1) / 2, (1 - y) / 2, 2 * halfX, 2 * halfY);
      this.setNormal(
        shape.toLocal,
        lean(gapX, x) * halfX,
        (lean(gapY, y) + ((1 - topZ) / 2) * (halfZ / halfY)) * halfY,
        Math.sign(z) * halfZ,
      );
    }
  }

  private setTexturePosition(u: number, v: number, width: number, height: number): void {
    this.u = u;
    this.v = v;
    this.width = width;
    this.height = height;
  }

  private readColourAndGlow(isCutOut: boolean): void {
    const surface = this.surface;
    const color = surface.color;
    this.red = color[0];
    this.green = color[1];
    this.blue = color[2];
    const hasPicture = surface.picture !== undefined && this.isOn(surface.pictureFace);
    if (hasPicture) this.readPicture(surface, isCutOut);
    if (surface.shade !== undefined) this.darken(surface.shade);
    const glow = surface.glow;
    const glows = glow !== undefined && this.isOn(surface.glowFace);
    this.glowRed = glows ? glow[0] * (hasPicture ? this.red : 1) : 0;
    this.glowGreen = glows ? glow[1] * (hasPicture ? this.green : 1) : 0;
    this.glowBlue = glows ? glow[2] * (hasPicture ? this.blue : 1) : 0;
  }

  private darken(share: number): void {
    this.red *= share;
    this.green *= share;
    this.blue *= share;
  }

  private readPicture({ picture, repeat }: Surface, isCutOut: boolean): void {
    const { width, height, data } = picture!;
    let u = this.u;
    let v = this.v;
    if (repeat) {
      u = (u * this.width) / repeat[0];
      v = (v * this.height) / repeat[1];
      u -= Math.floor(u);
      v -= Math.floor(v);
    }
    const column = Math.min(width - 1, Math.max(0, Math.floor(u * width)));
    const row = Math.min(height - 1, Math.max(0, Math.floor(v * height)));
    const i = (row * width + column) * 4;
    // Ignore the alpha of cut-out drawings. Otherwise the colour of the surface would leave light dots at the edges of
    // the drawing.
    const cover = isCutOut ? 1 : data[i + 3] / 255;
    this.red += (toLinear[data[i]] - this.red) * cover;
    this.green += (toLinear[data[i + 1]] - this.green) * cover;
    this.blue += (toLinear[data[i + 2]] - this.blue) * cover;
  }
}
