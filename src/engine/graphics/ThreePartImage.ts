import { SkinObject } from "./SkinObject";

/** A bar whose skin has two ends of fixed length and a middle that is stretched. */
export class ThreePartImage extends SkinObject {
  /** Length in pixels of the first end, which is not stretched along the bar. */
  firstPartSize = 16;
  middlePartSize = 1;
  lastPartSize = 16;
  /** 0 arranges the parts from left to right, any other value from top to bottom. */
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

  /**
   * Stretches a part of the skin over a part of the bar. Both parts are given by their start and length along the bar.
   */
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
