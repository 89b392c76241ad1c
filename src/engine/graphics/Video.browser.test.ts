/*
 * Plays a movie through real media elements and checks the pixels that reach the screen. The first
 * test records its own movie, shows it in a sprite, then stops and disposes it. The second uses a
 * path without a movie and counts the callbacks and logged errors.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { drawnColor, openTestScreen } from "../../../tests/testScreen";
import { until } from "../../../tests/until";
import { Graphics } from "../../services";
import { Rect } from "../platform/Rect";
import { Sprite } from "./Sprite";
import { Video } from "./Video";

beforeEach(() => openTestScreen());

/** Records a short movie of one colour and returns its URL. */
async function recordMovie(color: string): Promise<string> {
  const canvas = document.createElement("canvas");
  Object.assign(canvas, { width: 64, height: 64 });
  const surface = canvas.getContext("2d")!;
  surface.fillStyle = color;
  const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: "video/webm" });
  const parts: Blob[] = [];
  recorder.ondataavailable = (event) => parts.push(event.data);
  recorder.start();
  for (let frame = 0; frame < 12; frame++) {
    // A canvas stream captures a frame only after the canvas is painted, so the same colour is
    // painted repeatedly.
    surface.fillRect(0, 0, 64, 64);
    await new Promise(requestAnimationFrame);
  }
  recorder.stop();
  // The `stop` event fires asynchronously, after the last `dataavailable`, so `parts` is complete
  // here.
  await new Promise((resolve) => recorder.addEventListener("stop", resolve, { once: true }));
  return URL.createObjectURL(new Blob(parts));
}

it("a sprite shows a video, which calls onEnded when it is stopped", async () => {
  const url = await recordMovie("rgb(0, 0, 255)");
  // Taken before the setter is replaced, so that the mocked `load()` can still set a real source.
  const source = Object.getOwnPropertyDescriptor(HTMLMediaElement.prototype, "src")!;
  // Simulates phones on which a video element loads nothing before `load()` is called.
  vi.spyOn(HTMLMediaElement.prototype, "src", "set").mockImplementation(() => {});
  vi.spyOn(HTMLMediaElement.prototype, "load").mockImplementationOnce(function (this: HTMLMediaElement) {
    source.set!.call(this, url);
  });
  const video = new Video("Movies/something");
  await until(() => video.loaded);
  const sprite = Object.assign(new Sprite(), { video, srcRect: new Rect(0, 0, 64, 64) });
  video.play();
  // The first recorded frames may be empty.
  await until(() => {
    video.update();
    const [red, , blue] = drawnColor(30, 30);
    // Video compression alters colours slightly, so a range is accepted instead of exactly 0 and
    // 255.
    return red < 40 && blue > 200;
  });

  // Set only now, because reaching the end of the movie also calls `onEnded`.
  const onEnded = vi.fn();
  video.onEnded = onEnded;
  video.stop();
  expect([onEnded.mock.calls.length, Video.toDataBundle(video).isPlaying]).toEqual([1, false]);
  video.dispose();
  Graphics.update();
  expect([drawnColor(30, 30), sprite.visible]).toEqual([[0, 0, 0], true]);
});

it("a missing video counts as loaded and still calls onEnded when it is stopped", async () => {
  const video = new Video("Movies/nothing");
  const [onError, onEnded] = [vi.fn(), vi.fn()];
  Object.assign(video, { onError, onEnded });
  // The missing file causes an `error` event and makes `play()` fail, but only one error must be reported.
  const play = vi.spyOn(HTMLMediaElement.prototype, "play");
  video.play();
  await until(() => video.loaded);
  // `Video` attached its handler to this promise first, so it has run when the wait ends.
  await play.mock.results[0].value.catch(() => {});
  video.play();
  video.stop();
  expect([video.error, onError.mock.calls.length, onEnded.mock.calls.length]).toEqual([true, 1, 1]);
  expect(console.error).toHaveBeenCalledOnce();
  vi.mocked(console.error).mockClear();
});
