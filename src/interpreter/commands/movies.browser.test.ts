/*
 * Exercises movies in a real browser with real decoding: full-screen playback, numbered video
 * objects, a video in a layout, and movies used as masks. Before each test, a short red movie is
 * recorded from a canvas, and the path of `clip` is redirected to it. The tests start commands
 * with `run` and mostly poll with `playUntil`, which advances the game and the browser together
 * until pixels or playback state fit. Objects that show the same file share one video, so several
 * tests check which of them keep it playing.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { saveObject } from "../../../tests/testSaving";
import { addTestPicture, drawnColor } from "../../../tests/testScreen";
import { openTestStage, run, runFrames, stage } from "../../../tests/testStage";
import { until } from "../../../tests/until";
import { Sprite } from "../../engine/graphics/Sprite";
import type { Video } from "../../engine/graphics/Video";
import { Color } from "../../engine/platform/Color";
import { Graphics, ResourceManager, UIManager } from "../../services";
import type { Object_Video } from "../../ui/framework/Object_Video";

/**
 * Three channels without alpha, the form that `drawnColor` returns, so that whole arrays can be
 * compared.
 */
const GREEN = [0, 200, 0] as const;
const BLACK = [0, 0, 0];

/** Records a red movie of 64 × 36 pixels. */
async function recordMovie(): Promise<Blob> {
  const canvas = document.createElement("canvas");
  canvas.width = 64;
  canvas.height = 36;
  const surface = canvas.getContext("2d")!;
  surface.fillStyle = "#f00";
  const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: "video/webm;codecs=vp8" });
  const parts: Blob[] = [];
  recorder.ondataavailable = ({ data }) => {
    if (data.size > 0) parts.push(data);
  };
  // A part arrives about every 100 ms, so five parts that are not empty make roughly half a second
  // of film. The canvas is repainted in each browser frame because the captured stream gets a new
  // frame only when something is drawn.
  recorder.start(100);
  while (parts.length < 5) {
    surface.fillRect(0, 0, 64, 36);
    await nextFrame();
  }
  recorder.stop();
  // The recorder delivers its last part before the `stop` event. Building the blob earlier would
  // cut off the end of the movie. The event comes in a later task, so adding the listener after
  // `stop()` does not miss it.
  await new Promise((resolve) => recorder.addEventListener("stop", resolve, { once: true }));
  return new Blob(parts);
}

const nextFrame = (): Promise<number> => new Promise(requestAnimationFrame);

/** Whether a pixel of the screen is red. Browsers decode the colours of a movie slightly differently. */
function isRed(x: number, y: number): boolean {
  const [red, green, blue] = drawnColor(x, y);
  return red > 240 && green < 15 && blue < 15;
}

/**
 * Decoding runs in real time, while game frames run only on demand. One round therefore pairs one
 * game frame with one browser frame; a tight loop of game frames would finish before the movie has
 * advanced.
 */
const playUntil = (condition: () => boolean | undefined): Promise<unknown> =>
  until(async () => {
    stage.video?.update();
    runFrames(1);
    await nextFrame();
    return condition();
  });

beforeEach(async () => {
  openTestStage();
  const address = URL.createObjectURL(await recordMovie());
  // The setter must be read before the spy takes its place, because the replacement calls it for
  // every path. Only the path of the clip is swapped for the recorded blob.
  const { set } = Object.getOwnPropertyDescriptor(HTMLMediaElement.prototype, "src")!;
  vi.spyOn(HTMLMediaElement.prototype, "src", "set").mockImplementation(function (
    this: HTMLMediaElement,
    path,
  ) {
    set!.call(this, path === "resources/Movies/clip.webm" ? address : path);
  });
});

// Both commands run before the movie can play, when its size is not known yet. Uncropped, the
// movie covers x 100 to 163; cropped to a width of 32, it ends at 131. So x 110 turns red while x
// 150 stays black.
it("a movie that is cropped before it can play stays cropped", async () => {
  const placement = { positionType: 1, position: { x: 100, y: 50 }, duration: 0, animation: { type: 1 } };
  run(
    ["gs.ShowVideo", { number: 0, video: { name: "clip" }, ...placement }],
    ["gs.CropVideo", { number: 0, x: 0, y: 0, width: 32, height: 36 }],
  );
  await playUntil(() => isRed(110, 60));
  expect(drawnColor(150, 60)).toEqual(BLACK);
});

it("a movie loops among the pictures, pauses in the background, and resumes with a tap after the phone paused it", async () => {
  const placement = { positionType: 1, position: { x: 100, y: 50 }, duration: 0, animation: { type: 1 } };
  run(["gs.ShowVideo", { number: 0, video: { name: "clip" }, ...placement }]);
  const time = (): number => stage.videos[0]?.visual.video?.lastCurrentTime ?? 0;
  // The movie's last pixel is at 100 + 64 - 1 = 163 and 50 + 36 - 1 = 85. With the first pixel at
  // (100, 50) and black neighbours at 99 and 164, this proves that it is drawn unscaled in its
  // place.
  await playUntil(() => isRed(163, 85));
  expect(isRed(100, 50)).toBe(true);
  expect([drawnColor(99, 50), drawnColor(164, 85)]).toEqual([BLACK, BLACK]);
  let last = 0;
  // Playback time only falls when the movie starts again, so a value below that of the previous
  // round proves a loop.
  await playUntil(() => {
    const hasRestarted = time() < last;
    last = time();
    return hasRestarted;
  });

  const isPlaying = (): boolean | undefined => stage.videos[0]?.visual.video?.isPlaying;
  dispatchEvent(new Event("blur"));
  expect(isPlaying()).toBe(false);
  dispatchEvent(new Event("focus"));
  expect(isPlaying()).toBe(true);

  const { videoElement } = stage.videos[0]!.visual.video!;
  // Pausing the element directly bypasses the game's own video object. The event follows in a
  // later task, and the tap must come after it to test resuming from a pause that has taken
  // effect.
  const isPaused = new Promise((resolve) => videoElement!.addEventListener("pause", resolve, { once: true }));
  videoElement!.pause();
  await isPaused;
  dispatchEvent(new PointerEvent("pointerup"));
  expect(isPlaying()).toBe(true);
});

it("a movie plays in a layout", async () => {
  const controls = [{ type: "ui.Video", video: "clip" }];
  const screen = UIManager.createFromDescriptor({ type: "ui.FreeLayout", controls }, stage);
  const [{ visual }] = screen.controls as Object_Video[];
  const time = (): number => visual.video?.lastCurrentTime ?? 0;
  await playUntil(() => time() > 0);
  const first = time();
  await playUntil(() => time() !== first);
});

it("a movie that several objects show plays until the last of them is gone", () => {
  const now = { duration: 0, animation: { type: 1 } };
  const video = { name: "clip" };
  for (const number of [0, 1]) {
    run(["gs.ShowVideo", { number, video, ...now }], ["gs.ShowPicture", { number, ...now }]);
    // With both rounds done, two video objects and two picture masks show the same movie.
    run(["gs.MaskPicture", { number, mask: { sourceType: 1, video, type: number }, ...now }]);
  }
  const movie = stage.videos[0]!.visual.video!;
  const playsAfter = (id: string, params: object): boolean => {
    run([id, { ...params, ...now }]);
    return movie.isPlaying;
  };
  // The entries are evaluated in order, and each removes one more user of the movie. The last one
  // gives picture 1 a mask without a video, which leaves no user, so only then does playback stop.
  expect([
    playsAfter("gs.EraseVideo", { number: 0 }),
    playsAfter("gs.ErasePicture", { number: 0 }),
    playsAfter("gs.EraseVideo", { number: 1 }),
    playsAfter("gs.MaskPicture", { number: 1, mask: { type: 1 } }),
  ]).toEqual([true, true, true, false]);
});

it("a full-screen movie blocks the commands until it ends", async () => {
  run(["gs.PlayVideo", { video: { name: "clip" } }], ["gs.ShowVideo", { number: 3 }]);
  // The command is retried until the movie has loaded, so `stage.video` stays empty for some
  // frames.
  const movie = await until(() => {
    runFrames(1);
    return stage.video;
  });
  // Loop the movie until its colour has been seen on the screen.
  movie.loop = true;
  await playUntil(() => isRed(2, 2) && isRed(1277, 717));
  const sprite = Graphics.viewport.objects.find(
    (object) => object instanceof Sprite && object.video === movie,
  );
  const { srcRect, zoomX, zoomY } = sprite as Sprite;
  // The movie of 64 × 36 is zoomed by 1280 / 64 = 20 and 720 / 36 = 20, which fills the screen
  // exactly.
  expect([srcRect!.width * zoomX, srcRect!.height * zoomY]).toEqual([1280, 720]);
  expect(stage.videos[3]).toBeUndefined();
  movie.loop = false;
  await playUntil(() => Boolean(stage.videos[3]));
  expect([drawnColor(640, 360), stage.video]).toEqual([BLACK, null]);
});

it("a full-screen movie that the player stops continues in a video object that also shows it", async () => {
  run(["gs.ShowVideo", { number: 0, video: { name: "clip" }, duration: 0, animation: { type: 1 } }]);
  const movie = stage.videos[0]!.visual.video!;
  // If the movie were not loaded, `gs.PlayVideo` would only be scheduled for a retry and
  // `stage.video` would still be null when `stop` is called.
  await playUntil(() => movie.loaded);
  run(["gs.PlayVideo", { video: { name: "clip" }, volume: 50 }]);
  stage.video!.stop();
  // Full-screen playback had set `loop` to false and the volume to 50 / 100 = 0.5. Both return to
  // the values of the video object, which still shows the movie and so keeps it running.
  expect([stage.video, movie.isPlaying, movie.loop, movie.volume]).toEqual([null, true, true, 1]);
});

it("a movie can mask a picture: pixels darker than the threshold hide the picture", async () => {
  addTestPicture("Graphics/Pictures/door", 200, 200, [new Color(...GREEN)]);
  run(["gs.ShowPicture", { number: 0, graphic: { name: "door" }, duration: 0, animation: { type: 1 } }]);
  const mask = (value: number): void => {
    const settings = { sourceType: 1, video: { name: "clip" }, type: 1, value, vague: 0 };
    run(["gs.MaskPicture", { number: 0, mask: settings, duration: 0 }]);
  };
  // With a threshold of 255, the red of the movie counts as dark and hides the door; with 100, it
  // counts as bright and the door's green appears.
  mask(255);
  await playUntil(() => String(drawnColor(100, 100)) === String(BLACK));
  mask(100);
  await playUntil(() => String(drawnColor(100, 100)) === String(GREEN));
  const movie = stage.pictures[0]?.mask.source as Video;
  stage.pictures[0]?.dispose();
  expect(movie.isPlaying).toBe(false);
});

it("a movie continues in a loaded game and is disposed with its scene", async () => {
  run(["gs.ShowVideo", { number: 0, video: { name: "clip" }, duration: 0, animation: { type: 1 } }]);
  await playUntil(() => stage.videos[0]?.visual.video?.loaded);
  const load = saveObject(stage.videos[0]!, [Graphics.viewport, stage.viewport?.visual.viewport]);

  openTestStage();
  // The restored movie is loaded into this new context, so disposing the resources at the end must
  // reach it. The viewports are passed to `load` in the same order as at saving.
  ResourceManager.context = ResourceManager.createContext();
  const restored = load([Graphics.viewport, stage.viewport?.visual.viewport]);
  stage.videoContainer.setObject(restored, 0);
  await playUntil(() => isRed(10, 10));
  ResourceManager.dispose();
  expect(restored.visual.video?.disposed).toBe(true);
});

it("a movie continues in a mask of a loaded game when another object that shows it is erased", () => {
  const now = { duration: 0, animation: { type: 1 } };
  const video = { name: "clip" };
  run(["gs.ShowPicture", { number: 0, ...now }]);
  run(["gs.MaskPicture", { number: 0, mask: { sourceType: 1, video }, ...now }]);
  const load = saveObject(stage.pictures[0]!, [Graphics.viewport, stage.viewport?.visual.viewport]);

  openTestStage();
  const restored = load([Graphics.viewport, stage.viewport?.visual.viewport]);
  stage.pictureContainer.setObject(restored, 0);
  // The restored mask must count as a user of the movie although no command has set it on this
  // stage. Otherwise erasing the video object would remove the last known user and stop the movie.
  run(["gs.ShowVideo", { number: 1, video, ...now }], ["gs.EraseVideo", { number: 1, ...now }]);
  expect((restored.mask.source as Video).isPlaying).toBe(true);
});
