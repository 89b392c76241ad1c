/*
 * Tests the screen renderer in a real browser by drawing scenes and comparing pixels read back
 * from the screen. Each test creates drawables, either sprites or callbacks that use the renderer
 * or WebGL directly, and they are drawn in order of creation. The helpers that read pixels draw
 * the scene first, so a callback runs again for each check. Before each test a new test screen is
 * opened, so that drawables and renderer state don't carry over.
 */
import { beforeEach, expect, it } from "vitest";
import { drawnBounds, drawnColor, openTestScreen } from "../../../tests/testScreen";
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Bitmap } from "./Bitmap";
import { Effect } from "./Effect";
import { ShaderFlag } from "./enumerations";
import { FrameBuffer } from "./FrameBuffer";
import { GpuBuffer } from "./GpuBuffer";
import { GraphicObject } from "./GraphicObject";
import { gl } from "./gpu";
import { Mask } from "./Mask";
import { Shader } from "./Shader";
import { Sprite } from "./Sprite";
import { Texture2D } from "./Texture2D";

/**
 * Both colours have strength 200 in separate channels, so any blend of them keeps red + blue at
 * 200.
 */
const RED = new Color(200, 0, 0);
const BLUE = new Color(0, 0, 200);

beforeEach(() => openTestScreen());

function createBitmap(left: Color, right = left): Bitmap {
  const bitmap = new Bitmap(100, 100, 1);
  bitmap.fillRect(0, 0, 50, 100, left);
  bitmap.fillRect(50, 0, 50, 100, right);
  return bitmap;
}

/** Adds a drawable that calls `draw` when it is drawn. */
function addDrawable(draw: () => void): void {
  // Creating the object is enough to have it drawn; the assigned `draw` hides the inherited method
  // on this instance only.
  Object.assign(new GraphicObject(), { draw });
}

it("`blur` softens only its area, and more with each pass", () => {
  Object.assign(new Sprite(), { bitmap: createBitmap(RED, BLUE), srcRect: new Rect(0, 0, 100, 100) });
  let passes = 0;
  // Reads `passes` at each draw, so the later assignment changes the blur without a new drawable.
  addDrawable(() => Graphics.renderer.blur(new Rect(0, 0, 100, 50), passes));
  // Column 49 is the last red one, directly beside the blue half that starts at 50.
  const [red, , blue] = drawnColor(49, 20);
  expect([red > 100, blue > 20, red + blue]).toEqual([true, true, 200]);
  // One pass doesn't reach column 45, five pixels from the edge, and row 80 lies below the blurred
  // area, which ends at 50.
  expect([drawnColor(45, 20), drawnColor(49, 80)]).toEqual([
    [200, 0, 0],
    [200, 0, 0],
  ]);
  // Blurs ten times along each axis, which carries blue as far as column 45.
  passes = 9;
  expect(drawnColor(45, 20)[2]).toBeGreaterThan(20);
});

it("`reset` removes everything that other code has set", () => {
  // Leaves a green tone and colour behind without a reset; the red sprite drawn next must not take
  // them on.
  addDrawable(() => {
    Graphics.renderer.tone.set(0, 255, 0, 0);
    Graphics.renderer.color.set(0, 255, 0, 255);
  });
  Object.assign(new Sprite(), { bitmap: createBitmap(RED), srcRect: new Rect(0, 0, 100, 100) });
  addDrawable(() => {
    const mask = Object.assign(new Mask(), { source: createBitmap(Color.BLACK) });
    const visualEffect = Effect.get(ShaderFlag.COLOR_QUAD);
    Object.assign(Graphics.renderer, { opacity: 0, mask, visualEffect });
    Graphics.renderer.reset();
    Graphics.renderer.tone = null;
    Graphics.renderer.setBitmap(createBitmap(BLUE));
    Graphics.renderer.setTargetRect(200, 0, 100, 100);
    Graphics.renderer.setSourceRectangle(0, 0, 100, 100);
    Graphics.renderer.drawTransform();
  });
  expect([drawnColor(10, 10), drawnColor(210, 10)]).toEqual([
    [200, 0, 0],
    [0, 0, 200],
  ]);
});

it("a drawable without a clip rectangle is not clipped by that of the previous frame", () => {
  const bitmap = createBitmap(RED);
  addDrawable(() => {
    const { renderer } = Graphics;
    renderer.reset();
    renderer.setBitmap(bitmap);
    renderer.setTargetRect(0, 0, 1280, 720);
    renderer.setSourceRectangle(0, 0, 100, 100);
    renderer.drawTransform();
  });
  const [srcRect, clipRect] = [new Rect(0, 0, 100, 100), new Rect(200, 0, 50, 50)];
  Object.assign(new Sprite(), { bitmap, srcRect, clipRect, x: 200 });
  // Draws a first frame that ends with the sprite's clip rectangle, which the drawable at the
  // start of the next frame could inherit.
  Graphics.update();
  expect(drawnBounds(RED)).toEqual([0, 0, 1280, 720]);
});

it("sprites are drawn correctly after other code has used its own program and buffers", () => {
  const program = gl.createProgram()!;
  for (const [stage, source] of [
    [
      gl.VERTEX_SHADER,
      "attribute vec2 corner; uniform mat4 project; void main() { gl_Position = project * vec4(corner, 0, 1); }",
    ],
    [gl.FRAGMENT_SHADER, "void main() { gl_FragColor = vec4(0, 1, 0, 1); }"],
  ] as const) {
    gl.attachShader(program, new Shader(source, stage).id!);
  }
  gl.linkProgram(program);
  // Covers the lower left corner: at x = 10 the slanted edge is near y = 366, so (10, 710) is
  // inside and both sprites are outside.
  const lowerLeft = new GpuBuffer(gl.ARRAY_BUFFER, new Float32Array([0, 720, 640, 720, 0, 360]), 2, 3);
  const srcRect = new Rect(0, 0, 100, 100);
  Object.assign(new Sprite(), { bitmap: createBitmap(RED), srcRect });
  const [ownFrameBuffer, texture] = [new FrameBuffer(), new Texture2D(new ImageData(8, 8).data, 8, 8)];
  addDrawable(() => {
    const { renderer, frameBuffer } = Graphics;
    renderer.resize();
    renderer.render();
    ownFrameBuffer.bind();
    ownFrameBuffer.setTexture(texture);
    gl.clear(gl.COLOR_BUFFER_BIT);
    // Returns to the screen; otherwise the triangle would land in the 8 x 8 texture.
    frameBuffer.bind();
    gl.useProgram(program);
    gl.uniformMatrix4fv(gl.getUniformLocation(program, "project"), false, renderer.projectionMatrix);
    lowerLeft.bind();
    gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0);
    gl.drawArrays(gl.TRIANGLES, 0, 3);
    // Only the buffers are bound again. The program and vertex format stay changed, so the blue
    // sprite shows that the renderer sets its own.
    renderer.vertexBuffer.bind();
    renderer.indexBuffer.bind();
  });
  Object.assign(new Sprite(), { bitmap: createBitmap(BLUE), srcRect, x: 200 });
  expect([drawnColor(10, 10), drawnColor(10, 710), drawnColor(210, 10)]).toEqual([
    [200, 0, 0],
    [0, 255, 0],
    [0, 0, 200],
  ]);
});

it("`clipRect` also clips what other code draws, before and after `render`", () => {
  Object.assign(new Sprite(), { bitmap: createBitmap(BLUE), srcRect: new Rect(0, 0, 100, 100) });
  // `gl.clear` ignores shaders and quads but obeys the scissor rectangle, so the red area shows
  // exactly what is clipped.
  const fillWithRed = (): void => {
    gl.clearColor(RED.red / 255, 0, 0, 1);
    gl.clear(gl.COLOR_BUFFER_BIT);
    gl.clearColor(0, 0, 0, 1);
  };
  addDrawable(() => {
    Graphics.renderer.clipRect(new Rect(10, 20, 100, 50));
    // Draws the blue sprite now. Left in the queue, it would later cover the red area up to x =
    // 100.
    Graphics.renderer.render();
    fillWithRed();
    // Adjoins the first area at x = 110, so together they span 10 to 140, a width of 130.
    Graphics.renderer.clipRect(new Rect(110, 20, 30, 50));
    fillWithRed();
  });
  expect(drawnBounds(RED)).toEqual([10, 20, 130, 50]);
});

it("`drawTransition` fills the screen with a step between two bitmaps", () => {
  const grey = (level: number): Color => new Color(level, level, level);
  const step = {
    sourceBitmap: createBitmap(RED),
    targetBitmap: createBitmap(BLUE),
    transitionBitmap: createBitmap(grey(50), grey(150)),
    currentAlpha: 100,
    vague: 100,
  };
  addDrawable(() => Graphics.renderer.drawTransition(step));
  // On the left, mask level 50 is below 100, so the target shows fully. On the right, 150 is 50 of
  // the 100 `vague` levels above it, which mixes both images equally.
  expect([drawnColor(10, 700), drawnColor(1270, 10)]).toEqual([
    [0, 0, 200],
    [100, 0, 100],
  ]);
});

it("`drawBuffer` draws triangles in order with the sprites", () => {
  const bitmap = createBitmap(RED);
  const corners = [10, 10, 0, 0, 0, 50, 10, 1, 0, 0, 10, 50, 0, 1, 0];
  const vertices = new Float32Array(corners);
  // The fifth value of each vertex holds packed bits, not a float, so it is written through an
  // integer view of the same memory, at indices 4, 9 and 14.
  for (const corner of [0, 1, 2]) new Uint32Array(vertices.buffer)[5 * corner + 4] = 0xff000000;
  const buffers = [
    new GpuBuffer(gl.ARRAY_BUFFER, vertices, 5, 3),
    new GpuBuffer(gl.ELEMENT_ARRAY_BUFFER, new Uint16Array([0, 1, 2]), 3, 3),
  ];
  addDrawable(() => {
    const { renderer } = Graphics;
    renderer.reset();
    renderer.clipRect(Graphics.viewport.rect);
    renderer.setBitmap(bitmap);
    buffers[0].bind();
    renderer.drawBuffer(buffers[1]);
  });
  Object.assign(new Sprite(), { bitmap: createBitmap(BLUE), srcRect: new Rect(0, 0, 100, 100), x: 40 });
  // The slanted edge is x + y = 60. (15, 15) is inside, (35, 45) is outside, and (45, 12) is
  // inside but covered by the later sprite, which starts at x = 40.
  expect([drawnColor(15, 15), drawnColor(35, 45), drawnColor(45, 12)]).toEqual([
    [200, 0, 0],
    [0, 0, 0],
    [0, 0, 200],
  ]);
});
