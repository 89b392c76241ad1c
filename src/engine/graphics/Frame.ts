import { Rect } from "../platform/Rect";
import { SkinObject } from "./SkinObject";

/** Border of a window, drawn from a skin image: corners keep their size, edges are stretched, the inside is empty. */
export class Frame extends SkinObject {
  cornerSize = 16;
  /** Width of the edges in pixels. */
  thickness = 16;
  /** Area of the skin image, as of the last drawing. */
  srcRect: Rect = new Rect();

  protected override drawPieces(): void {
    const { cornerSize: corner, thickness, width, height } = this;
    const { width: skinWidth, height: skinHeight } = this.skin!;
    this.srcRect.set(0, 0, skinWidth, skinHeight);
    const [across, down] = [width - 2 * corner, height - 2 * corner];
    const [skinAcross, skinDown] = [skinWidth - 2 * corner, skinHeight - 2 * corner];
    const [right, bottom] = [width - corner, height - corner];
    const [skinRight, skinBottom] = [skinWidth - corner, skinHeight - corner];
    this.drawPiece(0, corner, thickness, down, 0, corner, thickness, skinDown);
    this.drawPiece(corner, 0, across, thickness, corner, 0, skinAcross, thickness);
    this.drawPiece(right, corner, thickness, down, skinWidth - thickness, corner, thickness, skinDown);
    this.drawPiece(corner, bottom, across, thickness, corner, skinHeight - thickness, skinAcross, thickness);
    this.drawPiece(0, 0, corner, corner, 0, 0, corner, corner);
    this.drawPiece(right, 0, corner, corner, skinRight, 0, corner, corner);
    this.drawPiece(0, bottom, corner, corner, 0, skinBottom, corner, corner);
    this.drawPiece(right, bottom, corner, corner, skinRight, skinBottom, corner, corner);
  }
}
