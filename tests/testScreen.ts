import { registerClasses } from "../src/catalogue";
import { createServices } from "../src/createServices";
import { Bitmap } from "../src/engine/graphics/Bitmap";
import { Effect } from "../src/engine/graphics/Effect";
import type { Color } from "../src/engine/platform/Color";
import { Fonts } from "../src/runtime/Fonts";
import { Graphics, ResourceManager } from "../src/services";

/** Opens an empty screen in the page, with fresh managers but without a game. */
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

/** Files a picture under a path, as if it had been loaded: vertical stripes of these colours. */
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

/** Draws a frame and tells the colour that stands at a point of the screen, as red, green, blue. */
export function drawnColor(x: number, y: number): number[] {
  Graphics.update();
  const { red, green, blue } = Graphics.snapshot().getPixel(x, y);
  return [red, green, blue];
}
