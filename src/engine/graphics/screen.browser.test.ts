/*
 * Draws one coloured sprite on a 1280 x 720 screen and reads pixels back from a snapshot to check
 * its colour and its exact edges.
 */
import { beforeAll, describe, expect, it } from "vitest";
import { Graphics, provide } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Bitmap } from "./Bitmap";
import { Graphics_OpenGL } from "./Graphics_OpenGL";
import { Sprite } from "./Sprite";

beforeAll(() => {
  // Provided before the graphics object is created and initialized in the next line.
  provide({ $PARAMS: { platform: {} } as never });
  new Graphics_OpenGL().initialize(1280, 720);
});

describe("the screen", () => {
  it("shows a sprite", () => {
    const bitmap = new Bitmap(100, 50);
    bitmap.fillRect(0, 0, 100, 50, new Color(200, 100, 50, 255));
    const sprite = new Sprite();
    sprite.bitmap = bitmap;
    sprite.srcRect = new Rect(0, 0, 100, 50);
    sprite.x = 10;
    sprite.y = 20;
    Graphics.update();
    const shot = Graphics.snapshot();
    // The sprite covers x from 10 to 10 + 100 - 1 = 109 and y from 20 to 69, so x = 9 and x = 110
    // lie just outside.
    expect(shot.getPixel(10, 20)).toMatchObject({ red: 200, green: 100, blue: 50, alpha: 255 });
    expect(shot.getPixel(9, 20)).toMatchObject({ red: 0 });
    expect(shot.getPixel(109, 69)).toMatchObject({ red: 200 });
    expect(shot.getPixel(110, 69)).toMatchObject({ red: 0 });
  });
});
