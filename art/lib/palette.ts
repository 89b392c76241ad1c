import sharp from "sharp";
import type { Rect } from "../../game/geometry";

/** Reduces the number of colours of a picture. With 256 colours, its file is about four times smaller. */
export async function reduceColours(png: Uint8Array, dither = 1, colours = 256): Promise<Uint8Array> {
  return sharp(png).png({ palette: true, colours, dither, effort: 10, compressionLevel: 9 }).toBuffer();
}

const toPixels = (png: Uint8Array): Promise<Buffer> => sharp(png).ensureAlpha().raw().toBuffer();

const toPng = (pixels: Buffer, width: number, height: number): Promise<Buffer> =>
  sharp(pixels, { raw: { width, height, channels: 4 } })
    .png()
    .toBuffer();

/** Smallest distance from the right colour at which a wrong pixel is visible. */
const VISIBLE_DISTANCE = 16;
/** Number of palette colours that are added for visibly wrong pixels. */
const EXTRA_COLOURS = 16;

/**
 * Reduces a painting to 256 colours, with dithering against visible steps in walls and skies. Dithering produces wrong
 * specks where the palette lacks a similar colour, such as a green patch in a night sky. Those pixels are corrected
 * with extra colours, and a second reduction merges similar colours until 256 remain.
 */
export async function reducePainting(png: Uint8Array, dither: number): Promise<Uint8Array> {
  const { width, height } = await sharp(png).metadata();
  const painted = await toPixels(png);
  const reduced = await reduceColours(png, dither);
  const pixels = await toPixels(reduced);
  const far: number[] = [];
  for (let i = 0; i < pixels.length; i += 4) {
    if (colourDistance(pixels.readUInt32LE(i), painted.readUInt32LE(i)) > VISIBLE_DISTANCE) far.push(i);
  }
  if (far.length === 0) return reduced;
  const rare = await toPng(Buffer.concat(far.map((i) => painted.subarray(i, i + 4))), far.length, 1);
  const palette = new Set([
    ...coloursIn(pixels),
    ...coloursIn(await toPixels(await reduceColours(rare, 0, EXTRA_COLOURS))),
  ]);
  for (const i of far) pixels.writeUInt32LE(closestColour(palette, painted.readUInt32LE(i)), i);
  return reduceColours(await toPng(pixels, width, height), 0);
}

function coloursIn(pixels: Buffer): Set<number> {
  const colours = new Set<number>();
  for (let i = 0; i < pixels.length; i += 4) colours.add(pixels.readUInt32LE(i));
  return colours;
}

/**
 * Returns the distance between two colours, which are numbers with red in the lowest byte. Colours that are almost
 * transparent have a small distance.
 */
function colourDistance(a: number, b: number): number {
  const [alphaA, alphaB] = [a >>> 24, b >>> 24];
  const apart = (shift: number) => (((a >> shift) & 255) * alphaA - ((b >> shift) & 255) * alphaB) / 255;
  return Math.hypot(apart(0), apart(8), apart(16), alphaA - alphaB);
}

function closestColour(palette: Iterable<number>, colour: number): number {
  let best = 0;
  let least = Number.POSITIVE_INFINITY;
  for (const other of palette) {
    const apart = colourDistance(other, colour);
    if (apart < least) [best, least] = [other, apart];
  }
  return best;
}

interface ButtonCut extends Rect {
  /** Top edge of the button's copy in the shared picture. */
  readonly sheetY: number;
}

/**
 * Reduces the colours of a menu's idle picture and of its other states, which differ from it only inside the buttons.
 * The pictures share one palette and all pixels outside the buttons. If each were reduced alone, their dithering would
 * differ and the menu would flicker at a touch.
 */
export async function reduceMenuStates(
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
  const pixels = await toPixels(await reducePainting(sheet, 0.5));
  const ground = pixels.subarray(0, width * height * 4);
  const pictures = [ground, ...cutsOf.map((cuts) => pasteButtons(ground, pixels, cuts, width))];
  return Promise.all(pictures.map(async (picture) => reduceColours(await toPng(picture, width, height), 0)));
}

function pasteButtons(ground: Buffer, sheet: Buffer, cuts: readonly ButtonCut[], width: number): Buffer {
  const picture = Buffer.from(ground);
  for (const { x, y, width: cutWidth, height, sheetY } of cuts) {
    for (let row = 0; row < height; row++) {
      const from = (sheetY + row) * width * 4;
      sheet.copy(picture, ((y + row) * width + x) * 4, from, from + cutWidth * 4);
    }
  }
  return picture;
}
