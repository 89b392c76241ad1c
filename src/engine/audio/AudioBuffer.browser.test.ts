/*
 * Plays generated tones through the real audio classes in a browser and checks loading, pausing,
 * resuming and ending. Each test first provides its own parameters and files, then waits with
 * `until` for states that the browser reaches asynchronously. The audio output is shared by the
 * whole module, so what one test registers there stays for the next.
 */
import { expect, it, vi } from "vitest";
import { createTone } from "../../../tests/createTone";
import { provideResources } from "../../../tests/testFiles";
import { wait } from "../../../tests/testSounds";
import { until } from "../../../tests/until";
import { createParameters } from "../../runtime/parameters";
import { provide } from "../../services";
import { Audio } from "./Audio";
import { AudioBuffer } from "./AudioBuffer";
import { AudioBufferReference } from "./AudioBufferReference";
import { AudioBufferStream } from "./AudioBufferStream";

it("a file is decoded and played, pauses in the background like the sounds of a host page, and ends", async () => {
  provide({ $PARAMS: createParameters() });
  provideResources({ "Audio/Sounds/tone.wav": createTone(60) });
  const buffer = new AudioBuffer("Audio/Sounds/tone");
  // Playback is requested before the file has loaded, so the sound has to start by itself once it
  // is decoded.
  buffer.play();
  await until(() => buffer.loaded);
  expect([buffer.error, buffer.duration]).toEqual([false, 60]);
  await until(() => buffer.currentTime > 0.05);

  const voice = new AudioBufferReference(buffer, true);
  voice.play();
  await until(() => voice.averageVolume! > 1);

  const player = { isPlaying: true, stop: vi.fn(), resume: vi.fn() };
  Audio.addAudioBuffer(player);
  Audio.pause();
  // Suspending the context is asynchronous. If the position were read earlier, the clock could
  // still advance and the exact comparison below would fail.
  await until(() => Audio.context?.state === "suspended");
  expect([player.stop, player.resume].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  const position = buffer.currentTime;
  // A tap normally resumes a suspended output, but must not do so between `Audio.pause` and
  // `Audio.resume`.
  dispatchEvent(new PointerEvent("pointerup"));
  await wait(50);
  expect(buffer.currentTime).toBe(position);
  Audio.resume();
  await until(() => buffer.currentTime > position);
  expect(player.resume).toHaveBeenCalledOnce();
  Audio.removeAudioBuffer(player);

  const onEnd = vi.fn();
  // At 100 times the speed, the 60 seconds of the tone pass in about 0.6 seconds. Both playbacks
  // share one handler, hence the two expected calls.
  for (const playback of [voice, buffer]) Object.assign(playback, { onEnd, playbackRate: 100 });
  await until(() => onEnd.mock.calls.length === 2);
  expect([voice.isPlaying, buffer.isPlaying]).toEqual([false, false]);
});

it.each([
  ["AudioBuffer", () => new AudioBuffer("Audio/Sounds/own", null, "jp")],
  ["AudioBufferStream", () => new AudioBufferStream("Audio/Sounds/own", "jp")],
])("%s loads the file for its language", async (_name, create) => {
  provide({ $PARAMS: createParameters() });
  // The lengths differ so that the duration reveals which file was loaded: 2 seconds means the one
  // with the language suffix.
  provideResources({ "Audio/Sounds/own.wav": createTone(1), "Audio/Sounds/own_jp.wav": createTone(2) });
  const buffer = create();
  await until(() => buffer.loaded);
  expect(buffer.duration).toBe(2);
});

it("a long file has the duration 0 until the browser knows its end", async () => {
  provide({ $PARAMS: createParameters() });
  provideResources({ "Audio/Music/tone.wav": createTone(130) });
  const duration = vi.spyOn(HTMLMediaElement.prototype, "duration", "get").mockReturnValue(Infinity);
  const music = new AudioBufferStream("Audio/Music/tone");
  await until(() => music.loaded);
  expect(music.duration).toBe(0);
  duration.mockReturnValue(130);
  expect(music.duration).toBe(130);
});

it("the next tap resumes a long file that the phone has paused, but not one that the game has stopped", async () => {
  provide({ $PARAMS: createParameters() });
  provideResources({ "Audio/Music/tone.wav": createTone(130) });
  // The spy still calls the real `play`. It is there to record the audio element, which the test
  // reads from `mock.contexts`.
  const play = vi.spyOn(HTMLMediaElement.prototype, "play");
  const music = new AudioBufferStream("Audio/Music/tone");
  music.play();
  await until(() => music.currentTime > 0);
  const element = play.mock.contexts[0] as HTMLAudioElement;
  const resumesOnTap = async (pause: () => void): Promise<boolean> => {
    // The listener is added before pausing so that the event cannot be missed. An element that is
    // already paused fires no such event, and the wait would never end.
    const isPaused = new Promise((resolve) => element.addEventListener("pause", resolve, { once: true }));
    pause();
    await isPaused;
    dispatchEvent(new PointerEvent("pointerup"));
    // `paused` becomes false as soon as `play` is called, so it can be read right after the tap.
    return !element.paused;
  };
  // The order matters: the first tap sets the music playing again, which gives `stop` something to
  // pause.
  expect([await resumesOnTap(() => element.pause()), await resumesOnTap(() => music.stop())]).toEqual([
    true,
    false,
  ]);
});
