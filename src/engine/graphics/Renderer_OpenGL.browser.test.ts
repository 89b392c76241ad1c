import { beforeEach, expect, it } from "vitest";
import { drawnColor, openTestScreen } from "../../../tests/testScreen";
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Bitmap } from "./Bitmap";
import { FrameBuffer } from "./FrameBuffer";
import { GpuBuffer } from "./GpuBuffer";
import { GraphicObject } from "./GraphicObject";
import { gl } from "./gpu";
import { Shader } from "./Shader";
import { Sprite } from "./Sprite";
import { Texture2D } from "./Texture2D";

const RED = new Color(200, 0, 0);
const BLUE = new Color(0, 0, 200);

beforeEach(() => openTestScreen());

function paint(left: Color, right = left): Bitmap {
  const bitmap = new Bitmap(100, 100, 1);
  bitmap.fillRect(0, 0, 50, 100, left);
  bitmap.fillRect(50, 0, 50, 100, right);
  return bitmap;
}

/** Stands in the drawing order and draws with the renderer what it is told to. */
function drawing(draw: () => void): void {
  Object.assign(new GraphicObject(), { draw });
}

it("softens the area that is blurred, and more with each pass", () => {
  Object.assign(new Sprite(), { bitmap: paint(RED, BLUE), srcRect: new Rect(0, 0, 100, 100) });
  let passes = 0;
  drawing(() => Graphics.renderer.blur(new Rect(0, 0, 100, 50), passes));
  const [red, , blue] = drawnColor(49, 20);
  expect([red > 100, blue > 20, red + blue]).toEqual([true, true, 200]);
  expect([drawnColor(45, 20), drawnColor(49, 80)]).toEqual([
    [200, 0, 0],
    [200, 0, 0],
  ]);
  passes = 9;
  expect(drawnColor(45, 20)[2]).toBeGreaterThan(20);
});

it("forgets the colours that other code left behind", () => {
  drawing(() => {
    Graphics.renderer.tone.set(0, 255, 0, 0);
    Graphics.renderer.color.set(0, 255, 0, 255);
  });
  Object.assign(new Sprite(), { bitmap: paint(RED), srcRect: new Rect(0, 0, 100, 100) });
  drawing(() => {
    Graphics.renderer.reset();
    Graphics.renderer.tone = null;
    Graphics.renderer.setBitmap(paint(BLUE));
    Graphics.renderer.setTargetRect(200, 0, 100, 100);
    Graphics.renderer.setSourceRectangle(0, 0, 100, 100);
    Graphics.renderer.drawTransform();
  });
  expect([drawnColor(10, 10), drawnColor(210, 10)]).toEqual([
    [200, 0, 0],
    [0, 0, 200],
  ]);
});

it("cuts nothing that names no clip by what was drawn last before", () => {
  const bitmap = paint(RED);
  drawing(() => {
    const { renderer } = Graphics;
    renderer.reset();
    renderer.setBitmap(bitmap);
    renderer.setTargetRect(0, 0, 100, 100);
    renderer.setSourceRectangle(0, 0, 100, 100);
    renderer.drawTransform();
  });
  const [srcRect, clipRect] = [new Rect(0, 0, 100, 100), new Rect(200, 0, 50, 50)];
  Object.assign(new Sprite(), { bitmap, srcRect, clipRect, x: 200 });
  Graphics.update();
  expect(drawnColor(10, 10)).toEqual([200, 0, 0]);
});

it("draws on where other code has drawn with a program and buffers of its own", () => {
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
  const lowerLeft = new GpuBuffer(gl.ARRAY_BUFFER, new Float32Array([0, 720, 640, 720, 0, 360]), 2, 3);
  const srcRect = new Rect(0, 0, 100, 100);
  Object.assign(new Sprite(), { bitmap: paint(RED), srcRect });
  const [aside, picture] = [new FrameBuffer(), new Texture2D(new ImageData(8, 8).data, 8, 8)];
  drawing(() => {
    const { renderer, frameBuffer } = Graphics;
    renderer.render();
    aside.bind();
    aside.setTexture(picture);
    gl.clear(gl.COLOR_BUFFER_BIT);
    frameBuffer.bind();
    gl.useProgram(program);
    gl.uniformMatrix4fv(gl.getUniformLocation(program, "project"), false, renderer.projectionMatrix);
    lowerLeft.bind();
    gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0);
    gl.drawArrays(gl.TRIANGLES, 0, 3);
    renderer.vertexBuffer.bind();
    renderer.indexBuffer.bind();
  });
  Object.assign(new Sprite(), { bitmap: paint(BLUE), srcRect, x: 200 });
  expect([drawnColor(10, 10), drawnColor(10, 710), drawnColor(210, 10)]).toEqual([
    [200, 0, 0],
    [0, 255, 0],
    [0, 0, 200],
  ]);
});

it("covers the screen with a step from one picture to another", () => {
  const grey = (level: number): Color => new Color(level, level, level);
  const step = {
    sourceBitmap: paint(RED),
    targetBitmap: paint(BLUE),
    transitionBitmap: paint(grey(50), grey(150)),
    currentAlpha: 100,
    vague: 100,
  };
  drawing(() => Graphics.renderer.drawTransition(step));
  expect([drawnColor(10, 700), drawnColor(1270, 10)]).toEqual([
    [0, 0, 200],
    [100, 0, 100],
  ]);
});

it("draws triangles of other code among its own quads", () => {
  const bitmap = paint(RED);
  const corners = [10, 10, 0, 0, 0, 50, 10, 1, 0, 0, 10, 50, 0, 1, 0];
  const vertices = new Float32Array(corners);
  for (const corner of [0, 1, 2]) new Uint32Array(vertices.buffer)[5 * corner + 4] = 0xff000000;
  const buffers = [
    new GpuBuffer(gl.ARRAY_BUFFER, vertices, 5, 3),
    new GpuBuffer(gl.ELEMENT_ARRAY_BUFFER, new Uint16Array([0, 1, 2]), 3, 3),
  ];
  drawing(() => {
    const { renderer } = Graphics;
    renderer.reset();
    renderer.clipRect(Graphics.viewport.rect);
    renderer.setBitmap(bitmap);
    buffers[0].bind();
    renderer.drawBuffer(buffers[1]);
  });
  Object.assign(new Sprite(), { bitmap: paint(BLUE), srcRect: new Rect(0, 0, 100, 100), x: 40 });
  expect([drawnColor(15, 15), drawnColor(35, 45), drawnColor(45, 12)]).toEqual([
    [200, 0, 0],
    [0, 0, 0],
    [0, 0, 200],
  ]);
});
