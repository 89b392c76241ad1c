import { expect, it } from "vitest";
import { createTone } from "../../../tests/createTone";
import { provideSounds, until, wait } from "../../../tests/testSounds";
import { createParameters } from "../../runtime/parameters";
import { provide } from "../../services";
import { Audio } from "./Audio";
import { AudioBuffer } from "./AudioBuffer";
import { AudioBufferReference } from "./AudioBufferReference";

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

  Audio.pause();
  await until(() => Audio.context?.state === "suspended");
  const position = buffer.currentTime;
  await wait(50);
  expect(buffer.currentTime).toBe(position);
  Audio.resume();
  await until(() => buffer.currentTime > position);

  let hasEnded = false;
  voice.onEnd = () => {
    hasEnded = true;
  };
  await until(() => hasEnded);
  expect([voice.isPlaying, buffer.isPlaying]).toEqual([false, false]);
});
