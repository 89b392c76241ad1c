import { registerClasses } from "../src/catalogue";
import { Component_EventEmitter } from "../src/components/Component_EventEmitter";
import { Bitmap } from "../src/engine/graphics/Bitmap";
import { Effect } from "../src/engine/graphics/Effect";
import { Graphics_OpenGL } from "../src/engine/graphics/Graphics_OpenGL";
import type { Color } from "../src/engine/platform/Color";
import { Input } from "../src/engine/platform/Input";
import { AudioManager } from "../src/runtime/AudioManager";
import { createParameters } from "../src/runtime/parameters";
import { ResourceManager as ResourceManagerType } from "../src/runtime/ResourceManager";
import { createSettings } from "../src/runtime/settings";
import { VariableStore } from "../src/runtime/VariableStore";
import { Graphics, provide, ResourceManager, type Services } from "../src/services";

/** Opens an empty screen of 1280 × 720 pixels in the page, with fresh managers but without a game. */
export function openTestScreen(): void {
  registerClasses();
  provide({
    $PARAMS: createParameters(),
    Input: new Input(),
    GlobalEventManager: new Component_EventEmitter(),
    ResourceManager: new ResourceManagerType(),
    AudioManager: new AudioManager(),
    Graphics: new Graphics_OpenGL(),
    GameManager: {
      settings: createSettings(),
      tempSettings: { skip: false, skipTime: 5 },
      variableStore: new VariableStore(),
    } as Services["GameManager"],
  });
  for (const name of ["lod_blur", "pixelate"]) {
    if (!Effect.fragmentShaderInfos[name].id) Effect.registerEffect(Effect.fragmentShaderInfos[name]);
  }
  document.body.replaceChildren();
  Graphics.initialize(1280, 720);
}

/** Files a picture under a path, as if it had been loaded: vertical stripes of these colours. */
export function createTestPicture(path: string, width: number, height: number, colors: Color[]): Bitmap {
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
