import { Bitmap } from "../Bitmap";

/** The held picture, as far as it still shows. */
interface MaskFade {
  pixels: ImageData;
  /** The grey levels of the mask image, pixel by pixel. */
  levels: Uint8ClampedArray;
  surface: CanvasRenderingContext2D;
}

/** Blends a canvas from one picture to another, step by step. */
export class CanvasTransition {
  /** How far the new picture has come, 0-255. */
  currentAlpha = 0;
  private readonly maskFade: MaskFade | null = null;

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
    this.maskFade = {
      pixels: sourceBitmap.getImageData(0, 0, width, height),
      levels: mask.getImageData(0, 0, width, height).data.filter((_, place) => place % 4 === 0),
      surface: new Bitmap(width, height, 1).context!,
    };
  }

  /** Draws the next step and tells whether it was the last one. */
  drawStep(context: CanvasRenderingContext2D): boolean {
    if (this.maskFade) this.drawMaskStep(context, this.maskFade);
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

  private drawMaskStep(context: CanvasRenderingContext2D, { pixels, levels, surface }: MaskFade): void {
    for (const [place, level] of levels.entries()) {
      const above = level - this.currentAlpha;
      let share = above < 0 ? 0 : 1;
      if (above >= 0 && above < this.vague) share = above / this.vague;
      pixels.data[4 * place + 3] = 255 * share;
    }
    surface.putImageData(pixels, 0, 0);
    context.drawImage(this.targetBitmap.image!, 0, 0);
    context.drawImage(surface.canvas, 0, 0);
  }
}
