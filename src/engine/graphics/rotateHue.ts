import { Color } from "../platform/Color";
import { mod } from "../platform/numbers";
import { changePixels } from "./changePixels";

/** Rotates the hue of RGBA pixels by degrees, in place. */
export function rotateHue(pixels: Uint8ClampedArray, degrees: number): void {
  changePixels(pixels, (red, green, blue) => {
    const { h, s, l } = Color.rgbToHsl(red, green, blue);
    return Color.hslToRgb(mod(h + degrees, 360), s, l);
  });
}
