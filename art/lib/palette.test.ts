/*
 * Paints a synthetic gradient, reduces it with full dithering, and measures how far the worst
 * pixel has moved from its painted colour.
 */
import sharp from "sharp";
import { expect, test } from "vitest";
import { reducePainting } from "./palette";

/**
 * Three bytes per pixel without alpha, so an index into the result is the same pixel and channel
 * in `painted`.
 */
const pixelsOf = (png: Uint8Array) => sharp(png).removeAlpha().raw().toBuffer();

test("a painting with more than 256 colours is reduced without specks of wrong colours", async () => {
  const [width, height] = [320, 180];
  const painted = Buffer.alloc(width * height * 3);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // Each channel stays within a byte: red ends near 250, green near 197, blue at 160 or less.
      const shade = [130 + x * 0.375, 90 + y * 0.6, 70 + 90 * Math.abs(Math.sin(x / 50 + y / 40))];
      painted.set(shade.map(Math.round), (y * width + x) * 3);
    }
  }
  const painting = sharp(painted, { raw: { width, height, channels: 3 } }).png();
  const stored = await pixelsOf(await reducePainting(await painting.toBuffer(), 1));
  let farthest = 0;
  for (let i = 0; i < painted.length; i += 3) {
    const [red, green, blue] = [0, 1, 2].map((c) => stored[i + c] - painted[i + c]);
    farthest = Math.max(farthest, Math.hypot(red, green, blue));
  }
  // The limit applies to the worst pixel, not to an average, so a single speck fails the test.
  expect(farthest).toBeLessThan(18);
});
