/** Margin or padding of a control in pixels. Negative padding extends the drawing beyond the control. */
export class Space {
  constructor(
    public left = 0,
    public top = 0,
    public right = 0,
    public bottom = 0,
  ) {}

  set(left: number, top: number, right: number, bottom: number): void {
    this.left = left;
    this.top = top;
    this.right = right;
    this.bottom = bottom;
  }

  setFromObject(other: Space): void {
    this.set(other.left, other.top, other.right, other.bottom);
  }

  static fromArray([left, top, right, bottom]: number[]): Space {
    return new Space(left, top, right, bottom);
  }
}
