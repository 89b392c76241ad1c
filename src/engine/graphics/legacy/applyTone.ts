import type { ToneRecord } from "../../platform/Tone";
import { changePixels } from "../changePixels";

/**
 * Applies a tone to RGBA pixels in place. The tone's `grey` reduces their saturation, then its other channels are
 * added.
 */
export function applyTone(pixels: Uint8ClampedArray, tone: ToneRecord): void {
  const share = tone.grey / 255;
  changePixels(pixels, (red, green, blue) => {
    const brightness = 0.3 * (red + green + blue) * share;
    return {
      r: brightness + red * (1 - share) + tone.red,
      g: brightness + green * (1 - share) + tone.green,
      b: brightness + blue * (1 - share) + tone.blue,
    };
  });
}
