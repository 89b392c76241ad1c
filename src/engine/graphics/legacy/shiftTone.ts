import type { ToneRecord } from "../../platform/Tone";

/** Takes colour out of RGBA pixels as far as the tone's grey says, then shifts their channels, in place. */
export function shiftTone(pixels: Uint8ClampedArray, { red, green, blue, grey }: ToneRecord): void {
  const share = grey / 255;
  for (let i = 0; i < pixels.length; i += 4) {
    const brightness = 0.3 * (pixels[i] + pixels[i + 1] + pixels[i + 2]) * share;
    pixels[i] = brightness + pixels[i] * (1 - share) + red;
    pixels[i + 1] = brightness + pixels[i + 1] * (1 - share) + green;
    pixels[i + 2] = brightness + pixels[i + 2] * (1 - share) + blue;
  }
}
