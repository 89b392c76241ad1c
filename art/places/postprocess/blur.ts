/** Blurs a picture that has three numbers per pixel, with two box blurs in each direction. */
export function blur(source: Float32Array, width: number, height: number, radius: number): Float32Array {
  let picture = source;
  for (let round = 0; round < 2; round++) {
    const across = new Float32Array(source.length);
    for (let y = 0; y < height; y++) blurLine(picture, across, y * width * 3, 3, width, radius);
    const both = new Float32Array(source.length);
    for (let x = 0; x < width; x++) blurLine(across, both, x * 3, width * 3, height, radius);
    picture = both;
  }
  return picture;
}

/**
 * Applies a box blur to one row or column. `count` is its number of pixels, `step` the distance between two pixels in
 * the array.
 */
function blurLine(
  from: Float32Array,
  to: Float32Array,
  start: number,
  step: number,
  count: number,
  radius: number,
): void {
  const last = count - 1;
  const share = 1 / (2 * radius + 1);
  for (let channel = start; channel < start + 3; channel++) {
    let sum = 0;
    for (let i = -radius; i <= radius; i++) sum += from[channel + Math.min(last, Math.max(0, i)) * step];
    for (let i = 0; i < count; i++) {
      to[channel + i * step] = sum * share;
      sum +=
        from[channel + Math.min(last, i + radius + 1) * step] -
        from[channel + Math.max(0, i - radius) * step];
    }
  }
}
