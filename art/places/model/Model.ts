import { type Lamp, type Point, type Rgb, type Shape, ShapeKind, type Surface } from "../trace/scene";
import { hexToLinear } from "../trace/srgb";
import {
  combineFrames,
  directionToWorld,
  type Frame,
  frameAt,
  type Pose,
  pointToWorld,
  WORLD,
} from "./frame";

/** A surface, or only the colour of a surface as "#RRGGBB". */
export type Material = Surface | string;

type Top = readonly [number, number];

interface Contents {
  shapes: Shape[];
  surfaces: Surface[];
  lamps: Lamp[];
  numbers: Map<Material, number>;
}

/**
 * Builds a 3D model from simple shapes. Lengths are in metres. The given position is the left, lowest, nearest corner
 * of a box or taper, the centre of the foot of a tube, and the centre of a ball. `at` creates a group with its own
 * origin and rotation.
 */
export class Model {
  constructor(
    private readonly frame: Frame = WORLD,
    private readonly contents: Contents = { shapes: [], surfaces: [], lamps: [], numbers: new Map() },
  ) {}

  get shapes(): Shape[] {
    return this.contents.shapes;
  }
  get surfaces(): Surface[] {
    return this.contents.surfaces;
  }
  get lamps(): Lamp[] {
    return this.contents.lamps;
  }

  /** Returns a group of the same model. Shapes that are added to it are positioned relative to the given point. */
  at(x: number, y: number, z: number, pose: Pose | number = 0): Model {
    const inner = frameAt([x, y, z], typeof pose === "number" ? { turn: pose } : pose);
    return new Model(combineFrames(this.frame, inner), this.contents);
  }

  box([x, y, z]: Point, [width, height, depth]: Point, material: Material, pose?: Pose): this {
    const half: Point = [width / 2, height / 2, depth / 2];
    return this.add(ShapeKind.box, [x + half[0], y + half[1], z + half[2]], half, material, pose);
  }

  /**
   * Adds a box whose top is smaller or larger than its foot. `top` contains the factors for the width and the depth of
   * the top.
   */
  taper([x, y, z]: Point, [width, height, depth]: Point, top: Top, material: Material, pose?: Pose): this {
    const half: Point = [width / 2, height / 2, depth / 2];
    return this.add(ShapeKind.taper, [x + half[0], y + half[1], z + half[2]], half, material, pose, top);
  }

  /**
   * Adds an upright tube, such as a post, a cup or a plate. `top` is the radius of the upper end, as a factor of
   * `radius`.
   */
  tube([x, y, z]: Point, radius: number, height: number, material: Material, top = 1, pose?: Pose): this {
    const half: Point = [radius, height / 2, radius];
    return this.add(ShapeKind.tube, [x, y + height / 2, z], half, material, pose, [top, top]);
  }

  /** Adds a ball, or an ellipsoid if `radius` contains three radii. */
  ball(middle: Point, radius: number | Point, material: Material, pose?: Pose): this {
    const half: Point = typeof radius === "number" ? [radius, radius, radius] : radius;
    return this.add(ShapeKind.ball, middle, half, material, pose);
  }

  /**
   * Adds a flat drawing that is cut out along its contour. The given position is the centre of the drawing's lower
   * edge.
   */
  board([x, y, z]: Point, [width, height]: readonly [number, number], drawn: Surface, pose?: Pose): this {
    const half: Point = [width / 2, height / 2, 0.01];
    this.add(ShapeKind.board, [x, y + height / 2, z], half, drawn, pose);
    this.shapes.at(-1)!.cutout = drawn.picture;
    return this;
  }

  /** Adds a round bar between two points. */
  bar(from: Point, to: Point, radius: number, material: Material): this {
    const [x, y, z] = to.map((value, axis) => value - from[axis]);
    const length = Math.hypot(x, y, z);
    const middle: Point = [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2, (from[2] + to[2]) / 2];
    const pose = { turn: Math.atan2(x, z), tilt: Math.acos(y / length) };
    return this.add(ShapeKind.tube, middle, [radius, length / 2, radius], material, pose);
  }

  /**
   * Adds a rectangular lamp around the point `middle`. `across` and `along` are half sides of the rectangle; the lamp
   * shines in the direction of their cross product.
   */
  lamp(middle: Point, across: Point, along: Point, light: Rgb): this {
    const u = directionToWorld(this.frame, across);
    const v = directionToWorld(this.frame, along);
    const cross = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
    const length = Math.hypot(...cross);
    const normal: Point = [cross[0] / length, cross[1] / length, cross[2] / length];
    this.lamps.push({
      middle: pointToWorld(this.frame, middle),
      across: u,
      along: v,
      normal,
      light,
      area: 4 * length,
    });
    return this;
  }

  /**
   * Returns the direction in which a point of the whole model is seen from this group: 0 is ahead, positive angles are
   * to the right, in radians.
   */
  bearing([x, , z]: Point): number {
    const [left, ahead] = [x - this.frame[3], z - this.frame[11]];
    const right = this.frame[0] * left + this.frame[8] * ahead;
    return Math.atan2(right, this.frame[2] * left + this.frame[10] * ahead);
  }

  private add(
    kind: ShapeKind,
    middle: Point,
    half: Point,
    material: Material,
    pose?: Pose,
    top: Top = [1, 1],
  ): this {
    const frame = combineFrames(this.frame, frameAt(middle, pose));
    const toLocal = new Float64Array(12);
    const reach: number[] = [];
    // The top can be wider than the foot, as in a plate or a bowl.
    const widest: Point = [half[0] * Math.max(1, top[0]), half[1], half[2] * Math.max(1, top[1])];
    for (let axis = 0; axis < 3; axis++) {
      const direction = [frame[axis], frame[axis + 4], frame[axis + 8]];
      const shift = direction[0] * frame[3] + direction[1] * frame[7] + direction[2] * frame[11];
      toLocal.set([...direction.map((value) => value / half[axis]), -shift / half[axis]], axis * 4);
      const row = [0, 1, 2].map((column) => frame[axis * 4 + column] * widest[column]);
      reach.push(
        kind === ShapeKind.ball ? Math.hypot(...row) : row.reduce((sum, value) => sum + Math.abs(value), 0),
      );
    }
    const centre = [frame[3], frame[7], frame[11]];
    const bounds = [
      ...centre.map((value, i) => value - reach[i]),
      ...centre.map((value, i) => value + reach[i]),
    ];
    this.shapes.push({ kind, toLocal, half, top, surface: this.surfaceIndex(material), bounds });
    return this;
  }

  private surfaceIndex(material: Material): number {
    const { numbers, surfaces } = this.contents;
    let number = numbers.get(material);
    if (number === undefined) {
      number = surfaces.length;
      surfaces.push(typeof material === "string" ? { color: hexToLinear(material) } : material);
      numbers.set(material, number);
    }
    return number;
  }
}
