import { Channel, type Film } from "../trace/Film";
import type { Rgb } from "../trace/scene";

const KERNEL = [1 / 16, 1 / 4, 3 / 8, 1 / 4, 1 / 16];
/** Tolerated relative difference in brightness between a pixel and a neighbour, for each of the five rounds. */
const TOLERANCE = [4, 1.6, 0.7, 0.35, 0.2];

/**
 * Adds the ambient light to the traced light and removes the noise (edge-avoiding À-Trous filter). Averages each pixel
 * with neighbours that have a similar normal, depth and brightness, in five rounds with growing distance, so that
 * shadows and edges stay sharp.
 */
export function smoothLight(film: Film, ambient: Rgb): Float32Array {
  let light = film.rgbLayer(Channel.light);
  for (let i = 0; i < light.length; i++) light[i] += ambient[i % 3];
  const normals = film.rgbLayer(Channel.normal);
  const depths = film.channelPlane(Channel.depth);
  TOLERANCE.forEach((tolerance, round) => {
    light = smoothOnce(light, normals, depths, film, 1 << round, tolerance);
  });
  return light;
}

function smoothOnce(
  light: Float32Array,
  normals: Float32Array,
  depths: Float32Array,
  film: Film,
  step: number,
  tolerance: number,
): Float32Array {
  const { width, height } = film;
  const result = new Float32Array(light.length);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const here = y * width + x;
      const i = here * 3;
      const bright = light[i] + light[i + 1] + light[i + 2];
      const reach = 1 / (depths[here] * 0.02 * step + 0.02);
      let red = 0;
      let green = 0;
      let blue = 0;
      let all = 0;
      for (let dy = -2; dy <= 2; dy++) {
        const row = y + dy * step;
        if (row < 0 || row >= height) continue;
        for (let dx = -2; dx <= 2; dx++) {
          const column = x + dx * step;
          if (column < 0 || column >= width) continue;
          const there = row * width + column;
          const j = there * 3;
          const alike =
            normals[i] * normals[j] + normals[i + 1] * normals[j + 1] + normals[i + 2] * normals[j + 2];
          const gap = Math.abs(depths[there] - depths[here]) * reach;
          if (alike < 0.8 || gap > 3) continue;
          const other = light[j] + light[j + 1] + light[j + 2];
          const contrast = (Math.abs(other - bright) * 2) / ((other + bright + 0.05) * tolerance);
          // Compute the 24th power by multiplications, which are faster than `**` in this innermost loop.
          const alike4 = alike * alike * alike * alike;
          const alike8 = alike4 * alike4;
          const weight =
            KERNEL[dx + 2] *
            KERNEL[dy + 2] *
            alike8 *
            alike8 *
            alike8 *
            Math.exp(-gap - contrast * contrast * 0.7);
          red += light[j] * weight;
          green += light[j + 1] * weight;
          blue += light[j + 2] * weight;
          all += weight;
        }
      }
      // The normal of a pixel at an edge is an average of several normals. It can be so short that no pixel counts as
      // similar, not even the pixel itself; the pixel then keeps its light.
      result[i] = all > 0 ? red / all : light[i];
      result[i + 1] = all > 0 ? green / all : light[i + 1];
      result[i + 2] = all > 0 ? blue / all : light[i + 2];
    }
  }
  return result;
}
