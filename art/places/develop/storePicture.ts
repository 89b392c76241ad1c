import sharp from "sharp";

/** Errors above this, of 255, are dropped: carried on, they would end in specks of a far colour. */
const LARGEST_ERROR = 9;

/**
 * Stores 8-bit pixels as a PNG of 256 colours. Steps in soft light are dithered away, but only with colours
 * that lie close to the right one, so that a calm wall stays calm.
 */
export async function storePicture(pixels: Uint8Array, width: number, height: number): Promise<Uint8Array> {
  const raw = { width, height, channels: 3 } as const;
  const plain = { palette: true, colours: 256, dither: 0, effort: 10, compressionLevel: 9 };
  const flat = await sharp(pixels, { raw }).png(plain).toBuffer();
  const palette = coloursOf(await sharp(flat).removeAlpha().raw().toBuffer());
  return sharp(dither(pixels, width, palette), { raw }).png(plain).toBuffer();
}

function coloursOf(pixels: Uint8Array): Uint8Array {
  const colours = new Set<number>();
  for (let i = 0; i < pixels.length; i += 3) colours.add((pixels[i] << 16) | (pixels[i + 1] << 8) | pixels[i + 2]);
  return Uint8Array.from([...colours].flatMap((colour) => [colour >> 16, (colour >> 8) & 255, colour & 255]));
}

/** Gives each pixel the palette's nearest colour and hands what is missing on to its neighbours. */
function dither(pixels: Uint8Array, width: number, palette: Uint8Array): Uint8Array {
  const result = new Uint8Array(pixels.length);
  const line = width * 3;
  // One row and a pixel on both sides, so that nothing has to be asked at the edges.
  let errors = new Float32Array(line + 6);
  let below = new Float32Array(line + 6);
  for (let start = 0; start < pixels.length; start += line) {
    for (let x = 0; x < line; x += 3) {
      const i = start + x;
      const wanted = [0, 1, 2].map((c) => {
        const error = Math.max(-LARGEST_ERROR, Math.min(LARGEST_ERROR, errors[x + 3 + c]));
        return pixels[i + c] + error;
      });
      const nearest = nearestColour(palette, wanted[0], wanted[1], wanted[2]);
      for (let c = 0; c < 3; c++) {
        const missing = wanted[c] - palette[nearest + c];
        result[i + c] = palette[nearest + c];
        errors[x + 6 + c] += (missing * 7) / 16;
        below[x + c] += (missing * 3) / 16;
        below[x + 3 + c] += (missing * 5) / 16;
        below[x + 6 + c] += missing / 16;
      }
    }
    [errors, below] = [below, errors.fill(0)];
  }
  return result;
}

function nearestColour(palette: Uint8Array, red: number, green: number, blue: number): number {
  let nearest = 0;
  let least = Infinity;
  for (let i = 0; i < palette.length; i += 3) {
    const r = palette[i] - red;
    const g = palette[i + 1] - green;
    const b = palette[i + 2] - blue;
    const distance = 2 * r * r + 4 * g * g + b * b;
    if (distance < least) {
      least = distance;
      nearest = i;
    }
  }
  return nearest;
}
