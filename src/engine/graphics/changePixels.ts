type Color = { r: number; g: number; b: number };

/** Gives each of the RGBA pixels that can be seen another colour, in place. */
export function changePixels(
  pixels: Uint8ClampedArray,
  change: (red: number, green: number, blue: number) => Color,
): void {
  const bytes = new DataView(pixels.buffer, pixels.byteOffset, pixels.byteLength);
  for (let at = 0; at < pixels.length; at += 4) {
    if (bytes.getUint8(at + 3) === 0) continue;
    const { r, g, b } = change(bytes.getUint8(at), bytes.getUint8(at + 1), bytes.getUint8(at + 2));
    pixels[at] = r;
    pixels[at + 1] = g;
    pixels[at + 2] = b;
  }
}
