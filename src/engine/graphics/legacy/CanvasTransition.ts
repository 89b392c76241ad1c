import type { Bitmap } from "../Bitmap";

/** Blends a canvas from one picture to another, step by step. */
export class CanvasTransition {
  /** How far the new picture has come, 0-255. */
  currentAlpha = 0;
  private readonly pixels: { source: ImageData; target: ImageData; mask: ImageData } | null = null;

  /**
   * Lasts `duration` frames. With a loaded mask image its dark parts give way first, with a soft edge of `vague`
   * levels (0-255); without one the whole picture fades.
   */
  constructor(
    readonly sourceBitmap: Bitmap,
    readonly targetBitmap: Bitmap,
    readonly duration: number,
    mask: Bitmap | null,
    readonly vague: number,
  ) {
    if (!mask?.loaded) return;
    const { width, height } = sourceBitmap;
    const read = (bitmap: Bitmap): ImageData => bitmap.getImageData(0, 0, width, height);
    this.pixels = { source: read(sourceBitmap), target: read(targetBitmap), mask: read(mask) };
  }

  /** Draws the next step and tells whether it was the last one. */
  drawStep(context: CanvasRenderingContext2D): boolean {
    if (this.pixels) this.drawMaskStep(context);
    else this.drawFadeStep(context);
    this.currentAlpha += 255 / this.duration;
    return this.currentAlpha >= 255;
  }

  private drawFadeStep(context: CanvasRenderingContext2D): void {
    context.drawImage(this.sourceBitmap.image!, 0, 0);
    context.globalAlpha = this.currentAlpha / 255;
    context.drawImage(this.targetBitmap.image!, 0, 0);
    context.globalAlpha = 1;
  }

  private drawMaskStep(context: CanvasRenderingContext2D): void {
    const { source, target, mask } = this.pixels!;
    const result = new ImageData(source.width, source.height);
    for (let i = 0; i < result.data.length; i += 4) {
      const above = mask.data[i] - this.currentAlpha;
      let share = above < 0 ? 0 : 1;
      if (above >= 0 && above < this.vague) share = above / this.vague;
      for (let channel = i; channel < i + 3; channel++) {
        result.data[channel] = source.data[channel] * share + target.data[channel] * (1 - share);
      }
      result.data[i + 3] = 255;
    }
    context.putImageData(result, 0, 0);
  }
}
