/*
 * Runs the screen on a real WebGL context and checks what reaches the canvas. The tests put
 * sprites into the root viewport, drive frames by hand through `Graphics.update`, and then either
 * read pixels back or spy on `gl` to count draw calls and uploads. `Graphics` and `gl` are shared
 * module state, so a new screen is opened before each test. The order of calls matters throughout:
 * a change to a sprite or bitmap reaches the canvas with a later update, and several tests look at
 * the state between the two.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { drawnColor, openTestScreen } from "../../../tests/testScreen";
import { until } from "../../../tests/until";
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Bitmap } from "./Bitmap";
import { GpuBuffer } from "./GpuBuffer";
import { gl } from "./gpu";
import { Sprite } from "./Sprite";
import { Texture2D } from "./Texture2D";

const RED = [200, 0, 0];
const BLUE = [0, 0, 200];
const BLACK = [0, 0, 0];

/**
 * The sprite needs no explicit adding, because a drawable created without a viewport joins the
 * root viewport. The default size covers the whole 1280 by 720 screen, so a test can probe any
 * position. The third `Bitmap` argument stores one pixel per game pixel, whatever the ratio of the
 * canvas.
 */
function addColoredSprite([red, green, blue]: number[], width = 1280, height = 720): Sprite {
  const sprite = new Sprite();
  const bitmap = new Bitmap(width, height, 1);
  bitmap.fillRect(0, 0, width, height, new Color(red, green, blue));
  sprite.bitmap = bitmap;
  sprite.srcRect = new Rect(0, 0, width, height);
  return sprite;
}

/** Simulates a device that takes the GPU context away and restores it. */
async function loseAndRestoreContext(): Promise<void> {
  const { canvas } = Graphics;
  const extension = gl.getExtension("WEBGL_lose_context")!;
  extension.loseContext();
  // The event arrives asynchronously, so a listener added after `loseContext` still receives it.
  // The screen registered its own listener earlier, so the canvas is already hidden when the
  // promise resolves.
  await new Promise((resolve) => canvas.addEventListener("webglcontextlost", resolve, { once: true }));
  expect(canvas.style.visibility).toBe("hidden");
  // With a lost context, `update` must return early without throwing.
  Graphics.update();
  // Browsers only restore a context after the event that reports its loss.
  setTimeout(() => extension.restoreContext());
  await new Promise((resolve) => canvas.addEventListener("webglcontextrestored", resolve, { once: true }));
  expect(canvas.style.visibility).toBe("");
}

beforeEach(() => openTestScreen());

describe("the canvas", () => {
  // In the second case, the width limits the scale to 1000 / 1280 = 0.78125. The image is then
  // 562.5 pixels high, which leaves 218.75 above it, and the corner is at 218. The ratio would be
  // below 1 and is raised to 1. In the third case, the smaller factor, 0.72, decides: 1 / 0.72 is
  // about 1.389.
  it.each([
    { window: [1920, 1080], keepRatio: true, corner: [0, 0], pixels: [1 / 1.5, 1 / 1.5], ratio: 1.5 },
    { window: [1000, 1000], keepRatio: true, corner: [0, 218], pixels: [1.28, 1.28], ratio: 1 },
    { window: [1000, 1000], keepRatio: false, corner: [0, 0], pixels: [1.28, 0.72], ratio: 1000 / 720 },
    { window: [2400, 1080], keepRatio: true, corner: [240, 0], pixels: [1 / 1.5, 1 / 1.5], ratio: 1.5 },
  ])(
    "is fitted into a window of $window pixels with keepRatio $keepRatio",
    ({ window: [width, height], keepRatio, ...expected }) => {
      Graphics.keepRatio = keepRatio;
      Graphics.onResize(width, height);
      expect([Graphics.x, Graphics.y]).toEqual(expected.corner);
      expect(Graphics.scaleFactorX).toBeCloseTo(expected.pixels[0]);
      expect(Graphics.scaleFactorY).toBeCloseTo(expected.pixels[1]);
      // The ratio is only approximate, because it is rounded to give a whole canvas width: 1280 *
      // 1000 / 720 becomes 1778, and 1778 / 1280 is 1.3891 instead of 1.3889.
      expect(Graphics.pixelRatio).toBeCloseTo(expected.ratio, 3);
      const { canvas } = Graphics;
      expect([canvas.width, canvas.height]).toEqual(
        [1280, 720].map((side) => Math.round(side * expected.ratio)),
      );
    },
  );

  it("is fitted again when the page changes its size without a `resize` event", async () => {
    const resize = vi.spyOn(Graphics, "onResize");
    // A `ResizeObserver` also reports once when it starts observing. That first call must be over
    // and cleared, or it would be mistaken for a reaction to the new height.
    await until(() => resize.mock.calls.length > 0);
    resize.mockClear();
    document.documentElement.style.height = "300px";
    await until(() => resize.mock.calls.length > 0);
    document.documentElement.style.height = "";
  });

  it("shows each stored pixel of a text as one device pixel", () => {
    Graphics.onResize(1920, 1080);
    const text = new Bitmap(100, 50);
    const sprite = new Sprite();
    sprite.bitmap = text;
    sprite.srcRect = new Rect(0, 0, 100, 50);
    // At a ratio of 1.5, 11 game pixels are 16.5 device pixels, so the sprite's edge falls between
    // two pixels. The expected row shows it moved to 17, with the line at 18.
    sprite.x = 11;
    // At 1.5 device pixels per game pixel, paints a line one device pixel wide, one device pixel from the left edge.
    text.fillRect(2 / 3, 0, 2 / 3, 50, new Color(255, 255, 255));
    Graphics.update();
    const row = new Uint8Array(4 * 4);
    // `readPixels` counts rows from the bottom: row 1060 of 1080 is near the top, inside the
    // sprite. The indices 0, 4 and 8 are the red values of the pixels 17, 18 and 19. A blurred
    // line would give values between 0 and 255.
    gl.readPixels(17, 1060, 4, 1, gl.RGBA, gl.UNSIGNED_BYTE, row);
    expect([row[0], row[4], row[8]]).toEqual([0, 255, 0]);
  });
});

it("a painted mouse pointer keeps its size and its hot spot", async () => {
  Graphics.onResize(2560, 1440);
  const bitmap = new Bitmap(32, 24);
  bitmap.fillRect(0, 0, 32, 24, Color.WHITE);
  Graphics.setCursorBitmap(bitmap, 8, 4);
  // The browser returns the style with quotes around the address, although `setCursorBitmap`
  // writes none.
  const [, address = "", ...tip] = /^url\("(.*)"\) (\d+) (\d+)/.exec(Graphics.canvas.style.cursor) ?? [];
  const image = new Image();
  image.src = address;
  await image.decode();
  expect([image.width, image.height, ...tip]).toEqual([32, 24, "8", "4"]);
});

describe("the GPU", () => {
  it("draws an unchanged scene only once, and again when a text in it changes", () => {
    const sprite = addColoredSprite(RED);
    Graphics.update();
    const draw = vi.spyOn(gl, "drawElements");
    const upload = vi.spyOn(gl, "texSubImage2D");
    Graphics.update();
    Graphics.update();
    expect(draw).not.toHaveBeenCalled();
    (sprite.bitmap as Bitmap).drawText(0, 0, 400, 40, "Halo");
    Graphics.update();
    // The single `texSubImage2D` call shows that the text was written into its existing texture.
    expect([draw.mock.calls.length, upload.mock.calls.length]).toEqual([1, 1]);
  });

  // Both changes end in `redraw`, which makes the next `update` draw even though neither the scene
  // nor a texture has changed.
  it.each<[string, () => void]>([
    ["the canvas gets another size", () => Graphics.onResize(1920, 1080)],
    ["the page was hidden", () => document.dispatchEvent(new Event("visibilitychange"))],
  ])("draws an unchanged scene again after %s", (_, change) => {
    addColoredSprite(RED);
    Graphics.update();
    change();
    const draw = vi.spyOn(gl, "drawElements");
    Graphics.update();
    expect(draw).toHaveBeenCalledTimes(1);
  });

  it("keeps the old image until a slow device has built the whole scene, one part per frame", () => {
    addColoredSprite(RED);
    Graphics.update();
    const draw = vi.spyOn(gl, "drawElements");
    // The elapsed time becomes infinite, so the time budget is used up in every frame. Parts can
    // then be built only through the overdue rule.
    Graphics.frameStart = Number.NEGATIVE_INFINITY;
    let missingParts = 3;
    const frames = Array.from({ length: 5 }, () => {
      // In the first frame, the request is refused and noted as deferred work. In the second and
      // third, the overdue rule admits one part and the next request is refused, so `update` keeps
      // the old image. In the fourth, the last part is built without another request, nothing is
      // deferred, and `update` draws.
      while (missingParts > 0 && Graphics.tryBeginBuilding()) {
        missingParts--;
        addColoredSprite(BLUE);
      }
      Graphics.update();
      return [missingParts, draw.mock.calls.length > 0];
    });
    expect(frames).toEqual([
      [3, false],
      [2, false],
      [1, false],
      [0, true],
      [0, true],
    ]);
  });

  it("reuses the texture of a changed text, also at a fractional pixel ratio", () => {
    Graphics.onResize(1111, 625);
    const { bitmap } = addColoredSprite(RED);
    for (const size of [7, 33, 101]) {
      const text = new Bitmap(size, size);
      Object.assign(new Sprite(), { bitmap: text, srcRect: new Rect(0, 0, size, size) });
    }
    Graphics.update();
    // The spy starts after the first update, which creates the textures, so it sees only what the
    // repainted texts cause.
    const create = vi.spyOn(gl, "texImage2D");
    for (const { bitmap: text } of Graphics.viewport.objects as Sprite[])
      if (text !== bitmap) (text as Bitmap).fillRect(0, 0, 5, 5, Color.WHITE);
    Graphics.update();
    expect(create).not.toHaveBeenCalled();
  });

  it("draws neighbouring sprites with the same bitmap in one call", () => {
    const bitmap = addColoredSprite(RED).bitmap;
    // Position and opacity differ from sprite to sprite; neither may split the batch.
    for (let i = 0; i < 20; i++)
      Object.assign(new Sprite(), { bitmap, srcRect: new Rect(0, 0, 50, 50), x: i, opacity: 9 * i });
    const draw = vi.spyOn(gl, "drawElements");
    Graphics.update();
    expect(draw).toHaveBeenCalledTimes(1);
  });

  it.each([
    { units: 16, calls: 2 },
    { units: 2, calls: 6 },
  ])(
    "draws six neighbouring sprites with different bitmaps in $calls calls with $units texture units",
    ({ units, calls }) => {
      // The original method is taken before the spy replaces it. Otherwise the mock would call
      // itself without end for other parameters.
      const { getParameter } = WebGL2RenderingContext.prototype;
      vi.spyOn(WebGL2RenderingContext.prototype, "getParameter").mockImplementation(function (
        this: WebGL2RenderingContext,
        name: number,
      ) {
        return name === this.MAX_TEXTURE_IMAGE_UNITS ? units : getParameter.call(this, name);
      });
      // The screen from `beforeEach` was set up with the real limit, so a new one is opened under
      // the mocked limit.
      openTestScreen();
      const colors = [40, 80, 120, 160, 200, 240].map((red) => [red, 0, 255 - red]);
      for (const [index, color] of colors.entries()) addColoredSprite(color, 20, 20).x = 20 * index;
      const draw = vi.spyOn(gl, "drawElements");
      Graphics.update();
      expect(draw).toHaveBeenCalledTimes(calls);
      // The snapshot is taken after the calls are counted, so its own work cannot change the
      // count. The centres of the sprites, at x = 10, 30, 50 and so on, show whether each one got
      // its own texture.
      const snapshot = Graphics.snapshot();
      expect(colors.map((_, index) => colorOf(snapshot, 20 * index + 10, 10))).toEqual(colors);
    },
  );

  it("draws more quads than fit into one queue", () => {
    const bitmap = addColoredSprite(RED, 1, 1).bitmap;
    for (let i = 0; i < 9000; i++)
      Object.assign(new Sprite(), { bitmap, srcRect: new Rect(0, 0, 1, 1), x: i % 100, y: i / 100 });
    // This position belongs to sprites near the end of the list: for i = 8899, x is 99 and y is
    // 88.99. It would stay black if the quads beyond the first queue were lost.
    expect(drawnColor(99, 89)).toEqual(RED);
  });

  it("shows the same image again after a lost context", async () => {
    const file = new Bitmap((addColoredSprite([10, 120, 30], 64, 64).bitmap as Bitmap).toDataURL()!);
    await until(() => file.loaded);
    // This sprite lies on top of the painted one, because it has the same `z` and was created
    // later. A bitmap loaded from an image and a painted one must both get their textures back.
    Object.assign(new Sprite(), { bitmap: file, srcRect: new Rect(0, 0, 64, 64) });
    Object.assign(addColoredSprite(BLUE, 64, 64), { x: 100 });
    expect(drawnColor(10, 10)).toEqual([10, 120, 30]);

    await loseAndRestoreContext();
    expect(drawnColor(10, 10)).toEqual([10, 120, 30]);
    expect(drawnColor(110, 10)).toEqual(BLUE);
  });

  it("keeps drawing correctly when other code reads its buffers or creates new ones", async () => {
    const red = addColoredSprite(RED);
    expect(Graphics.renderer.vertexBuffer.itemSize).toBe(5);
    expect(drawnColor(5, 5)).toEqual(RED);
    // The `GpuBuffer` constructor leaves nothing bound to its target, so the renderer must bind
    // its own buffers again before it draws.
    for (const type of [gl.ARRAY_BUFFER, gl.ELEMENT_ARRAY_BUFFER])
      new GpuBuffer(type, new Uint16Array(3), 1, 3);
    // The move changes the scene. Without it, the next frame could keep the old image and would
    // not use the buffers.
    red.x = 10;
    expect(drawnColor(15, 5)).toEqual(RED);
    await loseAndRestoreContext();
    expect(Graphics.renderer.indexBuffer.itemSize).toBe(3);
    expect(drawnColor(15, 5)).toEqual(RED);
  });

  it.each([
    { condition: "", isLost: false },
    { condition: " even if the context is lost meanwhile", isLost: true },
  ])("uploads a large picture completely in strips$condition", async ({ isLost }) => {
    addColoredSprite(BLACK, 20, 20);
    const bitmap = addColoredSprite(RED).bitmap as Bitmap;
    // The colour changes at row 300, so a strip that is missing or in the wrong place shows up in
    // the rows probed at the end.
    bitmap.fillRect(0, 300, 1280, 420, new Color(0, 0, 200));
    const canvas = bitmap.image as HTMLCanvasElement;
    const decoded = await createImageBitmap(canvas, { premultiplyAlpha: "premultiply" });
    bitmap.texture = new Texture2D();
    bitmap.texture.sequenceNumber = bitmap.sequenceNumber;
    // The promise is awaited only later, so that the context loss or the other drawing happens
    // while the upload is still running.
    const upload = bitmap.texture.createFromDecoded(canvas, decoded);
    if (isLost) await loseAndRestoreContext();
    // The drawing of another picture must not disturb the upload of the next strip.
    else Graphics.update();
    await upload;
    expect([0, 299, 300, 719].map((y) => drawnColor(1279, y))).toEqual([RED, RED, BLUE, BLUE]);
  });
});

describe("a frozen screen", () => {
  it("shows its image until the new scene has faded in", () => {
    const old = addColoredSprite(RED);
    Graphics.update();
    Graphics.freeze();
    old.dispose();
    addColoredSprite(BLUE);
    expect(drawnColor(5, 5)).toEqual(RED);

    Graphics.transition(4);
    const shown: number[] = [];
    const pixel = new Uint8Array(4);
    // `transition` has already called `update` once, and the four updates here each add a quarter
    // of the blue value 200. `readPixels` does not advance the transition. The limit of 20 ends
    // the loop if the screen stays frozen.
    while (Graphics.frozen && shown.length < 20) {
      Graphics.update();
      gl.readPixels(5, 5, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
      shown.push(pixel[2]);
    }
    expect(shown).toEqual([49, 100, 150, 200]);
    expect(drawnColor(5, 5)).toEqual(BLUE);

    Graphics.freeze();
    addColoredSprite(RED);
    expect([drawnColor(5, 5), Graphics.frozen]).toEqual([BLUE, true]);
  });

  it("shows the current scene after a lost context", async () => {
    const old = addColoredSprite(RED);
    Graphics.update();
    Graphics.freeze();
    await loseAndRestoreContext();
    // The old sprite must exist until the context is back, because the frozen image is then taken
    // again from the current scene. Later changes stay hidden.
    old.dispose();
    addColoredSprite(BLUE);
    expect(drawnColor(5, 5)).toEqual(RED);
  });

  it.each([
    { vague: 0, edge: "a hard edge", expected: [BLUE, RED] },
    { vague: 100, edge: "a soft edge", expected: [BLUE, [145, 0, 55]] },
  ])("changes first where the mask image is dark, with $edge", ({ vague, expected }) => {
    const old = addColoredSprite(RED);
    Graphics.freeze();
    old.dispose();
    addColoredSprite(BLUE);
    // The two mask pixels cover the left and right halves of the screen, so x = 100 falls on grey
    // 100 and x = 1200 on grey 200.
    const mask = new Bitmap(2, 1, 1);
    mask.fillRect(0, 0, 1, 1, new Color(100, 100, 100));
    mask.fillRect(1, 0, 1, 1, new Color(200, 200, 200));
    Graphics.transition(2, mask, vague);
    const pixel = new Uint8Array(4);
    const colorAt = (x: number): number[] => {
      gl.readPixels(x, 300, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
      return [...pixel.slice(0, 3)];
    };
    // `transition` draws the first step itself, so the pixels can be read without an update. With
    // a soft edge, the lighter half is already partly blended: 55 of 200 blue. The next update
    // ends the transition.
    expect([colorAt(100), colorAt(1200)]).toEqual(expected);
    Graphics.update();
    expect([colorAt(1200), Graphics.frozen]).toEqual([BLUE, false]);
  });

  it("is needed for a transition; otherwise `transition` does nothing", () => {
    Graphics.transition(10);
    expect([drawnColor(5, 5), Graphics.frozen]).toEqual([BLACK, false]);
  });
});

describe("a snapshot", () => {
  it("shows the last drawn frame without later changes", () => {
    const erased = addColoredSprite(RED, 100, 100);
    const changed = Object.assign(addColoredSprite(BLUE, 100, 100), { x: 200 });
    Graphics.update();
    // These changes follow the last update, so they must not appear in the snapshot, even though
    // the red bitmap no longer exists.
    (erased.bitmap as Bitmap).dispose();
    erased.dispose();
    (changed.bitmap as Bitmap).clear();
    const snapshot = Graphics.snapshot();
    expect([colorOf(snapshot, 50, 50), colorOf(snapshot, 250, 50)]).toEqual([RED, BLUE]);
    Graphics.update();
    expect(colorOf(Graphics.snapshot(), 50, 50)).toEqual(BLACK);
  });

  it("averages colours when it has a lower resolution", () => {
    addColoredSprite(RED, 2, 4);
    Object.assign(addColoredSprite(BLUE, 2, 4), { x: 2 });
    Object.assign(addColoredSprite(BLUE, 4, 4), { y: 4 });
    Graphics.update();
    const small = Graphics.snapshot(1 / 4);
    expect([small.width, small.image!.width]).toEqual([Graphics.width, Graphics.width / 4]);
    // One snapshot pixel covers 4 by 4 game pixels, here half red and half blue, so both values
    // must be nearly equal. Picking a single source pixel would give a pure colour. `getPixel`
    // still takes game pixels: y = 4 is the second stored row.
    const [red, , blue] = colorOf(small, 0, 0);
    expect(Math.abs(red - blue)).toBeLessThan(4);
    expect(colorOf(small, 0, 4)).toEqual(BLUE);
  });

  it("is not loaded if the context is lost before its pixels are read", async () => {
    addColoredSprite(RED);
    Graphics.update();
    const fetchSnapshot = Graphics.startSnapshot();
    await loseAndRestoreContext();
    // The first snapshot was begun before the loss, so its pixels are gone. The second is taken
    // with the restored context and must work again.
    expect([fetchSnapshot().loaded, Graphics.snapshot().loaded]).toEqual([false, true]);
  });

  it("includes effects on the screen, also after a change to two device pixels per game pixel", () => {
    addColoredSprite(RED);
    Graphics.viewport.tone.set(0, 0, 100, 0);
    Graphics.update();
    // The resize discards the offscreen target, so the tone has to work with a new one at twice
    // the size.
    Graphics.onResize(2560, 1440);
    Graphics.update();
    const rows = Graphics.snapshotAsData();
    expect([...rows.slice(-4)]).toEqual([200, 0, 100, 255]);
    // The tone is reset without an update, so the snapshot must still show the extra 100 of blue
    // from the last drawn frame.
    Graphics.viewport.tone.set(0, 0, 0, 0);
    expect(colorOf(Graphics.snapshot(), 50, 50)).toEqual([200, 0, 100]);
  });

  it("shows the current step of a transition", () => {
    const old = addColoredSprite(RED);
    Graphics.update();
    Graphics.freeze();
    old.dispose();
    addColoredSprite(BLUE);
    expect(colorOf(Graphics.snapshot(), 5, 5)).toEqual(RED);
    Graphics.transition(2);
    Graphics.update();
    Graphics.update();
    // The bound is just under half of the blue value 200. It shows that the snapshot has left the
    // frozen red image, not which exact step it shows.
    expect(colorOf(Graphics.snapshot(), 5, 5)[2]).toBeGreaterThan(90);
  });
});

function colorOf(bitmap: Bitmap, x: number, y: number): number[] {
  const { red, green, blue } = bitmap.getPixel(x, y);
  return [red, green, blue];
}
