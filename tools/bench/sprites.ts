/*
 * Measures how long the engine needs for a frame, and compares it with the same sprites on the
 * screen from `createPlainScreen`. Everything runs once from top to bottom while the script loads:
 * first the engine's screen, then the bitmaps, then the plain screen, which copies these bitmaps.
 * The sprites have plain twins, and both sides go through `measureAndPrint` for moving, mixed,
 * still and redrawn scenes. The last part times the text renderer alone. The results go to the
 * console.
 */
import { Bitmap } from "../../src/engine/graphics/Bitmap";
import { Effect } from "../../src/engine/graphics/Effect";
import { TextureFilter } from "../../src/engine/graphics/enumerations";
import { Font } from "../../src/engine/graphics/Font";
import { Graphics_OpenGL } from "../../src/engine/graphics/Graphics_OpenGL";
import { gl } from "../../src/engine/graphics/gpu";
import { Sprite } from "../../src/engine/graphics/Sprite";
import { Texture2D } from "../../src/engine/graphics/Texture2D";
import { Color } from "../../src/engine/platform/Color";
import { Rect } from "../../src/engine/platform/Rect";
import { Graphics, provide } from "../../src/services";
import { Component_TextRenderer } from "../../src/text/Component_TextRenderer";
import { createPlainScreen, type PlainSprite } from "./plainSprites";

const SIDE = 64;
/**
 * One measurement draws 15 × 10 = 150 frames, and moving sprites continue from round to round.
 */
const ROUNDS = 15;
const FRAMES_PER_ROUND = 10;

function createEngineScreen(): void {
  provide({ $PARAMS: { platform: {} }, LanguageManager: { language: null } } as never);
  Texture2D.filter = TextureFilter.LINEAR;
  for (const name of ["lod_blur", "pixelate"]) Effect.registerEffect(Effect.fragmentShaderInfos[name]);
  new Graphics_OpenGL().initialize(1280, 720);
}

/** Returns the milliseconds per frame in the fastest round, without the GPU's work (`script`) and with it (`drawn`). */
function measureFrameTime(draw: () => void, finish: () => void): { script: number; drawn: number } {
  // The fastest round counts, because other work on the machine can only make a round slower.
  let [script, drawn] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < ROUNDS; round++) {
    // Waits for drawing left over from earlier, which would otherwise count towards this round.
    finish();
    const start = performance.now();
    for (let frame = 0; frame < FRAMES_PER_ROUND; frame++) draw();
    // Taken before `finish`, so it covers only the script. `drawn` uses the same start and
    // includes this time: if 10 frames take 20 ms to submit and are finished after 50 ms, the
    // results are 2 and 5 ms.
    script = Math.min(script, (performance.now() - start) / FRAMES_PER_ROUND);
    finish();
    drawn = Math.min(drawn, (performance.now() - start) / FRAMES_PER_ROUND);
  }
  return { script, drawn };
}

/**
 * Measures the engine first, then the plain screen, each with a `finish` for its own WebGL
 * context. Uses the constant `plainScreen` from further down, so calls before its declaration
 * would throw an error.
 */
function measureAndPrint(name: string, drawOurs: () => void, drawPlain: () => void): void {
  const pixel = new Uint8Array(4);
  const results = {
    ours: measureFrameTime(drawOurs, () => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel)),
    plain: measureFrameTime(drawPlain, () => plainScreen.finish()),
  };
  const columns = Object.entries(results).map(
    ([who, { script, drawn }]) => `${who}: script ${script.toFixed(3)} ms, drawn ${drawn.toFixed(1)} ms`,
  );
  console.log(`${name.padEnd(14)} ${columns.join("   ")}`);
}

function createTestBitmap(width: number, height: number, hue: number): Bitmap {
  const bitmap = new Bitmap(width, height, 1);
  const { r, g, b } = Color.hslToRgb(hue, 0.7, 0.5);
  bitmap.gradientFillRect({ x: 0, y: 0, width, height }, new Color(r, g, b), new Color(255, 255, 255), true);
  return bitmap;
}

function createSprite(bitmap: Bitmap, x: number, y: number): Sprite {
  const sprite = new Sprite();
  sprite.bitmap = bitmap;
  sprite.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  sprite.x = x;
  sprite.y = y;
  sprite.anchor.set(0.5, 0.5);
  return sprite;
}

/**
 * Copies the current values. A twin does not follow its sprite afterwards, so every later change
 * must be made to both. The sprite must already have its bitmap.
 */
function toPlainSprite(sprite: Sprite, picture: number): PlainSprite {
  const { x, y, opacity, angle } = sprite;
  return { picture, x, y, width: sprite.bitmap!.width, height: sprite.bitmap!.height, angle, opacity };
}

createEngineScreen();
const pictures = [0, 90, 180, 270].map((hue) => createTestBitmap(SIDE, SIDE, hue));
const scenery = [
  createTestBitmap(1280, 720, 30),
  ...[10, 110, 210, 310].map((hue) => createTestBitmap(420, 690, hue)),
  createTestBitmap(1100, 200, 60),
];
// The text must be drawn before `createPlainScreen` copies the canvases into textures, or the
// plain scene would lack it.
scenery[5].font = new Font("sans-serif", 24);
scenery[5].drawText(20, 20, 1000, 40, "Good morning, brother.");
/**
 * The order determines the picture numbers of the twins: 0 to 3 for `pictures`, 4 to 9 for
 * `scenery`.
 */
const plainScreen = createPlainScreen(
  [...pictures, ...scenery].map((bitmap) => bitmap.image as HTMLCanvasElement),
);

// The counts must stay within the 8192 sprites for which the plain screen has room.
for (const count of [100, 1000, 5000]) {
  // Equal pictures follow each other: with 100 sprites, the first 25 get picture 0, the next 25
  // picture 1. The plain screen thus needs only four draw calls.
  const sprites = Array.from({ length: count }, (_, index) => {
    const sprite = createSprite(
      pictures[Math.floor((index * 4) / count)],
      (index * 37) % 1200,
      (index * 91) % 640,
    );
    // Set before the twins are made, because `toPlainSprite` copies the opacity.
    sprite.opacity = 128;
    return sprite;
  });
  const twins = sprites.map((sprite, index) => toPlainSprite(sprite, Math.floor((index * 4) / count)));
  // Used for sprites and twins alike, so both sides move in the same way and spend the same effort
  // on it. After x = 1199 comes 0.
  const moveAndRotate = (sprite: Sprite | PlainSprite): void => {
    sprite.x = (sprite.x + 1) % 1200;
    sprite.angle += 1;
  };
  const drawNextFrame = (): void => {
    for (const sprite of sprites) {
      moveAndRotate(sprite);
      sprite.update();
    }
    Graphics.update();
  };
  const drawNextPlainFrame = (): void => {
    for (const twin of twins) moveAndRotate(twin);
    plainScreen.draw(twins);
  };
  measureAndPrint(`${count} sprites`, drawNextFrame, drawNextPlainFrame);
  // Now neighbours always differ in their picture, so the plain screen needs one draw call per
  // sprite. The source rectangles remain valid, because all four pictures have the same size.
  for (const [index, sprite] of sprites.entries()) {
    sprite.bitmap = pictures[index % 4];
    twins[index].picture = index % 4;
  }
  measureAndPrint(`${count} mixed`, drawNextFrame, drawNextPlainFrame);
  // Otherwise these sprites would still exist during the following measurements.
  for (const sprite of sprites) sprite.dispose();
}

/**
 * The background is at 0, the next four pictures at x = 190, 340, 490 and 640, and the one with
 * the text at 790, 500.
 */
const still = scenery.map((bitmap, index) =>
  createSprite(bitmap, index === 0 ? 0 : 40 + index * 150, index === 5 ? 500 : 0),
);
/**
 * The scenery follows the four small pictures in the plain screen's list, hence the 4.
 */
const stillTwins = still.map((sprite, index) => toPlainSprite(sprite, 4 + index));
const drawStillScene = (): void => {
  for (const sprite of still) sprite.update();
  Graphics.update();
};
measureAndPrint("still scene", drawStillScene, () => plainScreen.draw(stillTwins));
measureAndPrint(
  "redrawn scene",
  () => {
    // The only difference from the still scene: the engine finds a changed upload counter in each
    // frame. The plain screen does the same work in both cases.
    Texture2D.uploads++;
    drawStillScene();
  },
  () => plainScreen.draw(stillTwins),
);

/**
 * One copy has 93 characters, so four are needed for the 300 that are drawn below.
 */
const text =
  "Kata Mama, biar orang kira ada laki-laki di rumah. Besok aku masuk SMA, dan aku belum tidur. ".repeat(4);
const textBitmap = new Bitmap(700, 300);
textBitmap.font = new Font("sans-serif", 24);
const renderer = new Component_TextRenderer();
renderer.object = {
  font: textBitmap.font,
  bitmap: textBitmap,
  dstRect: new Rect(0, 0, 700, 300),
} as unknown as typeof renderer.object;
const textTime = measureFrameTime(
  () => {
    // Each call starts with an empty bitmap, so that texts do not pile up on each other.
    textBitmap.clear();
    renderer.drawFormattedText(0, 0, 0, 0, text.slice(0, 300), true);
  },
  () => textBitmap.getPixel(0, 0),
);
console.log(`300 characters laid out and drawn: ${textTime.script.toFixed(2)} ms`);
