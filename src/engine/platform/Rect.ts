import { degreesToRadians } from "./numbers";

export interface RectRecord {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Width that marks a rectangle as empty. `expand` replaces such a rectangle instead of extending it. */
const EMPTY = -1;

/** Rectangle in pixels. The constructor changes a size of 0 to 1, but `set` does not. */
export class Rect {
  x: number;
  y: number;
  width: number;
  height: number;

  constructor(x?: number, y?: number, width?: number, height?: number) {
    this.x = x || 0;
    this.y = y || 0;
    this.width = width || 1;
    this.height = height || 1;
  }

  static fromArray([x, y, width, height]: number[]): Rect {
    return new Rect(x, y, width, height);
  }

  static fromObject({ x, y, width, height }: RectRecord): Rect {
    return new Rect(x, y, width, height);
  }

  /**
   * Whether a point is inside a rectangle. Points on the left and top edges are inside; points on the right and bottom
   * edges are not.
   */
  static contains(x: number, y: number, width: number, height: number, px: number, py: number): boolean;
  static contains(rect: RectRecord, px: number, py: number): boolean;
  static contains(
    first: number | RectRecord,
    second: number,
    third: number,
    height = 0,
    px = 0,
    py = 0,
  ): boolean {
    if (typeof first === "object")
      return isInside(first.x, first.y, first.width, first.height, second, third);
    return isInside(first, second, third, height, px, py);
  }

  /** Whether two rectangles intersect. Rectangles that only touch intersect too. */
  static intersect(
    x1: number,
    y1: number,
    width1: number,
    height1: number,
    x2: number,
    y2: number,
    width2: number,
    height2: number,
  ): boolean {
    return !(x2 > x1 + width1 || x2 + width2 < x1 || y2 > y1 + height1 || y2 + height2 < y1);
  }

  set(rect: RectRecord): void;
  set(x: number, y: number, width: number, height: number): void;
  set(first: number | RectRecord, y = 0, width = 0, height = 0): void {
    if (typeof first === "object") {
      this.setFromObject(first);
    } else {
      this.x = first;
      this.y = y;
      this.width = width;
      this.height = height;
    }
  }

  setFromObject(rect: RectRecord): void {
    this.x = rect.x;
    this.y = rect.y;
    this.width = rect.width;
    this.height = rect.height;
  }

  /** Extends the rectangle until it also contains the given one. */
  expand(x: number, y: number, width: number, height: number): void {
    if (this.width === EMPTY) {
      this.set(x, y, width, height);
      return;
    }
    const right = Math.max(this.x + this.width, x + width);
    const bottom = Math.max(this.y + this.height, y + height);
    this.x = Math.min(this.x, x);
    this.y = Math.min(this.y, y);
    this.width = right - this.x;
    this.height = bottom - this.y;
  }

  /** Reduces the rectangle to its intersection with the given one. */
  shrink(x: number, y: number, width: number, height: number): void {
    const right = Math.min(this.x + this.width, x + width);
    const bottom = Math.min(this.y + this.height, y + height);
    this.x = Math.max(this.x, x);
    this.y = Math.max(this.y, y);
    this.width = Math.max(right - this.x, 0);
    this.height = Math.max(bottom - this.y, 0);
  }

  round(): void {
    this.set(Math.round(this.x), Math.round(this.y), Math.round(this.width), Math.round(this.height));
  }

  /** Rounds to the nearest pixel like `round`, not down. Host pages may rely on this. */
  floor(): void {
    this.round();
  }

  ceil(): void {
    this.set(Math.ceil(this.x), Math.ceil(this.y), Math.ceil(this.width), Math.ceil(this.height));
  }

  contains(px: number, py: number): boolean {
    return isInside(this.x, this.y, this.width, this.height, px, py);
  }

  intersect(x: number, y: number, width: number, height: number): boolean {
    return Rect.intersect(this.x, this.y, this.width, this.height, x, y, width, height);
  }

  /** Returns a rectangle with the same `x` and `y`, and the size that this one covers when rotated by `degrees`. */
  rotate(degrees: number): Rect {
    const cos = Math.abs(Math.cos(degreesToRadians(degrees)));
    const sin = Math.abs(Math.sin(degreesToRadians(degrees)));
    const { width, height } = this;
    return new Rect(this.x, this.y, width * cos + height * sin, width * sin + height * cos);
  }
}

function isInside(x: number, y: number, width: number, height: number, px: number, py: number): boolean {
  return px >= x && px < x + width && py >= y && py < y + height;
}

/** Whether two rectangles are equal or both missing. */
export function isSameRect(a: RectRecord | null | undefined, b: RectRecord | null | undefined): boolean {
  return a?.x === b?.x && a?.y === b?.y && a?.width === b?.width && a?.height === b?.height;
}
