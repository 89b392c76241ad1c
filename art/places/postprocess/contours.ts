/*
 * Finds edges in the depths and normals of the film, softens them, and darkens the picture in
 * place. The colours of the picture play no part in finding edges, so painted patterns and shadows
 * get no contours.
 */
import { Channel, type Film } from "../trace/Film";

/** Draws thin dark contours where the depth or the normal changes suddenly. They are fainter at a distance. */
export function drawContours(picture: Float32Array, film: Film, strength: number): void {
  const edges = blurEdges(findEdges(film), film.width, film.height);
  for (let i = 0; i < edges.length; i++) {
    // `strength` must not exceed 1, or `left` could become negative and its square root NaN.
    const left = 1 - edges[i] * strength;
    // Red keeps the most light and green the least, which tints the lines: `left` 0.25 gives
    // factors 0.375, 0.25 and 0.325.
    picture[i * 3] *= left * 0.5 + 0.5 * Math.sqrt(left);
    picture[i * 3 + 1] *= left;
    picture[i * 3 + 2] *= left * 0.7 + 0.3 * Math.sqrt(left);
  }
}

function findEdges(film: Film): Float32Array {
  const { width, height } = film;
  const depths = film.channelPlane(Channel.depth);
  const leaves = film.channelPlane(Channel.leaf);
  const normals = film.rgbLayer(Channel.normal);
  const edges = new Float32Array(width * height);
  const edgeStrength = (i: number, before: number, after: number): number => {
    // The second difference is near zero on an evenly sloping surface. Depths 10, 10, 12 give 2 /
    // 0.5 = 4, a full edge.
    const bend = Math.abs(depths[before] + depths[after] - 2 * depths[i]) / (depths[i] * 0.05);
    const alike = [0, 1, 2].reduce((sum, c) => sum + normals[before * 3 + c] * normals[after * 3 + c], 0);
    return Math.min(1, Math.max(bend * 0.9, (1 - alike) * 0.8));
  };
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      const i = y * width + x;
      if (depths[i] > 55) continue;
      const edge = Math.max(edgeStrength(i, i - 1, i + 1), edgeStrength(i, i - width, i + width));
      const leafy = Math.max(leaves[i], leaves[i - 1], leaves[i + 1]);
      // Full strength lasts up to depth 12; at depth 36 half is left. Foliage suppresses contours.
      edges[i] = edge * Math.min(1, 9 / depths[i] + 0.25) * (1 - leafy);
    }
  }
  return edges;
}

function blurEdges(edges: Float32Array, width: number, height: number): Float32Array {
  const result = new Float32Array(edges.length);
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      const i = y * width + x;
      const beside = edges[i - 1] + edges[i + 1] + edges[i - width] + edges[i + width];
      const corners =
        edges[i - width - 1] + edges[i - width + 1] + edges[i + width - 1] + edges[i + width + 1];
      // The weights add up to 16, not 14, so lines come out slightly stronger and need the limit
      // of 1.
      result[i] = Math.min(1, (4 * edges[i] + 2 * beside + corners) / 14);
    }
  }
  return result;
}
