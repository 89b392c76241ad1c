import type { Bitmap } from "./Bitmap";
import { MaskingType } from "./enumerations";
import { Mask } from "./Mask";
import type { Renderer_OpenGL } from "./Renderer_OpenGL";
import type { Texture2D } from "./Texture2D";

/** Blends the screen from a frozen image to a new one, step by step. */
export class ScreenTransition {
  /** Progress of the transition, 0-255. */
  currentAlpha = 0;
  private readonly mask = new Mask({ type: MaskingType.DYNAMIC });

  /**
   * `duration` is in frames. With a mask image, the new screen appears first where the mask is dark, with a soft edge
   * of `vague` levels (0-255). Without a mask image, or while it is loading, the whole screen fades.
   */
  constructor(
    readonly sourceTexture: Texture2D,
    readonly targetTexture: Texture2D,
    readonly duration: number,
    readonly transitionBitmap: Bitmap | null,
    readonly vague: number,
  ) {
    this.mask.source = transitionBitmap;
    this.mask.vague = vague;
  }

  /** Queues the next step and returns whether it is the last one. */
  drawStep(renderer: Renderer_OpenGL): boolean {
    return this.transitionBitmap?.loaded ? this.drawMaskStep(renderer) : this.drawFadeStep(renderer);
  }

  private drawFadeStep(renderer: Renderer_OpenGL): boolean {
    renderer.replaceScreen(this.sourceTexture);
    renderer.opacity = this.currentAlpha;
    renderer.drawCapture(this.targetTexture);
    renderer.reset();
    if (this.currentAlpha >= 255) return true;
    this.increaseAlpha();
    return false;
  }

  private drawMaskStep(renderer: Renderer_OpenGL): boolean {
    this.increaseAlpha();
    renderer.replaceScreen(this.targetTexture);
    this.mask.value = this.currentAlpha;
    renderer.mask = this.mask;
    renderer.drawCapture(this.sourceTexture);
    renderer.reset();
    return this.currentAlpha >= 255;
  }

  private increaseAlpha(): void {
    this.currentAlpha = this.duration > 0 ? Math.min(this.currentAlpha + 255 / this.duration, 255) : 255;
  }

  dispose(): void {
    this.sourceTexture.dispose();
    this.targetTexture.dispose();
  }
}
