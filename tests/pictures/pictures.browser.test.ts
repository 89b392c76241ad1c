import { beforeEach, expect, it } from "vitest";
import { page } from "vitest/browser";
import { Bitmap } from "../../src/engine/graphics/Bitmap";
import { BlendMode, MaskingType, TextAlignment } from "../../src/engine/graphics/enumerations";
import { Font } from "../../src/engine/graphics/Font";
import { Frame } from "../../src/engine/graphics/Frame";
import { Mask } from "../../src/engine/graphics/Mask";
import { Sprite } from "../../src/engine/graphics/Sprite";
import { ThreePartImage } from "../../src/engine/graphics/ThreePartImage";
import { TilingPlane } from "../../src/engine/graphics/TilingPlane";
import { Viewport } from "../../src/engine/graphics/Viewport";
import { Color } from "../../src/engine/platform/Color";
import { Rect } from "../../src/engine/platform/Rect";
import { Tone } from "../../src/engine/platform/Tone";
import { Graphics } from "../../src/services";
import { openTestScreen } from "../testScreen";
import { paintFigure, paintLandscape, paintMask, paintSkin } from "./paintedPictures";

const paintEvening = () =>
  paintLandscape(new Color(60, 60, 130), new Color(250, 150, 110), "rgb(50, 80, 70)");
const paintWinter = () =>
  paintLandscape(new Color(120, 170, 220), new Color(230, 240, 250), "rgb(240, 245, 255)");

beforeEach(async () => {
  await page.viewport(640, 360);
  openTestScreen(640, 360);
});

function createSprite(bitmap: Bitmap, look: Partial<Sprite> = {}): Sprite {
  return Object.assign(new Sprite(), { bitmap, srcRect: new Rect(0, 0, bitmap.width, bitmap.height) }, look);
}

/**
 * Draws a frame and compares it with the reference beside this file, one for each ratio of pixels.
 * `npx vitest run tests/pictures -u` draws the references anew; somebody looks at them before they are kept.
 */
async function expectScreenshot(name: string): Promise<void> {
  Graphics.update();
  const reference = devicePixelRatio === 1 ? name : `${name}-at-${devicePixelRatio * 100}`;
  await expect(page.elementLocator(Graphics.canvas)).toMatchScreenshot(reference, {
    comparatorName: "pixelmatch",
    // However long a busy machine takes to photograph a page.
    timeout: 0,
    comparatorOptions: { threshold: 0.1, allowedMismatchedPixelRatio: 0.002 },
  });
}

function createMask(type: number, numbers: Partial<Mask>): Mask {
  return Object.assign(new Mask({ type }), { source: paintMask() }, numbers);
}

it("draws every look of a picture", async () => {
  createSprite(paintEvening());
  const figure = paintFigure();
  const looks: Partial<Sprite>[] = [
    { mirror: true },
    { opacity: 128 },
    { tone: new Tone(-40, 0, 60, 0) },
    { tone: new Tone(0, 0, 0, 255) },
    { color: new Color(40, 160, 80, 150) },
    { blendingMode: BlendMode.ADDITIVE },
    { blendingMode: BlendMode.SUBTRACTIVE },
    { mask: createMask(MaskingType.STATIC, {}) },
    { mask: createMask(MaskingType.DYNAMIC, { value: 90, vague: 60 }) },
    { clipRect: new Rect(330, 200, 40, 100) },
    { angle: 30, zoomX: 0.7, zoomY: 0.7 },
    { width: 70, height: 90 },
  ];
  for (const [place, look] of looks.entries()) {
    const sprite = createSprite(figure, { x: 10 + (place % 6) * 104, y: place < 6 ? -10 : 165, ...look });
    sprite.anchor.set(0.5, 0.5);
  }
  await expectScreenshot("looks");
});

it("draws skins, repeated pictures, and areas seen through a tone or an effect", async () => {
  createSprite(paintWinter());
  Object.assign(new TilingPlane(), { bitmap: paintFigure(), rect: new Rect(0, 250, 640, 110), x: 20, y: 15 });
  const skin = paintSkin();
  Object.assign(new Frame(), { skin, x: 30, y: 30, width: 260, height: 130 });
  Object.assign(new ThreePartImage(), {
    skin,
    x: 60,
    y: 190,
    width: 200,
    height: 48,
    orientation: 0,
    middlePartSize: 16,
  });
  const toned = new Viewport(330, 20, 130, 300);
  toned.tone.set(60, -20, -60, 0);
  const coarse = new Viewport(480, 20, 130, 300);
  Object.assign(coarse.effects.pixelate, { enabled: true, width: 10, height: 10 });
  coarse.color.set(255, 255, 255, 60);
  createSprite(paintFigure(), { x: 440, y: 60 });
  await expectScreenshot("areas");
});

it("writes text", async () => {
  await new FontFace("Rubik", "url(/resources/Graphics/Fonts/Rubik-Regular.woff)").load().then((face) => {
    document.fonts.add(face);
  });
  const bitmap = new Bitmap(640, 360);
  bitmap.fillRect(0, 0, 640, 360, new Color(70, 90, 120));
  const looks: [text: string, align: number, look: Partial<Font>][] = [
    ["Plain, at the left", TextAlignment.LEFT, {}],
    ["Outlined", TextAlignment.CENTER, { border: true, borderSize: 6 }],
    ["Shadow", TextAlignment.RIGHT, { shadow: true, shadowOffsetX: 4, shadowOffsetY: 4 }],
    ["Bold and Underlined", TextAlignment.LEFT, { bold: true, underline: true }],
    ["Small Caps, struck", TextAlignment.CENTER, { smallCaps: true, strikeThrough: true }],
    ["Squeezed into a box that is far too narrow", TextAlignment.LEFT, { italic: true }],
  ];
  for (const [row, [text, align, look]] of looks.entries()) {
    bitmap.font = Object.assign(new Font("Rubik", 44), look);
    bitmap.drawText(20, 60 * row, 600, 60, text, align);
  }
  createSprite(bitmap);
  await expectScreenshot("text");
});

it("gives way to the next picture where the mask is dark", async () => {
  const old = createSprite(paintEvening());
  Graphics.freeze();
  old.dispose();
  createSprite(paintWinter());
  Graphics.transition(4, paintMask(), 80);
  await expectScreenshot("transition");
});
