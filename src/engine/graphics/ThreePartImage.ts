import { SkinObject } from "./SkinObject";

/** A bar whose skin has two fixed ends and a middle that is stretched. */
export class ThreePartImage extends SkinObject {
  /** Lengths along the bar, in the skin and on the screen; only the middle is stretched. */
  firstPartSize = 16;
  middlePartSize = 1;
  lastPartSize = 16;
  /** 0 lays the parts from left to right, anything else from top to bottom. */
  orientation = 1;

  protected override drawPieces(): void {
    const { firstPartSize: first, middlePartSize: middle, lastPartSize: last } = this;
    const shortest = first + middle + last;
    this.width = Math.max(this.width, shortest);
    this.height = Math.max(this.height, shortest);
    const horizontal = this.orientation === 0;
    const stretched = (horizontal ? this.width : this.height) - first - last;
    this.drawPart(horizontal, first, stretched, first, middle);
    this.drawPart(horizontal, 0, first, 0, first);
    this.drawPart(horizontal, first + stretched, last, first + middle, last);
  }

  /** Draws a stretch of the bar with a stretch of the skin, each given by its start and length. */
  private drawPart(
    horizontal: boolean,
    start: number,
    length: number,
    skinStart: number,
    skinLength: number,
  ): void {
    const skin = this.skin!;
    if (horizontal) this.drawPiece(start, 0, length, this.height, skinStart, 0, skinLength, skin.height);
    else this.drawPiece(0, start, this.width, length, 0, skinStart, skin.width, skinLength);
  }
}
