import { registerClasses } from "../src/catalogue";
import { createServices } from "../src/createServices";
import { Bitmap } from "../src/engine/graphics/Bitmap";
import { Effect } from "../src/engine/graphics/Effect";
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
  document.body.replaceChildren();
  Graphics.initialize(width, height);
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

/** Draws a frame and returns the red, green and blue of the pixel at a point of the screen. */
export function drawnColor(x: number, y: number): number[] {
  Graphics.update();
  const { red, green, blue } = Graphics.snapshot().getPixel(x, y);
  return [red, green, blue];
}
