import sharp from "sharp";
import type { Rect } from "../../game/geometry";

/** Stores a picture with 256 colours, a quarter of its size without visible loss. */
export async function reduceColours(png: Uint8Array, dither = 1): Promise<Uint8Array> {
  return sharp(png).png({ palette: true, colours: 256, dither, effort: 10, compressionLevel: 9 }).toBuffer();
}

const pixelsOf = (png: Uint8Array): Promise<Buffer> => sharp(png).ensureAlpha().raw().toBuffer();

interface ButtonCut extends Rect {
  /** Where the cut-out stands on the common sheet. */
  readonly sheetY: number;
}

/**
 * Stores the states of one menu: the idle picture, and pictures that differ from it only inside the buttons.
 * All states share one palette and the very same pixels outside the buttons; reduced one by one, their
 * dithering would differ everywhere and the picture would flicker at a touch.
 */
export async function reduceStates(
  idle: Uint8Array,
  states: readonly Uint8Array[],
  buttons: readonly Rect[],
): Promise<Uint8Array[]> {
  const { width, height } = await sharp(idle).metadata();
  let sheetHeight = height;
  const pieces: { input: Buffer; left: number; top: number }[] = [];
  const cutsOf: ButtonCut[][] = [];
  for (const state of states) {
    const cuts: ButtonCut[] = [];
    for (const button of buttons) {
      const region = { left: button.x, top: button.y, width: button.width, height: button.height };
      pieces.push({ input: await sharp(state).extract(region).toBuffer(), left: 0, top: sheetHeight });
      cuts.push({ ...button, sheetY: sheetHeight });
      sheetHeight += button.height;
    }
    cutsOf.push(cuts);
  }
  const clear = { r: 0, g: 0, b: 0, alpha: 0 };
  const sheet = await sharp({ create: { width, height: sheetHeight, channels: 4, background: clear } })
    .composite([{ input: Buffer.from(idle), left: 0, top: 0 }, ...pieces])
    .png()
    .toBuffer();
  // Stronger dithering leaves speckled patches where the palette has a gap.
  const pixels = await pixelsOf(await reduceColours(sheet, 0.5));
  const ground = pixels.subarray(0, width * height * 4);
  const pictures = [ground, ...cutsOf.map((cuts) => pasteCuts(ground, pixels, cuts, width))];
  return Promise.all(
    pictures.map(async (raw) => {
      const png = await sharp(raw, { raw: { width, height, channels: 4 } })
        .png()
        .toBuffer();
      return reduceColours(png, 0);
    }),
  );
}

function pasteCuts(ground: Buffer, sheet: Buffer, cuts: readonly ButtonCut[], width: number): Buffer {
  const picture = Buffer.from(ground);
  for (const { x, y, width: cutWidth, height, sheetY } of cuts) {
    for (let row = 0; row < height; row++) {
      const from = (sheetY + row) * width * 4;
      sheet.copy(picture, ((y + row) * width + x) * 4, from, from + cutWidth * 4);
    }
  }
  return picture;
}
