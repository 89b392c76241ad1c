type Color = { r: number; g: number; b: number };

/** Changes the colour of each RGBA pixel in place; fully transparent pixels are skipped. */
export function changePixels(
  pixels: Uint8ClampedArray,
  change: (red: number, green: number, blue: number) => Color,
): void {
  const bytes = new DataView(pixels.buffer, pixels.byteOffset, pixels.byteLength);
  for (let index = 0; index < pixels.length; index += 4) {
    if (bytes.getUint8(index + 3) === 0) continue;
    const { r, g, b } = change(bytes.getUint8(index), bytes.getUint8(index + 1), bytes.getUint8(index + 2));
    pixels[index] = r;
    pixels[index + 1] = g;
    pixels[index + 2] = b;
  }
}
