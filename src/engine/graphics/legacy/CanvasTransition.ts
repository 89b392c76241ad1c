import { Bitmap } from "../Bitmap";

/** Data of a transition with a mask image, which makes the old picture transparent pixel by pixel. */
interface MaskFade {
  pixels: ImageData;
  /** Grey level of each pixel of the mask image. */
  levels: Uint8ClampedArray;
  surface: CanvasRenderingContext2D;
}

/** Blends from one picture to another on a canvas, one step per frame. */
export class CanvasTransition {
  /** Progress of the transition, 0-255. */
  currentAlpha = 0;
  private readonly maskFade: MaskFade | null = null;

  /**
   * The transition lasts `duration` frames. With a loaded mask image, the new picture appears first where the mask is
   * dark, with a soft edge of `vague` grey levels (0-255). Without a mask image, the whole picture fades.
   */
  constructor(
    readonly sourceBitmap: Bitmap,
    readonly targetBitmap: Bitmap,
    readonly duration: number,
    readonly transitionBitmap: Bitmap | null,
    readonly vague: number,
  ) {
    if (!transitionBitmap?.loaded) return;
    const { width, height } = sourceBitmap;
    this.maskFade = {
      pixels: sourceBitmap.getImageData(0, 0, width, height),
      levels: transitionBitmap.getImageData(0, 0, width, height).data.filter((_, index) => index % 4 === 0),
      surface: new Bitmap(width, height, 1).context!,
    };
  }

  /** Draws the next step. Returns true after the last one. */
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
    for (const [index, level] of levels.entries()) {
      const above = level - this.currentAlpha;
      let share = above < 0 ? 0 : 1;
      if (above >= 0 && above < this.vague) share = above / this.vague;
      pixels.data[4 * index + 3] = 255 * share;
    }
    surface.putImageData(pixels, 0, 0);
    context.drawImage(this.targetBitmap.image!, 0, 0);
    context.drawImage(surface.canvas, 0, 0);
  }
}
