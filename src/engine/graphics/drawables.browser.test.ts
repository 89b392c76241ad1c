/*
 * Draws sprites, frames, bars, tiling pictures and viewports on a real WebGL screen and compares
 * the resulting pixels with values worked out by hand. Small helpers paint bitmaps in flat colours
 * and create drawables, which join the scene when they are constructed. `drawnColor` and
 * `drawnBounds` then report what the screen shows. Drawables with equal `z` appear in the order of
 * their creation, so a background has to be created first or get a lower `z`. The shader pieces in
 * `Effect` are shared by the tests, so a test that replaces a built-in one has to put it back.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { saveObject } from "../../../tests/testSaving";
import { drawnBounds, drawnColor, openTestScreen, paintQuarters } from "../../../tests/testScreen";
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Point } from "../platform/Point";
import { Rect } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { Bitmap } from "./Bitmap";
import { Effect } from "./Effect";
import { EffectCollection } from "./EffectCollection";
import { EffectInfo } from "./EffectInfo";
import { BlendMode, MaskingType } from "./enumerations";
import { Frame } from "./Frame";
import { GraphicEffect } from "./GraphicEffect";
import { GraphicObject } from "./GraphicObject";
import { gl } from "./gpu";
import { Mask } from "./Mask";
import { PixelateEffect } from "./PixelateEffect";
import { Quad } from "./Quad";
import { Sprite } from "./Sprite";
import { ThreePartImage } from "./ThreePartImage";
import { TilingPlane } from "./TilingPlane";
import { TilingSprite } from "./TilingSprite";
import { Viewport } from "./Viewport";

const RED = new Color(200, 0, 0);
const GREEN = new Color(0, 200, 0);
const BLUE = new Color(0, 0, 200);
const GREY = new Color(100, 100, 100);

/** Creates a bitmap with vertical stripes of these colours. */
function createStripes(width: number, height: number, ...colors: Color[]): Bitmap {
  const bitmap = new Bitmap(width, height, 1);
  // Two colours on a width of 20 give stripes of 10 pixels: the first covers x = 0 to 9, the
  // second x = 10 to 19.
  const part = width / colors.length;
  for (const [index, color] of colors.entries()) bitmap.fillRect(index * part, 0, part, height, color);
  return bitmap;
}

function createSprite(bitmap: Bitmap, fields: Partial<Sprite> = {}): Sprite {
  // A sprite without a source rectangle is not drawn, so the whole bitmap is the default. `fields`
  // is assigned last and can replace this default, even with null.
  const srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  return Object.assign(new Sprite(), { bitmap, srcRect }, fields);
}

function fillScreen(color: Color): Quad {
  return Object.assign(new Quad(), { rect: new Rect(0, 0, 1280, 720), color });
}

beforeEach(() => openTestScreen());

describe("a sprite", () => {
  // The source is a uniform grey of 100. A static mask therefore scales the sprite's alpha by 100
  // / 255, or 0.39, and a dynamic mask has its threshold at the value 100, between the 99 and 101
  // used below.
  const mask = (fields: Partial<Mask>): Mask =>
    Object.assign(new Mask(), { source: createStripes(2, 2, GREY) }, fields);

  // Each case changes a red sprite of 20 x 20 pixels, which is shown at (100, 100) on a grey background.
  it.each<{ name: string; fields(): Partial<Sprite>; at?: [number, number]; expected: number[] }>([
    { name: "shows its bitmap", fields: () => ({}), expected: [200, 0, 0] },
    {
      name: "with half opacity is mixed with the background",
      // 128 / 255 is about 0.5, so red becomes 200 * 0.5 + 100 * 0.5 = 150, and the other channels
      // keep half of the background's 100.
      fields: () => ({ opacity: 128 }),
      expected: [150, 50, 50],
    },
    { name: "with an opacity above 255 is opaque", fields: () => ({ opacity: 300 }), expected: [200, 0, 0] },
    {
      name: "with a negative tone is darkened",
      fields: () => ({ tone: new Tone(-68, -68, -68) }),
      expected: [132, 0, 0],
    },
    {
      name: "with a grey tone loses its colour",
      // The expected 67 is the plain mean of the channels, 200 / 3, and not a brightness weighted
      // by colour.
      fields: () => ({ tone: new Tone(0, 0, 0, 255) }),
      expected: [67, 67, 67],
    },
    {
      name: "keeps its tone when it is blurred",
      // The sprite has a single colour, so blurring does not change its middle. The result has to
      // be that of the tone alone, 200 - 68 = 132.
      fields: () => {
        const effects = new EffectCollection();
        effects.blur.enabled = true;
        return { effects, tone: new Tone(-68, -68, -68) };
      },
      expected: [132, 0, 0],
    },
    {
      name: "with a blue color is mixed with blue",
      // An alpha of 51 is a fifth of 255: red keeps 200 * 0.8 = 160, and blue gets 255 * 0.2 = 51.
      fields: () => ({ color: new Color(0, 0, 255, 51) }),
      expected: [160, 0, 51],
    },
    {
      name: "with ADDITIVE blending is added to the background",
      // Red adds up to 300 and is cut off at 255.
      fields: () => ({ blendingMode: BlendMode.ADDITIVE }),
      expected: [255, 100, 100],
    },
    {
      name: "with SUBTRACTIVE blending is subtracted from the background",
      // The background is multiplied by one minus the sprite's colour: 100 * (1 - 200 / 255) = 22
      // for red, while green and blue stay at 100.
      fields: () => ({ blendingMode: BlendMode.SUBTRACTIVE }),
      expected: [22, 100, 100],
    },
    {
      name: "with an unknown blending mode is blended normally",
      fields: () => ({ opacity: 128, blendingMode: -1 }),
      expected: [150, 50, 50],
    },
    {
      name: "with a static mask is partly transparent",
      // With the mask's alpha of 0.39, red is 200 * 0.39 + 100 * 0.61 = 139, and green and blue
      // are 100 * 0.61 = 61.
      fields: () => ({ mask: mask({}) }),
      expected: [139, 61, 61],
    },
    {
      name: "above the threshold of a dynamic mask is visible",
      fields: () => ({ mask: mask({ type: MaskingType.DYNAMIC, value: 99 }) }),
      expected: [200, 0, 0],
    },
    {
      name: "below the threshold of a dynamic mask is hidden",
      fields: () => ({ mask: mask({ type: MaskingType.DYNAMIC, value: 101 }) }),
      expected: [100, 100, 100],
    },
    {
      name: "with a mask that is still loading is hidden",
      // An empty bitmap plays the part of an unfinished image. A transparent texture takes its
      // place, so the grey background shows instead of an unmasked sprite.
      fields: () => ({ mask: mask({ source: new Bitmap(0, 0) }) }),
      expected: [100, 100, 100],
    },
    {
      name: "with a larger width is stretched",
      fields: () => ({ width: 200 }),
      at: [295, 110],
      expected: [200, 0, 0],
    },
    {
      name: "is clipped to its clip rectangle",
      fields: () => ({ clipRect: new Rect(0, 0, 105, 105) }),
      expected: [100, 100, 100],
    },
    { name: "is moved by its origin", fields: () => ({ ox: -50 }), at: [165, 110], expected: [200, 0, 0] },
    {
      name: "at a fractional position is drawn at the whole pixel below",
      // Rounding to the nearest pixel would start the sprite at 101 and leave the background
      // visible at x = 100.
      fields: () => ({ x: 100.9 }),
      at: [100, 110],
      expected: [200, 0, 0],
    },
    {
      name: "rotates clockwise about its corner",
      // After a clockwise quarter turn about (100, 100) the sprite covers x = 80 to 100 and y =
      // 100 to 120, which includes the point (90, 110).
      fields: () => ({ angle: 90 }),
      at: [90, 110],
      expected: [200, 0, 0],
    },
    { name: "zooms from its corner", fields: () => ({ zoomX: 3 }), at: [155, 110], expected: [200, 0, 0] },
    {
      name: "without a source rectangle is not drawn",
      fields: () => ({ srcRect: null }),
      expected: [100, 100, 100],
    },
  ])("$name", ({ fields, at = [110, 110], expected }) => {
    // The background must be created before the sprite, because both have the same `z` and the
    // later one is drawn on top.
    fillScreen(GREY);
    createSprite(createStripes(20, 20, RED), { x: 100, y: 100, ...fields() });
    const color = drawnColor(...at);
    // Blended channels are fractions before they are stored, so a difference of one step is
    // accepted.
    for (const [channel, value] of color.entries())
      expect(Math.abs(value - expected[channel])).toBeLessThanOrEqual(1);
  });

  it("with light edges gets no dark edges when it is scaled", () => {
    fillScreen(GREEN);
    const white = new Color(255, 255, 255);
    const bitmap = new Bitmap(4, 1, 1);
    bitmap.fillRect(0, 0, 2, 1, white);
    createSprite(bitmap, { width: 400, height: 100 });
    // x = 200 lies halfway between a white and a transparent texel. Interpolating premultiplied
    // colours gives 255 * 0.5 + 200 * 0.5 = 227 for green. With straight colours the white would
    // be darkened twice, giving about 164.
    expect(drawnColor(200, 50)[1]).toBeGreaterThan(200);
  });

  it("repeats its picture and its mask beyond their edges if their sides are powers of two", () => {
    const [half, whole] = [new Rect(0, 0, 16, 16), new Rect(0, 0, 32, 16)];
    // The source rectangle is twice as wide as the picture. x = 20 therefore shows column 20 - 16
    // = 4, which is red.
    createSprite(createStripes(16, 16, RED, GREEN), { srcRect: whole });
    // 12 is not a power of two, so the last column, which is green, continues beyond the edge.
    createSprite(createStripes(12, 16, RED, GREEN), { srcRect: whole, y: 100 });
    const source = createStripes(16, 16, Color.BLACK, Color.WHITE);
    createSprite(createQuarters(16, 16), { srcRect: new Rect(0, 0, 16, 32), y: 300 });
    createSprite(createStripes(16, 16, RED), {
      srcRect: half,
      y: 200,
      mask: Object.assign(new Mask(), { source, ox: 8 }),
    });
    expect([drawnColor(20, 8), drawnColor(20, 108), drawnColor(4, 320)]).toEqual([
      [200, 0, 0],
      [0, 200, 0],
      [200, 0, 0],
    ]);
    // The mask is shifted by 8 pixels. x = 4 reads its column 12, which is white and shows the
    // sprite. x = 12 reads column 20, which repeats column 4, and this black part hides the
    // sprite.
    expect([drawnColor(4, 208), drawnColor(12, 208)]).toEqual([
      [200, 0, 0],
      [0, 0, 0],
    ]);
  });

  it("that is enlarged does not mix the colours of opposite edges", () => {
    createSprite(createQuarters(20, 20), { width: 300, height: 300 });
    // Both points lie on an outer edge of the enlarged picture. If the texture were repeated here,
    // filtering would mix in the quarter at the opposite edge, which is not red.
    expect([drawnColor(0, 50), drawnColor(50, 0)]).toEqual([
      [200, 0, 0],
      [200, 0, 0],
    ]);
  });

  it.each([
    [20, 10],
    [10, 20],
  ])("that enlarges a part of a picture of %d by %d pixels shows no neighbouring pixels", (width, height) => {
    const bitmap = createStripes(width, height, GREEN);
    // The red part fills one half of the picture. Its green neighbour is on the right in the
    // picture of 20 by 10 pixels and below in the one of 10 by 20, so the two sizes check both
    // axes.
    bitmap.fillRect(0, 0, 10, 10, RED);
    createSprite(bitmap, { srcRect: new Rect(0, 0, 10, 10), width: 300, height: 300 });
    // One source pixel covers 30 screen pixels, so unrestricted filtering would blend green into
    // the last 15 columns or rows.
    expect([drawnColor(299, 150), drawnColor(150, 299)]).toEqual([
      [200, 0, 0],
      [200, 0, 0],
    ]);
  });

  // Neighbouring sprites with the same bitmap and the same settings are drawn together.
  it.each<[string, Partial<Sprite>[], number[][]]>([
    [
      "tones",
      [{ tone: new Tone(0, 50, 0) }, { tone: new Tone(0, 0, 50) }, { tone: new Tone(0, 0, 100) }],
      [
        [200, 50, 0],
        [200, 0, 50],
        [200, 0, 100],
      ],
    ],
    [
      "clip rectangles",
      [new Rect(10, 0, 10, 60), new Rect(0, 0, 10, 60), new Rect(0, 55, 10, 60)].map((clipRect) => ({
        clipRect,
      })),
      [
        [0, 0, 0],
        [200, 0, 0],
        [0, 0, 0],
      ],
    ],
  ])("keeps its own settings next to sprites with other %s", (_, settings, expected) => {
    const bitmap = createStripes(20, 20, RED);
    for (const [index, fields] of settings.entries()) createSprite(bitmap, { y: 20 * index, ...fields });
    // The probes are at x = 5 and y = 10, 30 and 50. The first clip rectangle starts at x = 10 and
    // the third at y = 55, so just the second sprite shows there.
    expect(settings.map((_, index) => drawnColor(5, 20 * index + 10))).toEqual(expected);
  });

  it("that was blurred and is drawn smaller shows the latest pixels of its bitmap", () => {
    const bitmap = createStripes(64, 64, RED);
    const sprite = createSprite(bitmap, { width: 8, height: 8 });
    sprite.effects.blur.enabled = true;
    // This frame draws the sprite blurred while its bitmap is still red. A picture of 64 pixels
    // shown at 8 is where reduced copies of a texture would be sampled, so copies left from this
    // frame would show up as red after the bitmap is filled with green.
    Graphics.update();
    sprite.effects.blur.enabled = false;
    bitmap.fillRect(0, 0, 64, 64, GREEN);
    expect(drawnColor(4, 4)).toEqual([0, 200, 0]);
  });

  it("with motion blur leaves copies that fade out", () => {
    const sprite = createSprite(createStripes(20, 20, RED));
    sprite.motionBlur.set({ enabled: true, delay: 1, opacity: 100, dissolveSpeed: 50 });
    const counts = Array.from({ length: 8 }, () => {
      Graphics.frameCount++;
      sprite.x += 30;
      sprite.update();
      Graphics.update();
      return sprite.motionBlurGhosts.length;
    });
    // A copy starts with opacity 100 and loses 50 per frame, so two copies exist at a time once
    // the first frames have passed.
    expect(counts.slice(4)).toEqual([2, 2, 2, 2]);
    // The sprite moves 30 pixels per frame, so its previous copy covers the pixels from 30 to 10
    // to the left of it.
    expect(drawnColor(sprite.x - 25, 10)[0]).toBeGreaterThan(0);
    // Slow fading keeps several copies alive. The next settings then take 100 per update, and the
    // delay of 1000 holds back new copies, so the list has to run empty even when several copies
    // expire together.
    sprite.motionBlur.dissolveSpeed = 1;
    for (let i = 0; i < 4; i++) sprite.update();
    sprite.motionBlur.set({ enabled: true, delay: 1000, dissolveSpeed: 100 });
    for (let i = 0; i < 2; i++) sprite.update();
    expect(sprite.motionBlurGhosts).toEqual([]);
  });
});

/** Creates a bitmap of which only the top left quarter is red. */
function createQuarters(width: number, height: number): Bitmap {
  return paintQuarters(new Bitmap(width, height, 1), [RED, GREEN, BLUE, GREY]);
}

describe("the red quarter of a picture", () => {
  // The picture is 40 x 20, so its red quarter starts at (100, 300) and measures 20 x 10. An
  // anchor of (0.5, 1) zoomed by 3 and 2 keeps the point (120, 320) in place: the picture then
  // starts at 120 - 60 = 60 and 320 - 40 = 280.
  const sprite = (fields: Partial<Sprite>): Sprite =>
    createSprite(createQuarters(40, 20), { x: 100, y: 300, ...fields });
  const inViewport = (fields: Partial<Viewport>): void => {
    const viewport = Object.assign(new Viewport(), fields);
    // `Viewport.draw` does not compute the transform, so `update` has to run after the fields are
    // set. In the zoomed case the fixed point is (0, 360): x becomes 100 * 2 = 200 and y becomes
    // 360 - 60 * 0.5 = 330.
    viewport.update();
    sprite({ viewport });
  };
  // The red quarter of the 80 x 60 picture is 40 x 30. The sprite starts it at 300 + 7. The plane
  // starts it at 300 - 7, so 7 rows are cut off and 23 remain.
  const tiles = { rect: new Rect(100, 300, 50, 40), x: 5, y: 7 };
  const skin = (
    drawable: Frame | ThreePartImage,
    picture: Bitmap,
    fields: Partial<ThreePartImage> = {},
  ): void => {
    // In a frame, the corners of the 48 x 48 skin stay 16 pixels wide and the middle fills 70 - 32
    // = 38. Red covers one corner and half of the middle: 16 + 19 = 35 across and 16 + 14 = 30
    // down.
    Object.assign(drawable, { skin: picture, x: 100, y: 300, width: 70, height: 60, ...fields });
  };

  // Expected: x, y, width and height on the screen
  it.each<[string, () => void, number[]]>([
    ["in a sprite", () => sprite({}), [100, 300, 20, 10]],
    ["in a stretched sprite", () => sprite({ width: 80, height: 60 }), [100, 300, 40, 30]],
    ["in a sprite with an origin", () => sprite({ ox: -50, oy: -30 }), [150, 330, 20, 10]],
    [
      "in a sprite of blocks that are 16 pixels wide and 4 high",
      () => {
        const { pixelate } = sprite({}).effects;
        // Red ends at 20 x 10, inside the second block across and the third block down. A block
        // that starts in red becomes red as a whole, hence 32 x 12.
        Object.assign(pixelate, { enabled: true, width: 16, height: 4 });
      },
      [100, 300, 32, 12],
    ],
    ["in a mirrored sprite", () => sprite({ mirror: true }), [120, 300, 20, 10]],
    ["in a cropped sprite", () => sprite({ srcRect: new Rect(10, 3, 30, 17) }), [100, 300, 10, 7]],
    ["in a clipped sprite", () => sprite({ clipRect: new Rect(110, 304, 7, 3) }), [110, 304, 7, 3]],
    [
      "in a sprite placed by its anchor",
      () => sprite({ positionAnchor: new Point(0.5, 1) }),
      [80, 280, 20, 10],
    ],
    [
      "in a zoomed sprite",
      () => sprite({ zoomX: 3, zoomY: 2, anchor: new Point(0.5, 1) }),
      [60, 280, 60, 20],
    ],
    ["in a rotated sprite", () => sprite({ angle: 90, anchor: new Point(0.5, 0.5) }), [120, 290, 10, 20]],
    ["in a scrolled viewport", () => inViewport({ ox: 7, oy: 9 }), [107, 309, 20, 10]],
    [
      "in a zoomed viewport",
      () => inViewport({ zoomX: 2, zoomY: 0.5, anchor: new Point(0, 0.5) }),
      [200, 330, 40, 5],
    ],
    [
      "in a tiling sprite",
      () => Object.assign(new TilingSprite(), { ...tiles, bitmap: createQuarters(80, 60) }),
      [105, 307, 40, 30],
    ],
    [
      "in a tiling plane, which moves up with `y`,",
      () => Object.assign(new TilingPlane(), { ...tiles, bitmap: createQuarters(80, 60) }),
      [105, 300, 40, 23],
    ],
    ["in the corner of a frame", () => skin(new Frame(), createQuarters(48, 48)), [100, 300, 35, 30]],
    [
      "in a horizontal bar",
      () => skin(new ThreePartImage(), createQuarters(40, 20), { orientation: 0, firstPartSize: 20 }),
      [100, 300, 20, 30],
    ],
    [
      "in a vertical bar",
      () => skin(new ThreePartImage(), createQuarters(40, 32), { lastPartSize: 15 }),
      [100, 300, 35, 16],
    ],
    [
      "in a vertical bar that is widened to the length of its ends",
      () => skin(new ThreePartImage(), createQuarters(40, 32), { lastPartSize: 15, width: 10 }),
      [100, 300, 16, 16],
    ],
  ])("%s is drawn at its exact position", (_, draw, expected) => {
    draw();
    expect(drawnBounds(RED)).toEqual(expected);
  });
});

describe("an effect", () => {
  /** Returns the red value that the screen shows at a horizontal position. */
  function shownRed(x: number): number {
    Graphics.update();
    const pixel = new Uint8Array(4);
    // The pixel is read directly after drawing, because the browser may clear the drawing buffer
    // once the frame has been shown. Positions are in stored pixels, hence the factor. The row
    // does not matter, since the stripes are vertical.
    gl.readPixels(Math.floor(x * Graphics.pixelRatio), 500, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
    return pixel[0];
  }

  it.each<[string, () => EffectCollection]>([
    ["a picture", () => createSprite(createStripes(1280, 720, RED, GREEN)).effects],
    [
      "a painted bitmap",
      () => {
        const bitmap = new Bitmap(1280, 720);
        bitmap.fillRect(0, 0, 640, 720, RED);
        bitmap.fillRect(640, 0, 640, 720, GREEN);
        return createSprite(bitmap).effects;
      },
    ],
    [
      "the screen",
      () => {
        createSprite(createStripes(1280, 720, RED, GREEN));
        return new Viewport().effects;
      },
    ],
  ])("blurs %s equally wide on screens of every resolution, and not at all with power 0", (_, create) => {
    for (const ratio of [1, 1.5, 2]) {
      openTestScreen();
      // The canvas gets more stored pixels while the scene keeps its width of 1280. The points 2
      // and 10 pixels to the right of the colour border must therefore show the same mixture at
      // each ratio.
      Graphics.onResize(1280 * ratio, 720 * ratio);
      const { blur } = create();
      Object.assign(blur, { enabled: true, power: 1 });
      expect(Math.abs(shownRed(642) - 85)).toBeLessThan(6);
      expect(Math.abs(shownRed(650) - 34)).toBeLessThan(6);
      // At this power, about -0.57, the border is expected to be sharp: full red at 639 and none
      // at 641.
      blur.power = 1 - Math.PI / 2;
      expect([639, 641].map(shownRed)).toEqual([200, 0]);
    }
  });

  it("wobbles the screen as far as a picture of 2048 by 1024 pixels", () => {
    createSprite(createStripes(1280, 720, RED));
    // The size tells two ways of scaling apart. Five percent of 1280 x 720 would be 64 and 36
    // pixels, still inside this green picture, whereas 2048 x 1024 gives 102 and 51, both outside
    // it.
    createSprite(createStripes(95, 45, GREEN));
    const { wobble } = new Viewport().effects;
    Object.assign(wobble, { enabled: true, power: 0.05, speed: Math.PI / 2 });
    // The top left corner shows the colour from 51 pixels below in frame 0, and from 102 pixels to the right in frame
    // 1. Both points are outside the green picture.
    const colors = [0, 1].map((frameCount) => {
      Graphics.frameCount = frameCount;
      return drawnColor(1, 1);
    });
    expect(colors).toEqual([
      [200, 0, 0],
      [200, 0, 0],
    ]);
  });
});

it("a registered shader piece reads and writes straight alpha, also in transparent pixels", () => {
  // The trailing comment in this shader line would swallow any code that followed on the same
  // line, so the pieces have to be joined with line breaks.
  const call = "gl_FragColor.rgb = 1.0 - gl_FragColor.rgb; // Black to white";
  Effect.registerEffect({ name: "invert", functionCalls: [call] });
  fillScreen(GREY);
  const { effects } = createSprite(createStripes(20, 20, RED, Color.TRANSPARENT), { opacity: 128 });
  Object.assign(effects, { invert: new GraphicEffect({ name: "invert", enabled: true }) });
  effects.initialize();
  // Inverted red is (55, 255, 255). At half opacity over grey this gives 55 * 0.5 + 50 = 77 and
  // 255 * 0.5 + 50 = 178. The transparent half turns white but keeps its alpha of 0, so the grey
  // stays unchanged.
  expect([drawnColor(5, 5), drawnColor(15, 5)]).toEqual([
    [77, 178, 178],
    [100, 100, 100],
  ]);
});

it("shader pieces of a host page replace the built-in ones, even after the first frame", () => {
  const { texture_color: builtIn, tinting } = Effect.fragmentShaderInfos;
  // Two bitmaps with the same settings can share one draw call, which uses the program for several
  // textures. The sprite with a tone needs another program, so the replacement is checked in both.
  for (const x of [0, 50]) createSprite(createStripes(20, 20, RED), { x, opacity: 128 });
  createSprite(createStripes(20, 20, GREEN), { x: 100, tone: new Tone(50, 0, 0) });
  // Created last, the background needs a lower `z` to stay behind the sprites.
  fillScreen(GREY).z = -1;
  // This frame uses the programs with the built-in pieces, so the pieces registered below have to
  // replace programs that already exist.
  Graphics.update();
  const invert = "gl_FragColor.rgb = 1.0 - gl_FragColor.rgb;";
  Effect.registerEffect(new EffectInfo({ ...builtIn, functionCalls: [...builtIn.functionCalls, invert] }));
  const functions = ["void tinting() { gl_FragColor.b = 1.0; }"];
  Effect.registerEffect(new EffectInfo({ name: "tinting", functions, functionCalls: ["tinting();"] }));
  Graphics.redraw();
  const colors = [5, 55, 105].map((x) => drawnColor(x, 5));
  // The original pieces are put back before the check, so a failed expectation does not leave the
  // changed ones to later tests.
  for (const piece of [builtIn, tinting]) Effect.registerEffect(piece);
  expect(colors).toEqual([
    [77, 178, 178],
    [77, 178, 178],
    [255, 55, 255],
  ]);
});

it("loaded effects get the current ids of their shader pieces", () => {
  const effects = new EffectCollection();
  // Neither entry may survive loading: the first names an unregistered shader piece, and the
  // second repeats the blur as a plain object.
  effects.list.push(new GraphicEffect({ name: "gone" }), Object.assign({}, effects.blur));
  const restore = saveObject(effects);
  const { lod_blur: blur, pixelate } = Effect.fragmentShaderInfos;
  const { id } = blur;
  // The id changes between saving and loading, as if the pieces had been registered differently.
  // The loaded blur must take the new id from the registered piece and not the saved one.
  blur.id = 2 * pixelate.id;
  expect(restore().list.map((effect) => effect.id)).toEqual([blur.id, pixelate.id]);
  blur.id = id;
});

it("the setup of a custom effect receives the drawable's properties and its texture", () => {
  const sprite = createSprite(createStripes(20, 20, RED), { opacity: 128, blendingMode: BlendMode.ADDITIVE });
  const seen: unknown[] = [];
  class OwnEffect extends PixelateEffect {
    override setup(...[program, task, texture]: Parameters<PixelateEffect["setup"]>): void {
      super.setup(program, task, texture);
      seen.push(task.opacity, task.blendMode, task.effect, task.clear, texture === task.texture);
    }
  }
  // The replacement takes the place of the built-in effect, and `initialize` has to follow so that
  // drawing uses the new object.
  sprite.effects.pixelate = Object.assign(new OwnEffect(), { enabled: true });
  sprite.effects.initialize();
  Graphics.update();
  // The opacity arrives on the scale from 0 to 255, not as a fraction.
  expect(seen).toEqual([128, BlendMode.ADDITIVE, null, false, true]);
  expect([Graphics.renderer.width, Graphics.renderer.height]).toEqual([1280, 720]);
});

it("a custom effect can set the uniforms of a built-in shader piece for each picture", () => {
  class Dye extends GraphicEffect {
    override setup(program: Effect): void {
      // `setUniforms` runs the setup of effects after it has set its own uniforms, so this value
      // wins. With alpha 255 the colour replaces the red completely, leaving (0, 0, 100) for one
      // sprite and (0, 0, 200) for the other.
      program.setVector4Value("Color", 0, 0, this.blue, 255);
    }
    blue = 0;
  }
  for (const blue of [100, 200]) {
    const { effects } = createSprite(createStripes(20, 20, RED), { x: blue });
    Object.assign(effects, { dye: Object.assign(new Dye({ name: "color", enabled: true }), { blue }) });
    effects.initialize();
  }
  expect([drawnColor(105, 5), drawnColor(205, 5)]).toEqual([
    [0, 0, 100],
    [0, 0, 200],
  ]);
});

describe("viewports", () => {
  it("share one drawing order: by z, then by creation", () => {
    const viewport = new Viewport(0, 0, 1280, 720);
    const first = createSprite(createStripes(20, 20, RED));
    const second = createSprite(createStripes(20, 20, GREEN));
    expect(drawnColor(5, 5)).toEqual([0, 200, 0]);
    first.viewport = viewport;
    first.z = 1;
    expect(drawnColor(5, 5)).toEqual([200, 0, 0]);
    expect(first.index).toBeGreaterThan(second.index);
    createSprite(createStripes(20, 20, BLUE));
    expect(drawnColor(5, 5)).toEqual([200, 0, 0]);
    first.z = -1;
    expect(drawnColor(5, 5)).toEqual([0, 0, 200]);
    // Red has to be on top again before the viewport is disposed. Otherwise blue would cover it
    // anyway, and the pixel would not show whether it was removed.
    first.z = 1;
    viewport.dispose();
    expect([drawnColor(5, 5), first.disposed]).toEqual([[0, 0, 200], true]);
  });

  it("are restored from a saved game together with their members", () => {
    // The saved drawables get ids around 1000. After the counter is reset, a new sprite must still
    // receive a higher id than the loaded ones, or it would be sorted below them.
    GraphicObject.instanceCount = 1000;
    const viewport = new Viewport();
    const [sprite, gone] = [RED, GREEN].map((color) =>
      createSprite(createStripes(20, 20, color), { viewport }),
    );
    gone.dispose();
    const load = saveObject({ viewport, sprite, gone }, [Graphics.viewport]);
    viewport.dispose();
    // A new start of the game counts from 0 again.
    GraphicObject.instanceCount = 0;
    const loaded = load();
    const later = createSprite(createStripes(20, 20, BLUE));
    expect(drawnColor(5, 5)).toEqual([0, 0, 200]);
    // The disposed sprite is missing here, so loading it does not add it to the scene again.
    expect(Graphics.viewport.objects).toEqual([loaded.viewport, loaded.sprite, later]);
    later.dispose();
    loaded.viewport.dispose();
    expect(Graphics.viewport.objects).toEqual([]);
  });

  it("apply their tone only to what was drawn before them, inside their area", () => {
    const viewport = new Viewport(0, 0, 100, 100);
    viewport.z = 10;
    viewport.tone.set(0, 0, 100, 0);
    fillScreen(GREY);
    // With `z` 20 the member is drawn after its viewport at 10 and keeps its grey, although it
    // belongs to that viewport. The background at 0 is drawn before and gains 100 in blue, without
    // being a member.
    const member = createSprite(createStripes(20, 20, GREY), { viewport, z: 20 });
    expect([drawnColor(50, 50), drawnColor(150, 50), drawnColor(5, 5)]).toEqual([
      [100, 100, 200],
      [100, 100, 100],
      [100, 100, 100],
    ]);
    viewport.visible = false;
    expect(drawnColor(50, 50)).toEqual([100, 100, 100]);
    expect(member.disposed).toBe(false);
  });

  it.each<[string, (viewport: Viewport) => void]>([
    ["tone", ({ tone }) => tone.set(200, 0, 0, 0)],
    ["flash", ({ color }) => color.set(200, 0, 0, 255)],
  ])("fill exactly their area with their %s", (_, tint) => {
    // Without its own texture, the area must not adopt the transparency of the last picture.
    createSprite(createStripes(20, 20, Color.TRANSPARENT));
    tint(new Viewport(100, 300, 60, 20));
    // Over black, the tone adds 200 to red, and the flash with alpha 255 covers everything. Both
    // give exactly `RED`.
    expect(drawnBounds(RED)).toEqual([100, 300, 60, 20]);
  });

  it("zoom about their anchor", () => {
    const viewport = new Viewport();
    Object.assign(viewport, { zoomX: 2, zoomY: 2 });
    viewport.anchor.set(0.5, 0.5);
    viewport.update();
    createSprite(createStripes(20, 20, RED, GREEN), { viewport, x: 630, y: 350 });
    // About the centre (640, 360) the sprite grows from x = 630 to 650 into 620 to 660, and the
    // border between its colours stays at 640.
    expect([drawnColor(636, 359), drawnColor(643, 359)]).toEqual([
      [200, 0, 0],
      [0, 200, 0],
    ]);
  });
});

describe("a repeated picture", () => {
  // The width of 30 pixels is not a power of two, so WebGL 1 cannot repeat the picture itself.
  const stripes = (): Bitmap => createStripes(30, 10, RED, GREEN);

  it("fills the area of a tiling plane and scrolls inside it", () => {
    const plane = Object.assign(new TilingPlane(), {
      bitmap: stripes(),
      rect: new Rect(0, 0, 300, 100),
      x: 10,
    });
    // The picture starts at x = 10 with stripes of 15 pixels. x = 5 shows the end of the copy
    // before it, x = 299 is column 289 - 270 = 19 and thus green, and x = 301 is outside the area.
    expect([drawnColor(5, 5), drawnColor(12, 95), drawnColor(299, 5), drawnColor(301, 5)]).toEqual([
      [0, 200, 0],
      [200, 0, 0],
      [0, 200, 0],
      [0, 0, 0],
    ]);
    plane.zoomX = 0.5;
    // The zoom shortens a copy to 15 pixels but leaves its start at 10. x = 30 is then 5 pixels
    // into the second copy, inside its red stripe of 7.5 pixels.
    expect(drawnColor(30, 5)).toEqual([200, 0, 0]);
  });

  it("repeats only along the enabled axes of a tiling sprite", () => {
    Object.assign(new TilingSprite(), {
      bitmap: stripes(),
      rect: new Rect(100, 100, 300, 100),
      x: 5,
      vertical: false,
    });
    // The last point is 15 pixels below the top of the area. The picture is 10 pixels high and
    // does not repeat downwards, so the screen stays black there.
    expect([drawnColor(102, 105), drawnColor(107, 105), drawnColor(395, 105), drawnColor(107, 115)]).toEqual([
      [0, 200, 0],
      [200, 0, 0],
      [0, 200, 0],
      [0, 0, 0],
    ]);
  });

  it("can be a part of a bitmap, mirrored or masked in each copy", () => {
    const source = createStripes(30, 1, Color.WHITE, Color.WHITE, Color.BLACK);
    const fields = { bitmap: createStripes(30, 10, RED, GREEN, GREY), rect: new Rect(0, 0, 300, 10), x: 5 };
    // The part holds just the green and the grey stripe, so its copies repeat every 20 pixels and
    // red must not appear in the first two rows.
    const part = new Rect(10, 0, 20, 10);
    Object.assign(new TilingSprite(), { ...fields, srcRect: part });
    Object.assign(new TilingSprite(), { ...fields, srcRect: part, mirror: true, oy: -100 });
    Object.assign(new TilingSprite(), { ...fields, mask: Object.assign(new Mask(), { source }), oy: -200 });
    const row = (y: number): number[][] => [2, 7, 17, 27, 37, 47].map((x) => drawnColor(x, y));
    const [red, green, grey, black] = [RED, GREEN, GREY, Color.BLACK].map((color) => [
      color.red,
      color.green,
      color.blue,
    ]);
    expect([row(5), row(105), row(205)]).toEqual([
      [grey, green, grey, green, grey, green],
      [green, grey, green, grey, green, grey],
      [black, red, green, black, red, green],
    ]);
  });
});

describe("a skin", () => {
  it("is drawn as a frame with unstretched corners and an empty middle", () => {
    const skin = new Bitmap(64, 64, 1);
    const parts = [0, 16, 48];
    const colorOf = (column: number, row: number): Color => new Color(100 * column, 100 * row, 50);
    // Each fill of 32 x 32 overwrites the end of the one before, so the parts end up as 0 to 16,
    // 16 to 48 and 48 to 64.
    for (const [column, x] of parts.entries())
      for (const [row, y] of parts.entries()) skin.fillRect(x, y, 32, 32, colorOf(column, row));
    // The zoom doubles the width to 200 and the corners to 32 pixels, while vertically they remain
    // 16. The borders are therefore at 32 and 168 across, and at 16 and 44 down.
    Object.assign(new Frame(), { skin, width: 100, height: 60, zoomX: 2 });
    Graphics.update();
    const snapshot = Graphics.snapshot();
    // Both sides of each border between two parts
    const [columns, rows] = [
      [1, 31, 33, 167, 169, 199],
      [1, 15, 17, 43, 45, 59],
    ];
    for (const [i, x] of columns.entries()) {
      for (const [j, y] of rows.entries()) {
        // Two successive probes lie in the same part, so halving the index gives the column or
        // row: 0 and 1 give 0, 2 and 3 give 1.
        const [column, row] = [Math.floor(i / 2), Math.floor(j / 2)];
        const isInside = column === 1 && row === 1;
        expect(snapshot.getPixel(x, y)).toEqual(isInside ? Color.BLACK : colorOf(column, row));
      }
    }
  });

  it("is drawn as a bar of which only the middle is stretched", () => {
    const skin = createStripes(33, 33, RED);
    // The single green column between two ends of 16 pixels is the part that stretches. On a width
    // of 200 it covers x = 16 to 184.
    skin.fillRect(16, 0, 1, 33, GREEN);
    const bar = Object.assign(new ThreePartImage(), { skin, width: 200, height: 20, orientation: 0 });
    expect([drawnColor(15, 5), drawnColor(17, 5), drawnColor(182, 5), drawnColor(185, 5)]).toEqual([
      [200, 0, 0],
      [0, 200, 0],
      [0, 200, 0],
      [200, 0, 0],
    ]);
    // The assigned height of 20 is raised to 33, the side length of the skin.
    expect(bar.height).toBe(33);
  });
});
