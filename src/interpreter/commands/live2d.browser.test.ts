/*
 * Runs the Live2D commands on a test stage in the browser and checks figures, drawn pixels, pauses
 * and motions. A fake kit stands in for the Live2D library and writes fade times and durations to
 * the shared `log`, while a small zip container built here serves as the model file. Before each
 * test, the setup loads that model and lets Mia join, so the tests start with her on the stage.
 */
import { strToU8, zipSync } from "fflate";
import { beforeEach, expect, it, vi } from "vitest";
import { createTestKit } from "../../../tests/testLive2D";
import { drawnColor } from "../../../tests/testScreen";
import {
  countBlockedFrames,
  openTestStage,
  run,
  runFrames,
  type Step,
  stage,
} from "../../../tests/testStage";
import { until } from "../../../tests/until";
import { installLive2DKit, type KitMotion } from "../../engine/graphics/live2dKit";
import type { Object_Live2DCharacter } from "../../objects/Object_Live2DCharacter";
import { GameManager, RecordManager, ResourceManager } from "../../services";

/** Durations and fade times of the motions that the Live2D library has received, in order. */
let log: unknown[];

/** Creates a motion. The first byte of its file is the duration in frames. */
const loadMotion = (data: Uint8Array): KitMotion => ({
  durationMs: data[0] * 16.6,
  // Writes to the same log as `startMotion`, so a motion that fades in shows up as its fade time
  // followed by its duration.
  setFadeIn: (milliseconds) => log.push(milliseconds),
});

const kit = createTestKit({
  loadMotion,
  loadExpression: loadMotion,
  createMotionQueue: () => ({
    updateParam: () => {},
    // Reverses the conversion in `loadMotion`: a first byte of 50 gives 830 ms, which is logged as
    // 50. Rounding removes the floating-point error.
    startMotion: ({ durationMs = 0 }) => log.push(Math.round(durationMs / 16.6)),
    isFinished: () => false,
  }),
});

/**
 * The file names must match the entries of the container below. The group "greet" lasts 50 + 30 =
 * 80 frames.
 */
const settings = {
  motions: { greet: [{ file: "wave" }, { file: "bow" }] },
  expressions: [{ name: "smile", file: "smile" }],
};
const container = zipSync({
  "settings.json": strToU8(JSON.stringify(settings)),
  "model.moc": new Uint8Array(1),
  wave: new Uint8Array([50]),
  bow: new Uint8Array([30]),
  smile: new Uint8Array([1]),
});

const mia = { characterId: "mia" };
const join: Step = [
  "vn.L2DJoinScene",
  {
    ...mia,
    model: { name: "mia" },
    positionType: 0,
    predefinedPositionId: 2,
    duration: 0,
    animation: { type: 1 },
  },
];

// The order matters: the kit must be installed before the model loads, and the model must be
// loaded before Mia joins.
beforeEach(async () => {
  log = [];
  installLive2DKit(kit);
  openTestStage();
  // The intensity of 0 differs from the fallback of 1, so a test can tell whether a zero in the
  // record is respected.
  RecordManager.characters = { mia: { index: "mia", name: "Mia", breathIntensity: 0 } };
  const address = URL.createObjectURL(new Blob([container as Uint8Array<ArrayBuffer>]));
  // Keeps the real method, since the mock would otherwise call itself. Whatever path is requested,
  // the mock opens the container's address.
  const { open } = XMLHttpRequest.prototype as { open(method: string, path: string): void };
  vi.spyOn(XMLHttpRequest.prototype, "open").mockImplementation(function (this: XMLHttpRequest, method) {
    open.call(this, method, address);
  });
  await until(() => ResourceManager.getLive2DModel("Live2D/mia").loaded);
  run(join);
  // Vitest runs the returned function after each test.
  return () => installLive2DKit(null);
});

const figure = (): Object_Live2DCharacter => stage.characters[0] as Object_Live2DCharacter;

it("a Live2D character is shown at the height of the screen until it leaves", () => {
  // Mia has already joined in the setup, so this second join must not add another figure.
  run(join);
  expect(stage.characters).toHaveLength(1);
  const { dstRect, zIndex, visual } = figure();
  // The figure spans 460 to 820 horizontally, so the pixel at (640, 360) checked below is its
  // center.
  expect([dstRect.x, dstRect.y, dstRect.width, dstRect.height, zIndex]).toEqual([460, 0, 360, 720, 200]);
  expect(visual.l2dObject).toMatchObject({ breathIntensity: 0, idleIntensity: 1 });
  expect(drawnColor(640, 360)).toEqual([255, 0, 0]);
  run(["vn.L2DExitScene", { ...mia, duration: 5, animation: { type: 1 } }]);
  runFrames(10);
  expect([stage.characters.length, drawnColor(640, 360)]).toEqual([0, [0, 0, 0]]);
});

it("a Live2D character that joins again while leaving stays", () => {
  run(["vn.L2DExitScene", { ...mia, duration: 5, animation: { type: 1 } }]);
  runFrames(2);
  // Only 2 of the 5 frames of the exit have passed. If the exit went on, the stage would be empty
  // after the 10 frames below.
  run(join, join);
  runFrames(10);
  expect([stage.characters.length, drawnColor(640, 360)]).toEqual([1, [255, 0, 0]]);
});

it.each([
  ["vn.L2DMotion", { data: { motion: "wave" } }, 50],
  ["vn.L2DMotion", { data: { motion: "wave" }, loop: 1 }, 0],
  ["vn.L2DMotion", { data: { motion: "unknown" } }, 0],
  ["vn.L2DMotionGroup", { data: { motionGroup: "greet" }, playType: 0 }, 80],
  ["vn.L2DMotionGroup", { data: { motionGroup: "unknown" }, playType: 0 }, 0],
  ["vn.L2DParameter", { param: { name: "PARAM_ANGLE_X", value: 30 }, duration: 10 }, 10],
  ["vn.L2DMotion", { characterId: "nobody", data: { motion: "wave" } }, 0],
])("%s %o pauses the commands for %i frames", (id, params, frames) => {
  // `params` comes last so that a case can replace Mia's id. A pause of 50 frames is expected to
  // count as 51, while 0 stays 0 because no pause begins.
  expect(countBlockedFrames([id, { ...mia, waitForCompletion: 1, ...params }])).toBe(frames && frames + 1);
});

it("motions and expressions use the fade time of the command, or the default if that is locked", () => {
  const wave = { ...mia, data: { motion: "wave" }, fadeInTime: 5 };
  run(["vn.L2DMotion", wave]);
  // The command merely sets a field of the figure, so a frame must pass before the next command
  // overwrites it.
  runFrames(1);
  run(
    ["vn.L2DDefaults", { motionFadeInTime: 700 }],
    ["vn.L2DMotion", { ...wave, fieldFlags: { fadeInTime: 1 } }],
  );
  runFrames(1);
  run(["vn.L2DExpression", { ...mia, data: { expression: "smile" }, fadeInTime: 9 }]);
  runFrames(1);
  // Three pairs of fade time and duration: wave with its own 5, wave with the default 700, smile
  // with 9.
  expect(log).toEqual([5, 50, 700, 50, 9, 1]);
  expect(GameManager.defaults.live2d.motionFadeInTime).toBe(700);
});

it("a command changes the settings of a model that are not locked, and another one a parameter", () => {
  run([
    "vn.L2DSettings",
    {
      ...mia,
      lipSyncSensitivity: 3,
      idleIntensity: 2,
      breathIntensity: 1,
      eyeBlink: { enabled: 0, interval: 900 },
      fieldFlags: { breathIntensity: 1, "eyeBlink.closedMotionTime": 1 },
    },
  ]);
  // The locked fields keep their values: `breathIntensity` stays at the record's 0 although the
  // command says 1.
  expect(figure().visual.l2dObject).toMatchObject({
    lipSyncSensitivity: 3,
    idleIntensity: 2,
    breathIntensity: 0,
    eyeBlink: { enabled: false, blinkIntervalMsec: 900, closedMotionMsec: 50 },
  });
  run(["vn.L2DParameter", { ...mia, param: { name: "PARAM_ANGLE_X", value: 30 }, duration: 10 }]);
  runFrames(12);
  expect(figure().visual.l2dObject?.getParameter("PARAM_ANGLE_X")).toBe(30);
});
