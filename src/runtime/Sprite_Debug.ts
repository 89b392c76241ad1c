/*
 * Draws the value of `frameTime` onto a bitmap of its own, whose size follows the scale of the
 * screen. Assigning `frameTime` alone changes nothing on screen; `redraw` has to be called
 * afterwards.
 */
import { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Sprite } from "../engine/graphics/Sprite";
import type { Viewport } from "../engine/graphics/Viewport";
import { Color } from "../engine/platform/Color";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";

/** Shows the duration of a frame in milliseconds, in the upper left corner above everything else. */
export class Sprite_Debug extends Sprite {
  frameTime: number | string = 0;
  /**
   * `declare` narrows the inherited type without creating a field that could overwrite the
   * inherited one.
   */
  declare bitmap: Bitmap;

  constructor(viewport?: Viewport) {
    super(viewport ?? Graphics.viewport);
    const bitmap = new Bitmap(180 * Graphics.scale, 28 * Graphics.scale);
    // The font grows with the screen: a height of 480 gives 8 / 240 * 480 = 16.
    bitmap.font = new Font("Verdana", Math.round((8 / 240) * Graphics.height));
    bitmap.font.color.set(Color.WHITE);
    this.bitmap = bitmap;
    this.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
    this.z = 15000;
  }

  redraw(): void {
    const { bitmap } = this;
    // Without this, the new number would be drawn over the old one.
    bitmap.clear();
    bitmap.drawText(0, 0, bitmap.width, bitmap.height, String(this.frameTime), 0, 0);
  }
}
