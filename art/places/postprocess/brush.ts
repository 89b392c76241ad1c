/*
 * Evens out colours in patches while outlines stay sharp. Four summed-area tables, three for the
 * colours and one for squared brightness, are filled once at the start. Mean and variance of a
 * square then come from look-ups, so the work per pixel does not grow with the radius. The input
 * picture stays unchanged.
 */
import { brightness } from "../trace/srgb";

/** Summed-area table of a picture. Returns the sum over any rectangle with four look-ups. */
class SummedAreaTable {
  private readonly sums: Float64Array;

  constructor(
    private readonly width: number,
    height: number,
    value: (pixel: number) => number,
  ) {
    const across = width + 1;
    // The extra first row and column stay zero, so rectangles that touch the border need no
    // special case.
    this.sums = new Float64Array(across * (height + 1));
    for (let y = 0; y < height; y++) {
      let row = 0;
      for (let x = 0; x < width; x++) {
        row += value(y * width + x);
        this.sums[(y + 1) * across + x + 1] = this.sums[y * across + x + 1] + row;
      }
    }
  }

  /**
   * `right` and `bottom` are exclusive: sum(0, 0, 1, 1) is the first pixel alone. The part above
   * and to the left is subtracted twice, hence the final addition.
   */
  sum(left: number, top: number, right: number, bottom: number): number {
    const across = this.width + 1;
    const { sums } = this;
    return (
      sums[bottom * across + right] -
      sums[top * across + right] -
      sums[bottom * across + left] +
      sums[top * across + left]
    );
  }
}

/**
 * Makes a picture look like brush strokes (Kuwahara filter): each pixel gets mainly the mean of the most uniform of the
 * four squares around it. Where `crisp` is 1 the picture stays unchanged.
 */
export function paintBrushStrokes(
  picture: Float32Array,
  width: number,
  height: number,
  radius: number,
  crisp: Float32Array,
): Float32Array {
  const channels = [0, 1, 2].map((c) => new SummedAreaTable(width, height, (i) => picture[i * 3 + c]));
  const squares = new SummedAreaTable(
    width,
    height,
    (i) => brightness(picture[i * 3], picture[i * 3 + 1], picture[i * 3 + 2]) ** 2,
  );
  const result = new Float32Array(picture.length);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const mean = [0, 0, 0];
      let all = 0;
      // Bit 1 of `corner` selects the right side, bit 2 the lower side. The squares overlap at the
      // pixel itself, so `size` is at least 1 even in a corner of the picture.
      for (let corner = 0; corner < 4; corner++) {
        const left = Math.max(0, corner & 1 ? x : x - radius);
        const right = Math.min(width, corner & 1 ? x + radius + 1 : x + 1);
        const top = Math.max(0, corner & 2 ? y : y - radius);
        const bottom = Math.min(height, corner & 2 ? y + radius + 1 : y + 1);
        const size = (right - left) * (bottom - top);
        const red = channels[0].sum(left, top, right, bottom) / size;
        const green = channels[1].sum(left, top, right, bottom) / size;
        const blue = channels[2].sum(left, top, right, bottom) / size;
        const bright = brightness(red, green, blue);
        // This is the variance of the brightness. Rounding can push it just below zero in flat
        // areas.
        const unrest = Math.max(0, squares.sum(left, top, right, bottom) / size - bright * bright);
        // 1e-5 prevents a division by zero. Unrest 0 gives weight 100000 and unrest 0.01 about
        // 826, so the calmest square dominates without a hard switch.
        const weight = 1 / (1e-5 + unrest * 0.02 + unrest ** 3 * 1e3);
        mean[0] += red * weight;
        mean[1] += green * weight;
        mean[2] += blue * weight;
        all += weight;
      }
      const i = y * width + x;
      for (let c = 0; c < 3; c++) {
        result[i * 3 + c] = (mean[c] / all) * (1 - crisp[i]) + picture[i * 3 + c] * crisp[i];
      }
    }
  }
  return result;
}
