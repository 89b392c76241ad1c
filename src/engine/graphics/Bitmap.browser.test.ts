/*
 * Checks bitmaps and fonts in a real browser by painting and then reading pixels back. Text is
 * judged by the bounds of its painted pixels, which `paintedArea` finds, and most text cases paint
 * with `drawBlocks` or a bitmap of the same size. Bitmaps are also read through `getPixel` and
 * `isPixelSet`, or shown in a sprite and sampled from the screen with `drawnColor`. Pictures from
 * files load asynchronously, so those tests wait for `loaded` before they look at pixels.
 */
import { beforeAll, describe, expect, it, vi } from "vitest";
import { provideResources } from "../../../tests/testFiles";
import { drawnColor, openTestScreen } from "../../../tests/testScreen";
import { until } from "../../../tests/until";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Bitmap } from "./Bitmap";
import { TextAlignment } from "./enumerations";
import { Font } from "./Font";
import { gl } from "./gpu";
import { Sprite } from "./Sprite";

const { LEFT, CENTER, RIGHT, TOP, BOTTOM } = TextAlignment;

/** Returns the bounds of all pixels that are not transparent. */
function paintedArea(bitmap: Bitmap): { left: number; right: number; top: number; bottom: number } {
  const { data, width, height } = bitmap.getImageData(0, 0, bitmap.width, bitmap.height);
  // The bounds start inverted, so that the first painted pixel replaces all four. An empty bitmap
  // therefore gives `right` and `bottom` of -1.
  const area = { left: width, right: -1, top: height, bottom: -1 };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // Each pixel takes four bytes, and the fourth is its alpha.
      if (data[4 * (y * width + x) + 3] === 0) continue;
      area.left = Math.min(area.left, x);
      area.right = Math.max(area.right, x);
      area.top = Math.min(area.top, y);
      area.bottom = Math.max(area.bottom, y);
    }
  }
  return area;
}

beforeAll(() => openTestScreen());

describe("drawn text", () => {
  // The character █ has no margins, so its painted pixels show the exact position of the text.
  const drawBlocks = (align: number, valign: number, text = "█"): Bitmap => {
    const bitmap = new Bitmap(200, 100, 1);
    bitmap.font = new Font("monospace", 20);
    // The box covers columns 50 to 149 and rows 10 to 89. The expected positions below follow from
    // these numbers.
    bitmap.drawText(50, 10, 100, 80, text, align, valign);
    return bitmap;
  };

  it("is aligned in its box", () => {
    const { width, height } = new Font("monospace", 20).measureText("█");
    expect(Math.abs(paintedArea(drawBlocks(LEFT, TOP)).left - 50)).toBeLessThanOrEqual(1);
    // The box has its centre at 50 + 100 / 2 = 100, and centred text starts half its width to the
    // left of that.
    expect(
      Math.abs(paintedArea(drawBlocks(CENTER, TOP)).left - Math.floor(100 - width / 2)),
    ).toBeLessThanOrEqual(1);
    expect(Math.abs(paintedArea(drawBlocks(RIGHT, TOP)).right - 149)).toBeLessThanOrEqual(1);
    const [top, center, bottom] = [TOP, CENTER, BOTTOM].map(
      (valign) => paintedArea(drawBlocks(LEFT, valign)).top,
    );
    expect(Math.abs(top - 10)).toBeLessThan(5);
    // Comparing the three tops with each other cancels the gap between the top of the line and the
    // glyph. What remains is the free height of the box: half of it, rounded down, for CENTER and
    // all of it for BOTTOM.
    expect([center - top, bottom - top]).toEqual([Math.floor((80 - height) / 2), 80 - height]);
  });

  it("has an outline in its own colour and width", () => {
    const bitmap = new Bitmap(200, 100, 1);
    bitmap.font = Object.assign(new Font("monospace", 20), { border: true, borderSize: 12 });
    bitmap.font.borderColor = new Color(200, 0, 0);
    bitmap.drawText(50, 10, 100, 80, "█", LEFT, TOP);
    const [plain, outlined] = [drawBlocks(LEFT, TOP), bitmap].map(paintedArea);
    // The outline is centred on the edge of the glyph, so only half of its 12 pixels lie outside
    // the plain block.
    expect([plain.left - outlined.left, outlined.bottom - plain.bottom]).toEqual([6, 6]);
    const middle = Math.floor((plain.top + plain.bottom) / 2);
    // The first point lies 4 pixels outside the plain block, within the 6 pixels of outline. The
    // second lies 8 pixels inside, where the white fill must show.
    expect([plain.left - 4, plain.left + 8].map((x) => bitmap.getPixel(x, middle))).toEqual([
      new Color(200, 0, 0),
      new Color(255, 255, 255),
    ]);
  });

  // The text consists of spaces, so that only the line is painted. `top` is relative to `font.ascent`.
  it.each([
    ["", { underline: true }, { inset: 0, top: -3, thickness: 2 }],
    [" with an outline", { underline: true, border: true }, { inset: 2, top: 2, thickness: 6 }],
  ])("can be underlined%s", (_, style, { inset, top, thickness }) => {
    const bitmap = new Bitmap(200, 100, 1);
    bitmap.font = Object.assign(new Font("monospace", 20), style);
    bitmap.drawText(50, 10, 100, 80, "     ", LEFT, TOP);
    const { width } = bitmap.textSize("     ");
    const start = 10 + bitmap.font.ascent + top;
    // `right` and `bottom` are the last painted pixels, hence the 1 less: a line of `width` pixels
    // that starts at 50 ends at 49 + width. The outlined line is inset by 2 on both sides.
    expect(paintedArea(bitmap)).toEqual({
      left: 50 + inset,
      right: 49 + width - inset,
      top: start,
      bottom: start + thickness - 1,
    });
  });

  it("is squeezed if it is wider than its box", () => {
    // Thirty blocks at this font size are far wider than the 100 pixels of the box, so they must
    // be compressed to end at column 149.
    const { left, right } = paintedArea(drawBlocks(LEFT, TOP, "█".repeat(30)));
    expect([Math.abs(left - 50) <= 1, Math.abs(right - 149) <= 1]).toEqual([true, true]);
  });

  // Shadow offsets of a 2D canvas ignore its transform. Unless they are multiplied by the
  // resolution, an offset of 30 would shrink to 15 game pixels at resolution 2.
  it.each([1, 2])("casts its shadow equally far with %d stored pixels per game pixel", (resolution) => {
    const [plain, shaded] = [false, true].map((shadow) => {
      const bitmap = new Bitmap(200, 100, resolution);
      bitmap.font = Object.assign(new Font("monospace", 20), {
        shadow,
        shadowOffsetX: 30,
        shadowOffsetY: 20,
      });
      bitmap.drawText(0, 0, 200, 100, "█");
      return paintedArea(bitmap);
    });
    // The blur makes the shadow a few pixels larger.
    expect(Math.abs(shaded.right - plain.right - 32)).toBeLessThan(5);
    expect(Math.abs(shaded.bottom - plain.bottom - 22)).toBeLessThan(5);
  });

  it("in a bitmap font is aligned in its box, centred vertically and coloured", async () => {
    // Both glyphs are 10 by 12 pixels and start 3 pixels below the top of the line. B is drawn at
    // 14 - 2 = 12 because of the kerning, so "AB" paints 22 columns.
    const font = [
      "info size=20",
      "common lineHeight=19 base=15",
      "char id=65 x=0 y=0 width=10 height=12 xoffset=0 yoffset=3 xadvance=14",
      "char id=66 x=10 y=0 width=10 height=12 xoffset=0 yoffset=3 xadvance=14",
      "kerning first=65 second=66 amount=-2",
    ];
    provideResources({ "Graphics/Fonts/blocks.fnt": new TextEncoder().encode(font.join("\n")).buffer });
    const blocks = new Font("blocks", 20);
    await until(() => blocks.loaded);
    // The description names no page image, so the test paints one after loading: A is its left
    // half and B its right half. The glyphs are white so that the font's colour shows unchanged.
    const page = new Bitmap(20, 12, 1);
    page.fillRect(0, 0, 20, 12, Color.WHITE);
    blocks.glyphs!.pages = [page];
    blocks.color.set(200, 0, 0, 255);
    const areas = [LEFT, CENTER, RIGHT].map((align) => {
      const bitmap = new Bitmap(200, 100, 1);
      bitmap.font = blocks;
      bitmap.drawText(50, 10, 100, 60, "AB", align, CENTER);
      const { left, right, top, bottom } = paintedArea(bitmap);
      expect(bitmap.getPixel(left, top)).toEqual(new Color(200, 0, 0));
      return [left, right, top, bottom];
    });
    // Alignment uses the width without kerning, 2 * 14 = 28: CENTER starts at 50 + (100 - 28) / 2
    // = 86 and RIGHT at 150 - 28 = 122. The line is 19 + 1 = 20 high, so it starts at row 10 + (60
    // - 20) / 2 = 30 and the glyphs at 33.
    expect(areas).toEqual([
      [50, 71, 33, 44],
      [86, 107, 33, 44],
      [122, 143, 33, 44],
    ]);
  });

  it("does not add its shadow to later painting", () => {
    const bitmap = new Bitmap(50, 100, 1);
    bitmap.font.shadow = true;
    bitmap.drawText(0, 60, 50, 30, "x");
    bitmap.clear();
    // The empty source rectangle paints nothing, but the call uses opacity 128. The square painted
    // next must have neither this opacity nor the shadow of the earlier text.
    bitmap.blt(10, 10, drawBlocks(LEFT, TOP), new Rect(0, 0, 0, 0), 128);
    bitmap.fillRect(10, 10, 10, 10, new Color(1, 2, 3));
    expect(paintedArea(bitmap)).toEqual({ left: 10, right: 19, top: 10, bottom: 19 });
    expect(bitmap.getPixel(15, 15).alpha).toBe(255);
  });
});

it.each([1, 1.5, 2])(
  "a bitmap that stores %d pixels per game pixel accepts and returns game pixels",
  (resolution) => {
    const bitmap = new Bitmap(30, 20, resolution);
    bitmap.fillRect(20, 10, 10, 10, new Color(255, 0, 0));
    // The block starts one pixel above and to the left of the red square, so its first pixel is
    // transparent and the pixel at (1, 1), which `corner` points to, is red.
    const block = bitmap.getImageData(19, 9, 11, 11);
    const corner = 4 * (11 + 1);
    expect([...block.data.slice(0, 4), ...block.data.slice(corner, corner + 4)]).toEqual([
      ...[0, 0, 0, 0],
      ...[255, 0, 0, 255],
    ]);
    bitmap.setImageData(block, 0, 0);
    // Written back at (0, 0), the 10 red pixels cover positions 1 to 10 in both directions.
    expect([0, 1, 10, 11].map((position) => bitmap.isPixelSet(position, position))).toEqual([
      false,
      true,
      true,
      false,
    ]);
  },
);

// All three angles are the same rotation: -240 + 360 = 120 and 480 - 360 = 120, which turns red
// into green.
it.each([120, -240, 480])("`changeHue` rotates the hue by %d degrees", (degrees) => {
  const bitmap = new Bitmap(2, 2, 1.5);
  bitmap.fillRect(0, 0, 2, 2, new Color(255, 0, 0));
  bitmap.changeHue(degrees);
  expect(bitmap.getPixel(1, 1)).toEqual(new Color(0, 255, 0));
});

it("a painted bitmap keeps its content when it is scaled or made immutable", () => {
  const bitmap = new Bitmap(20, 10, 2);
  bitmap.fillRect(new Rect(0, 0, 10, 10), new Color(255, 0, 0));
  bitmap.scale(1.5);
  // Scaling by 1.5 moves the edge of the red square from 10 to 15, so 14 is still red and 16 is
  // empty.
  expect([bitmap.width, bitmap.height, bitmap.isPixelSet(14, 14), bitmap.isPixelSet(16, 5)]).toEqual([
    30,
    15,
    true,
    false,
  ]);
  bitmap.makeImmutable();
  expect(bitmap.texture?.width).toBe(30);
  // Painting must work again after `makeImmutable` and start from the earlier content: columns 0
  // to 4 are cleared, and column 6 stays red.
  bitmap.clearRect(0, 0, 5, 15);
  expect([bitmap.isPixelSet(4, 5), bitmap.isPixelSet(6, 5), bitmap.getPixel(6, 5).red]).toEqual([
    false,
    true,
    255,
  ]);
});

it("a bitmap longer than the maximum texture size is shown completely", () => {
  const end = 1.5 * gl.getParameter(gl.MAX_TEXTURE_SIZE);
  const bitmap = new Bitmap(40, end);
  bitmap.fillRect(0, end - 20, 40, 20, new Color(255, 0, 0));
  // The sprite shows the last 40 rows, which a single texture could not reach. Only the lower 20
  // of them are red.
  const sprite = Object.assign(new Sprite(), { bitmap, srcRect: new Rect(0, end - 40, 40, 40) });
  expect([drawnColor(20, 5), drawnColor(20, 35), bitmap.isSharp]).toEqual([[0, 0, 0], [255, 0, 0], true]);
  // The tests share one screen, so a sprite that is left on it could show up in a later test.
  sprite.dispose();
});

it("a bitmap shows what other code paints on its canvas", () => {
  const canvas = document.createElement("canvas");
  const bitmap = new Bitmap(canvas, null, true);
  expect(bitmap.isPixelSet(5, 5)).toBe(false);
  canvas.getContext("2d")!.fillRect(0, 0, 10, 10);
  // Painting through the canvas's own context does not pass through the bitmap, so the change has
  // to be announced by raising its number.
  bitmap.sequenceNumber++;
  expect(bitmap.isPixelSet(5, 5)).toBe(true);
  bitmap.dispose();
  // Copying the canvas after `dispose` shows that its content survived, since the bitmap does not
  // own a wrapped canvas.
  expect(new Bitmap(canvas).isPixelSet(5, 5)).toBe(true);
});

describe("a bitmap of a file", () => {
  it("can be read, copied and painted on", async () => {
    const painted = new Bitmap(20, 10, 1);
    painted.fillRect(10, 0, 10, 10, new Color(255, 0, 0));
    const file = new Bitmap(painted.toDataURL()!);
    const mutable = new Bitmap(painted.toDataURL()!);
    // This call comes before the picture has arrived. The loaded bitmap must still be mutable,
    // unlike `file`.
    mutable.makeMutable();
    expect([file.width, file.loaded]).toEqual([0, false]);
    await until(() => file.loaded && mutable.loaded);
    expect([file, mutable].map((bitmap) => [bitmap.width, bitmap.height, bitmap.immutable])).toEqual([
      [20, 10, true],
      [20, 10, false],
    ]);

    const copy = new Bitmap(40, 10, 1);
    // The source rectangle is larger than the 20 by 10 picture and is cut to it before stretching.
    // Its 20 columns then fill 40, so the red half starts at column 20.
    copy.stretchBlt(new Rect(0, 0, 40, 10), file, new Rect(0, 0, 99, 99), 128);
    expect(copy.getPixel(39, 9)).toEqual(new Color(255, 0, 0, 128));
    expect([copy.isPixelSet(19, 5), copy.isPixelSet(20, 5), copy.isPixelSet(-1, 5)]).toEqual([
      false,
      true,
      false,
    ]);

    file.changeHue(120);
    expect(file.getPixel(15, 5)).toEqual(new Color(0, 255, 0));
    expect(file.isPixelSet(5, 5)).toBe(false);
  });

  it("is shown", async () => {
    const bitmap = new Bitmap("Graphics/Backgrounds/BusStop_Morning");
    await until(() => bitmap.loaded);
    const sprite = Object.assign(new Sprite(), { bitmap, srcRect: new Rect(0, 0, 1280, 720) });
    const { red, green, blue } = bitmap.getPixel(640, 100);
    // An empty screen is black, so a black pixel would make the next comparison meaningless.
    expect(red + green + blue).toBeGreaterThan(0);
    expect(drawnColor(640, 100)).toEqual([red, green, blue]);
    sprite.dispose();
  });

  it("becomes an empty bitmap and logs one error if the file is missing", async () => {
    const failed = new Bitmap("Graphics/Pictures/nothing");
    failed.makeMutable();
    await until(() => failed.loaded);
    // The picture manifest does not list this path, so the placeholder width of 32 applies.
    expect([failed.error, failed.width, failed.isPixelSet(5, 5)]).toEqual([true, 32, false]);
    failed.fillRect(0, 0, 32, 32, new Color(0, 0, 255));
    expect(failed.getPixel(5, 5)).toEqual(new Color(0, 0, 255));
    const message = "CANNOT LOAD IMAGE: Graphics/Pictures/nothing";
    expect(console.error).toHaveBeenCalledExactlyOnceWith(message, expect.anything());
    // The next test also expects exactly one call, so this one must not be counted there.
    vi.mocked(console.error).mockClear();
  });

  it("logs the reason if its file cannot be decoded", async () => {
    // The test above loads the same picture, so here the failure comes from decoding and not from
    // a missing file.
    const reason = new TypeError("unknown option");
    vi.spyOn(globalThis, "createImageBitmap").mockRejectedValue(reason);
    const failed = new Bitmap("Graphics/Backgrounds/BusStop_Morning");
    await until(() => failed.loaded);
    expect(console.error).toHaveBeenCalledExactlyOnceWith(expect.any(String), reason);
    vi.mocked(console.error).mockClear();
  });
});

describe("a font", () => {
  it("is equal to its copy until one of them changes its colours", () => {
    const font = new Font("Verdana", 20);
    const styles = { italic: true, smallCaps: true, underline: true, strikeThrough: true, shadow: true };
    Object.assign(font, styles, { border: true, borderSize: 2 });
    font.color.set(1, 2, 3, 4);
    font.borderColor.set(5, 6, 7, 8);
    const copies = [new Font(font), new Font(font.toDataBundle())];
    expect(copies.map((copy) => copy.compare(font))).toEqual([true, true]);
    // Changing a colour in place would also change the original if the copy shared its `Color`
    // object.
    copies[0].borderColor.red = 99;
    expect([font.borderColor.red, copies[0].compare(font)]).toEqual([5, false]);
  });

  it("includes the outline in its measurements and updates them with its size", () => {
    const font = new Font("sans-serif", 20);
    const { lineHeight } = font;
    const { width } = font.measureChar("m");
    font.border = true;
    expect([font.lineHeight, font.measureChar("m").width]).toEqual([lineHeight + 4, width + 6]);
    // The outline is removed again because `lineHeight` was measured without it.
    font.border = false;
    font.size = 40;
    // Doubling the size should nearly double the height; the factor 1.8 leaves room for rounding.
    expect(font.lineHeight).toBeGreaterThan(lineHeight * 1.8);
    expect(font.measureText("")).toEqual({ width: 0, height: font.lineHeight });
  });
});
