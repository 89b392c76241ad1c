/** Pair of values along x and y, such as a position in pixels or zoom factors. */
export class Point {
  constructor(
    public x = 0,
    public y = 0,
  ) {}

  set(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  setFromObject(point: { x: number; y: number }): void {
    this.x = point.x;
    this.y = point.y;
  }
}
