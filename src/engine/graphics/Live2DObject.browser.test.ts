/*
 * Takes Live2D models from loading to drawing in a real browser, and judges them by screen pixels,
 * started motions and the calls that a test library records. A kit must be installed before models
 * and drawables are created, because loading and the motion queues look it up at that time.
 * Loading is asynchronous, so each test waits for `loaded` before it initializes or draws the
 * model.
 */
import { strToU8, zipSync } from "fflate";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createTestKit, createTestLibrary } from "../../../tests/testLive2D";
import { drawnColor, openTestScreen } from "../../../tests/testScreen";
import { until } from "../../../tests/until";
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Bitmap } from "./Bitmap";
import { Live2DModel } from "./Live2DModel";
import { Live2DObject } from "./Live2DObject";
import { installLive2DKit, type KitMotion } from "./live2dKit";
import { startPageKit } from "./pageLive2DKit";
import { Sprite } from "./Sprite";

const played: KitMotion[] = [];
const kit = createTestKit({
  createMotionQueue: () => ({
    startMotion: (motion) => played.push(motion),
    // Every motion counts as finished at once, so each frame starts the next motion of a looping
    // group.
    isFinished: () => true,
    updateParam: () => {},
  }),
});

function mockResponse(status: number, bytes: Uint8Array): void {
  // `status` and `response` are read-only on a request, so they are redefined on the instance.
  // `onload` runs inside `send` and must be assigned before it.
  vi.spyOn(XMLHttpRequest.prototype, "send").mockImplementation(function (this: XMLHttpRequest) {
    Object.defineProperties(this, { status: { value: status }, response: { value: bytes.slice().buffer } });
    this.onload?.(new ProgressEvent("load"));
  });
}

function createModelFile(): Uint8Array {
  const settings = { motions: { idle: [{ file: "a" }, { file: "b" }, { file: "c" }] }, textures: [] };
  const members = {
    "settings.json": strToU8(JSON.stringify(settings)),
    "model.moc": strToU8("-"),
    a: strToU8("-"),
  };
  // Loading fails if a file named in the settings is missing, so each motion needs its own entry.
  return zipSync({ ...members, b: members.a, c: members.a });
}

beforeEach(() => openTestScreen());
// Without this, the cases without a library would still find the kit of an earlier test.
afterEach(() => installLive2DKit(null));

it("a model is drawn in order with other drawables and plays a group of motions in turn", async () => {
  installLive2DKit(kit);
  mockResponse(200, createModelFile());
  const model = new Live2DModel("Live2D/someone");
  await until(() => model.loaded);
  model.initialize();
  const object = Object.assign(new Live2DObject(), { model, opacity: 128 });
  // The height is that of the screen at zoom 1; a canvas half as wide as high gives 0.5 * 720 =
  // 360.
  expect([object.width, object.height]).toEqual([360, 720]);
  const bitmap = new Bitmap(20, 20, 1);
  bitmap.fillRect(0, 0, 20, 20, new Color(0, 200, 0));
  Object.assign(new Sprite(), { bitmap, srcRect: new Rect(0, 0, 20, 20) });
  expect([drawnColor(100, 100), drawnColor(5, 5)]).toEqual([
    [128, 0, 0],
    [0, 200, 0],
  ]);

  played.length = 0;
  object.playMotionGroup("idle");
  for (let frame = 0; frame < 3; frame++) Graphics.update();
  const { a, b, c } = model.motions;
  // The group starts at index (0 + 1) % 3, which is b; the three frames then add c, a and b.
  expect(played).toEqual([b, c, a, b]);
});

it("a model is animated by the Live2D library of the host page", async () => {
  const page = createTestLibrary();
  installLive2DKit(startPageKit(page));
  const picture = await fetch(new Bitmap(3, 2, 1).toDataURL()!).then((response) => response.arrayBuffer());
  const settings = {
    ...{ textures: ["skin"], motions: { idle: [{ file: "nod" }] }, pose: "nod" },
    ...{ expressions: [{ name: "smile", file: "smile" }], init_param: [{ id: "PARAM_A", val: 2 }] },
    init_parts_visible: [{ id: "HAT", val: 0 }],
  };
  const members = { "settings.json": strToU8(JSON.stringify(settings)), "model.moc": strToU8("-") };
  // Read as Latin-1, the three leading bytes would make `JSON.parse` throw, so they must be
  // stripped first.
  const smile = new Uint8Array([239, 187, 191, ...strToU8("{}")]);
  const model = new Live2DModel(
    zipSync({ ...members, skin: new Uint8Array(picture), nod: strToU8("-"), smile }).slice().buffer,
  );
  await until(() => model.loaded);
  model.initialize();
  expect(model.textures).toMatchObject([{ loaded: true, textureId: expect.any(WebGLTexture) }]);
  // The red value of 102 expected below equals 0.4 * 255.
  const object = Object.assign(new Live2DObject(), { model, idleIntensity: 0, talkingVolume: 0.4 });
  object.talking = true;
  object.playMotionGroup("idle");
  object.setExpression("smile");
  object.setParameter("PARAM_B", 7);
  const green = new Bitmap(20, 20, 1);
  // The lower half stays transparent, so the model must show through at (5, 15).
  green.fillRect(0, 0, 20, 10, new Color(0, 200, 0));
  Object.assign(new Sprite(), { bitmap: green, srcRect: new Rect(0, 0, 20, 20) });
  for (let frame = 0; frame < 2; frame++) {
    green.fillRect(0, 0, 1, 1, new Color(0, 200, 0));
    expect([drawnColor(100, 100), drawnColor(5, 5), drawnColor(5, 15)]).toEqual([
      [102, 0, 0],
      [0, 200, 0],
      [102, 0, 0],
    ]);
  }
  expect(page.calls.slice(0, 3)).toEqual(["init", "GL true", "HAT 0"]);
  // The first drawing creates the eye blinker with the default interval of 4000 ms.
  expect(page.calls).toEqual(expect.arrayContaining(["texture 0", "blink 4000"]));
  // The model's automatic movements are undone after every frame.
  expect(page.parameters).toMatchObject({
    PARAM_A: 2,
    PARAM_B: 7,
    PARAM_ANGLE_X: -30,
    PARAM_MOUTH_OPEN_Y: 0,
  });
  expect(Live2DModel.toDataBundle(model).params).toMatchObject({ PARAM_B: 7 });
  // `setParameter` kept the value from before its first change, 0, which is now written back.
  model.reset();
  expect(page.parameters.PARAM_B).toBe(0);
});

it.each([
  { name: "there is no Live2D library", status: 200, hasFailed: false },
  { name: "the model file is missing", status: 404, hasFailed: true },
])("a model counts as loaded and shows nothing if $name", async ({ status, hasFailed }) => {
  // With status 200 the ZIP file is valid but never unpacked, since no kit is installed.
  mockResponse(status, createModelFile());
  const model = new Live2DModel("Live2D/nobody");
  await until(() => model.loaded);
  Object.assign(new Live2DObject(), { model });
  expect([drawnColor(5, 5), model.error]).toEqual([[0, 0, 0], hasFailed]);
  expect(console.error).toHaveBeenCalledTimes(hasFailed ? 1 : 0);
  vi.mocked(console.error).mockClear();
});
