import { expect, it, vi } from "vitest";
import { createParameters } from "../../runtime/parameters";
import { provide } from "../../services";
import { Application } from "../platform/Application";
import { Audio } from "./Audio";
import { AudioBuffer } from "./AudioBuffer";
import { AudioBufferReference } from "./AudioBufferReference";

const RATE = 8000;

/** A tone of some seconds as WAV: 8 bits, one channel. */
function createTone(seconds: number): ArrayBuffer {
  const length = seconds * RATE;
  const view = new DataView(new ArrayBuffer(44 + length));
  const text = (offset: number, characters: string): void => {
    [...characters].forEach((character, index) => {
      view.setUint8(offset + index, character.charCodeAt(0));
    });
  };
  text(0, "RIFF");
  view.setUint32(4, 36 + length, true);
  text(8, "WAVEfmt ");
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, RATE, true);
  view.setUint32(28, RATE, true);
  view.setUint16(32, 1, true);
  view.setUint16(34, 8, true);
  text(36, "data");
  view.setUint32(40, length, true);
  for (let index = 0; index < length; index++) view.setUint8(44 + index, 128 + 100 * Math.sin(index / 2));
  return view.buffer;
}

it("decodes and plays a file on the real platform, and stands still in the background", async () => {
  provide({ $PARAMS: createParameters() });
  vi.spyOn(Application, "getPlatformSpecificAudioFilePath").mockReturnValue("tone.wav");
  vi.spyOn(Application, "loadData").mockImplementation((_, success) => success(createTone(1)));
  const buffer = new AudioBuffer("Audio/Sounds/tone");
  buffer.play();
  await vi.waitUntil(() => buffer.loaded);
  expect([buffer.error, buffer.duration]).toEqual([false, 1]);
  await vi.waitUntil(() => buffer.currentTime > 0.05);

  const voice = new AudioBufferReference(buffer, true);
  voice.play();
  await vi.waitUntil(() => voice.averageVolume > 1);

  Audio.pause();
  await vi.waitUntil(() => Audio.context?.state === "suspended");
  const position = buffer.currentTime;
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(buffer.currentTime).toBe(position);
  Audio.resume();
  await vi.waitUntil(() => buffer.currentTime > position);

  let hasEnded = false;
  voice.onEnd = () => {
    hasEnded = true;
  };
  await vi.waitUntil(() => hasEnded, 4000);
  expect([voice.isPlaying, buffer.isPlaying]).toEqual([false, false]);
});
