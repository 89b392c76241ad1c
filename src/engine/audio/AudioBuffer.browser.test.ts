import { expect, it, vi } from "vitest";
import { createTone } from "../../../tests/createTone";
import { provideSounds, wait } from "../../../tests/testSounds";
import { until } from "../../../tests/until";
import { createParameters } from "../../runtime/parameters";
import { provide } from "../../services";
import { Audio } from "./Audio";
import { AudioBuffer } from "./AudioBuffer";
import { AudioBufferReference } from "./AudioBufferReference";
import { AudioBufferStream } from "./AudioBufferStream";

it("decodes and plays a file on the real platform, and stands still in the background", async () => {
  provide({ $PARAMS: createParameters() });
  provideSounds({ "Audio/Sounds/tone.wav": createTone(1) });
  const buffer = new AudioBuffer("Audio/Sounds/tone");
  buffer.play();
  await until(() => buffer.loaded);
  expect([buffer.error, buffer.duration]).toEqual([false, 1]);
  await until(() => buffer.currentTime > 0.05);

  const voice = new AudioBufferReference(buffer, true);
  voice.play();
  await until(() => voice.averageVolume > 1);

  // A page's own, which goes past the engine's output.
  const player = {
    isPlaying: true,
    stop: () => Object.assign(player, { isPlaying: false }),
    resume: () => Object.assign(player, { isPlaying: true }),
  };
  const silentPlayer = { ...player, isPlaying: false };
  for (const each of [player, silentPlayer]) Audio.addAudioBuffer(each);
  Audio.pause();
  expect(player.isPlaying).toBe(false);
  await until(() => Audio.context?.state === "suspended");
  const position = buffer.currentTime;
  await wait(50);
  expect(buffer.currentTime).toBe(position);
  Audio.resume();
  expect([player.isPlaying, silentPlayer.isPlaying]).toEqual([true, false]);
  await until(() => buffer.currentTime > position);

  let hasEnded = false;
  voice.onEnd = () => {
    hasEnded = true;
  };
  await until(() => hasEnded);
  expect([voice.isPlaying, buffer.isPlaying]).toEqual([false, false]);
});

it("has no length while the platform does not know where a long file ends", async () => {
  provide({ $PARAMS: createParameters() });
  provideSounds({ "Audio/Music/tone.wav": createTone(130) });
  const length = vi.spyOn(HTMLMediaElement.prototype, "duration", "get").mockReturnValue(Infinity);
  const music = new AudioBufferStream("Audio/Music/tone");
  await until(() => music.loaded);
  expect(music.duration).toBe(0);
  length.mockReturnValue(130);
  expect(music.duration).toBe(130);
});
