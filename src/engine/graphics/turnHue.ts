import { Color } from "../platform/Color";
import { mod } from "../platform/numbers";

/** Turns the hue of RGBA pixels by degrees, in place. Lightness and transparency stay. */
export function turnHue(pixels: Uint8ClampedArray, degrees: number): void {
  for (let i = 0; i < pixels.length; i += 4) {
    if (pixels[i + 3] === 0) continue;
    const { h, s, l } = Color.rgbToHsl(pixels[i], pixels[i + 1], pixels[i + 2]);
    const { r, g, b } = Color.hslToRgb(mod(h + degrees, 360), s, l);
    pixels[i] = r;
    pixels[i + 1] = g;
    pixels[i + 2] = b;
  }
}
