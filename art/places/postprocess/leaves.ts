import { Channel, type Film } from "../trace/Film";
import { blur } from "./blur";
import { noise } from "./noise";

/**
 * Makes balls of foliage look like leaves and twigs, by shifting the pixels at foliage with fine noise. Objects in
 * front of the foliage keep their shape.
 */
export function drawLeaves(picture: Float32Array, film: Film): Float32Array {
  const { width, height, scale } = film;
  const leaves = new Float32Array(picture.length);
  const isLeaf = film.channelPlane(Channel.leaf);
  isLeaf.forEach((share, i) => {
    leaves[i * 3] = share;
  });
  const near = blur(leaves, width, height, Math.round(4 * scale));
  const depths = film.channelPlane(Channel.depth);
  const isOutside = film.channelPlane(Channel.outside);
  const upward = film.channelPlane(Channel.normal + 1);
  const isLevel = (pixel: number) => upward[pixel] > 0.9;
  const result = picture.slice();
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const i = y * width + x;
      const strength = Math.min(1, near[i * 3] * 2.5);
      if (strength < 0.03) continue;
      const size = Math.min(1.4, 10 / (depths[i] || 10) + 0.35);
      const reach = 11.5 * scale * strength * size;
      const cell = (5 * size + 1.5) * scale;
      const shift = (seed: number) =>
        reach * (2 * noise(x / cell, y / cell, seed) + noise((x / cell) * 2.2, (y / cell) * 2.2, seed + 2));
      const column = Math.min(width - 1, Math.max(0, Math.round(x + shift(1))));
      const row = Math.min(height - 1, Math.max(0, Math.round(y + shift(2))));
      const from = row * width + column;
      const [here, there] = [isLeaf[i] > 0.5, isLeaf[from] > 0.5];
      // Replace a pixel of foliage by other foliage or by the sky, which makes a hole. Never replace it by a wall,
      // which would look like a splinter. Lawns get no holes.
      const isTorn = here
        ? there || (isOutside[from] > 0.5 && !isLevel(i))
        : there && !isLevel(from) && depths[from] < depths[i] * 0.97;
      if (isTorn) result.set(picture.subarray(from * 3, from * 3 + 3), i * 3);
    }
  }
  return result;
}
