/*
 * Draws scenes with the graphics classes in a real browser and hands each to `expectScreenshot`
 * under its own name. The scenes are built from painted bitmaps, so apart from the font they need
 * no image files. Each test starts with a newly opened test screen, puts objects on it by
 * constructing them, and takes the screenshot last. `createSprite` and `createMask` fill in what
 * the scenes have in common.
 */
import { beforeEach, it } from "vitest";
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
import { expectScreenshot } from "../testScreenshot";
import { paintFigure, paintLandscape, paintMask, paintSkin } from "./paintedPictures";

const paintEvening = () =>
  paintLandscape(new Color(60, 60, 130), new Color(250, 150, 110), "rgb(50, 80, 70)");
const paintWinter = () =>
  paintLandscape(new Color(120, 170, 220), new Color(230, 240, 250), "rgb(240, 245, 255)");

beforeEach(async () => {
  await page.viewport(640, 360);
  openTestScreen(640, 360);
});

/**
 * `fields` is assigned last, so a test can replace even the bitmap or the source rectangle. By
 * default, the sprite shows its whole bitmap.
 */
function createSprite(bitmap: Bitmap, fields: Partial<Sprite> = {}): Sprite {
  return Object.assign(
    new Sprite(),
    { bitmap, srcRect: new Rect(0, 0, bitmap.width, bitmap.height) },
    fields,
  );
}

function createMask(type: number, fields: Partial<Mask>): Mask {
  return Object.assign(new Mask({ type }), { source: paintMask() }, fields);
}

it("sprites are drawn mirrored, faded, tinted, blended, masked, clipped, rotated and resized", async () => {
  createSprite(paintEvening());
  // All variants share this one bitmap, so their differences come from the fields of the sprites
  // alone.
  const figure = paintFigure();
  const variants: Partial<Sprite>[] = [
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
  for (const [index, fields] of variants.entries()) {
    // Two rows of six: index 7 stands at x = 10 + 1 * 104 = 114 and y = 165. The `clipRect` at
    // index 9 is chosen for a sprite at x = 322, so a variant inserted before it would move the
    // sprite but not the rectangle.
    const sprite = createSprite(figure, { x: 10 + (index % 6) * 104, y: index < 6 ? -10 : 165, ...fields });
    sprite.anchor.set(0.5, 0.5);
  }
  await expectScreenshot("looks");
});

it("frames and bars stretch their skin, a plane repeats its picture, and viewports apply a tone and an effect", async () => {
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
  // The figure is 80 pixels wide and covers x from 440 to 520. It thus reaches into both
  // viewports, of which the first ends at 460 and the second begins at 480.
  createSprite(paintFigure(), { x: 440, y: 60 });
  await expectScreenshot("areas");
});

it("text is drawn with every style and alignment, and squeezed if it is too long", async () => {
  // The font must be loaded and added before drawing, or the browser would use another one. Its
  // name has to match the one given to `Font` below.
  await new FontFace("Rubik", "url(/resources/Graphics/Fonts/Rubik-Regular.woff)").load().then((face) => {
    document.fonts.add(face);
  });
  const bitmap = new Bitmap(640, 360);
  bitmap.fillRect(0, 0, 640, 360, new Color(70, 90, 120));
  // Six rows of 60 pixels fill the height of 360 exactly, so a seventh sample would need lower
  // rows.
  const samples: [text: string, align: number, style: Partial<Font>][] = [
    ["Plain, at the left", TextAlignment.LEFT, {}],
    ["Outlined", TextAlignment.CENTER, { border: true, borderSize: 6 }],
    ["Shadow", TextAlignment.RIGHT, { shadow: true, shadowOffsetX: 4, shadowOffsetY: 4 }],
    ["Bold and Underlined", TextAlignment.LEFT, { bold: true, underline: true }],
    ["Small Caps, struck", TextAlignment.CENTER, { smallCaps: true, strikeThrough: true }],
    ["Squeezed into a box that is far too narrow", TextAlignment.LEFT, { italic: true }],
  ];
  for (const [row, [text, align, style]] of samples.entries()) {
    // Each row gets a new font, so that no style carries over to the next.
    bitmap.font = Object.assign(new Font("Rubik", 44), style);
    bitmap.drawText(20, 60 * row, 600, 60, text, align);
  }
  createSprite(bitmap);
  await expectScreenshot("text");
});

it("a transition first shows the new screen where the mask is dark", async () => {
  const old = createSprite(paintEvening());
  // The order matters: the evening has to be frozen while its sprite still exists, and the winter
  // may be added only afterwards, or it would belong to the old picture.
  Graphics.freeze();
  old.dispose();
  createSprite(paintWinter());
  // The mask runs from black at the left to white at the right, so the winter appears from the
  // left.
  Graphics.transition(4, paintMask(), 80);
  await expectScreenshot("transition");
});
