/*
 * Draws a tiled picture with a tone and an effect while requests for WebGL 2 fail, then checks the
 * colours of three pixels.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { drawnColor, openTestScreen } from "../../../tests/testScreen";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Bitmap } from "./Bitmap";
import { gl } from "./gpu";
import { TilingPlane } from "./TilingPlane";
import { Viewport } from "./Viewport";

beforeEach(() => {
  // Taken before the spy is set, since the mock would otherwise call itself endlessly.
  const { getContext } = HTMLCanvasElement.prototype;
  vi.spyOn(HTMLCanvasElement.prototype, "getContext").mockImplementation(function (
    this: HTMLCanvasElement,
    kind: string,
    options?: object,
  ) {
    return kind === "webgl2" ? null : getContext.call(this, kind, options);
  } as typeof getContext);
  openTestScreen();
});

it("repeated pictures, tones and effects are drawn on a device that has only WebGL 1", () => {
  expect(gl).not.toBeInstanceOf(WebGL2RenderingContext);
  const bitmap = new Bitmap(30, 10, 1);
  bitmap.fillRect(0, 0, 15, 10, new Color(100, 0, 0));
  bitmap.fillRect(15, 0, 15, 10, new Color(0, 100, 0));
  Object.assign(new TilingPlane(), { bitmap, rect: new Rect(0, 0, 300, 100) });
  const viewport = new Viewport(0, 0, 1280, 720);
  viewport.tone.set(0, 0, 50, 0);
  viewport.effects.pixelate.enabled = true;
  // The 30 pixel wide tile repeats: 65 falls on 5, in its red half, and 85 on 25, in its green
  // half. At 400 the 300 pixel wide plane has ended, which leaves only the tone's 50 blue.
  expect([drawnColor(65, 5), drawnColor(85, 5), drawnColor(400, 5)]).toEqual([
    [100, 0, 50],
    [0, 100, 50],
    [0, 0, 50],
  ]);
});
