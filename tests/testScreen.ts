import { registerClasses } from "../src/catalogue";
import { createServices } from "../src/createServices";
import { Bitmap } from "../src/engine/graphics/Bitmap";
import { Effect } from "../src/engine/graphics/Effect";
import { gl } from "../src/engine/graphics/gpu";
import { Texture2D } from "../src/engine/graphics/Texture2D";
import type { Color } from "../src/engine/platform/Color";
import { Fonts } from "../src/runtime/Fonts";
import { Graphics, ResourceManager } from "../src/services";

/** Opens an empty screen with new managers, but without a game. */
export function openTestScreen(width = 1280, height = 720): void {
  registerClasses();
  createServices();
  for (const name of ["lod_blur", "pixelate"]) {
    if (!Effect.fragmentShaderInfos[name].id) Effect.registerEffect(Effect.fragmentShaderInfos[name]);
  }
  // All tests of a file share the first test's canvas, because creating a GPU context is slow.
  document.body.replaceChildren(...document.querySelectorAll("#screen"));
  Graphics.initialize(width, height);
  Graphics.canvas.id = "screen";
  Fonts.initialize();
}

/**
 * Creates a picture of vertical stripes, and registers it with `ResourceManager` as if it had been loaded from `path`.
 */
export function addTestPicture(path: string, width: number, height: number, colors: Color[]): Bitmap {
  const bitmap = new Bitmap(width, height, 1);
  const stripe = width / colors.length;
  colors.forEach((color, index) => {
    bitmap.fillRect(index * stripe, 0, stripe, height, color);
  });
  bitmap.filePath = path;
  ResourceManager.resourcesByPath[path] = bitmap;
  return bitmap;
}

/** Draws a frame and returns the red, green, blue and alpha of the pixels in an area. The bottom row is first. */
function drawAndRead(x: number, y: number, width: number, height: number): Uint8Array {
  Graphics.update();
  const texture = new Texture2D(Graphics.width, Graphics.height);
  Graphics.setRenderTarget(texture);
  Graphics.renderer.redrawLastFrame();
  const pixels = new Uint8Array(4 * width * height);
  gl.readPixels(x, Graphics.height - y - height, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
  texture.dispose();
  return pixels;
}

/** Draws a frame and returns the red, green and blue of the pixel at a point of the screen. */
export function drawnColor(x: number, y: number): number[] {
  return [...drawAndRead(x, y, 1, 1).subarray(0, 3)];
}

/**
 * Draws a frame and returns the rectangle around all pixels of roughly this colour, as [x, y, width, height], or null
 * if there are none. The result shows movement, size, rotation and clipping along both axes.
 */
export function drawnBounds({ red, green, blue }: Color): number[] | null {
  const { width, height } = Graphics;
  const pixels = drawAndRead(0, 0, width, height);
  const isNear = (value: number, expected: number): boolean => Math.abs(value - expected) < 100;
  let [left, top, right, bottom] = [width, height, -1, -1];
  for (let y = height - 1, index = 0; y >= 0; y--) {
    for (let x = 0; x < width; x++, index += 4) {
      if (
        !isNear(pixels[index], red) ||
        !isNear(pixels[index + 1], green) ||
        !isNear(pixels[index + 2], blue)
      )
        continue;
      left = Math.min(left, x);
      right = Math.max(right, x);
      bottom = Math.max(bottom, y);
      top = y;
    }
  }
  return right < 0 ? null : [left, top, right - left + 1, bottom - top + 1];
}

/**
 * Paints a quarter of a bitmap in each colour: top left, top right, bottom left, bottom right. Unlike stripes, quarters
 * show whether a picture is moved or cropped vertically.
 */
export function paintQuarters(bitmap: Bitmap, colors: Color[]): Bitmap {
  const [width, height] = [bitmap.width / 2, bitmap.height / 2];
  for (const [index, color] of colors.entries())
    bitmap.fillRect((index % 2) * width, Math.floor(index / 2) * height, width, height, color);
  return bitmap;
}
