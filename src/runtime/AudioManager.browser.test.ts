import { beforeEach, expect, it, vi } from "vitest";
import { openTestScreen } from "../../tests/testScreen";
import { createTone, listen, provideSounds, recordTone, wait } from "../../tests/testSounds";
import { Audio } from "../engine/audio/Audio";
import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { AudioManager } from "../services";

const LOUD = 0.1;

/** Frames pass as on the player's screen; the answer tells how loud each was. */
async function run(frames: number, level = () => 0): Promise<number[]> {
  const levels: number[] = [];
  for (let frame = 0; frame < frames; frame++) {
    AudioManager.update();
    await wait(16);
    levels.push(level());
  }
  return levels;
}

async function play(name: string): Promise<AudioBuffer> {
  const music = AudioManager.playMusic(name) as AudioBuffer;
  await vi.waitUntil(() => music.loaded);
  return music;
}

beforeEach(openTestScreen);

it("music repeats the stretch that its file names", async () => {
  provideSounds({ "Audio/Music/song.mp4": await recordTone(0.4, 0.8, { start: 0.6, length: 0.1 }) });
  const level = listen();
  const music = await play("song");
  await vi.waitUntil(() => music.currentTime > 0.6);
  // The whole file would fall silent again and again.
  expect(Math.min(...(await run(60, level)))).toBeGreaterThan(LOUD);
  expect(music.currentTime).toBeLessThan(0.75);
  music.dispose();
});

it("long music streams: it is never decoded whole, yet stops, rests and repeats like any other", async () => {
  provideSounds({ "Audio/Music/long.wav": createTone(150) });
  const level = listen();
  const music = await play("long");
  expect([music.duration, music.decodedBuffer]).toEqual([150, null]);
  expect(Math.max(...(await run(20, level)))).toBeGreaterThan(LOUD);

  Audio.pause();
  await wait(50);
  const position = music.currentTime;
  await wait(50);
  expect(music.currentTime).toBe(position);
  Audio.resume();
  await vi.waitUntil(() => music.currentTime > position);

  AudioManager.stopMusic(10);
  await run(15);
  expect([music.isPlaying, level()]).toEqual([false, 0]);
  AudioManager.resumeMusic(10);
  expect(Math.max(...(await run(20, level)))).toBeGreaterThan(LOUD);
  expect(music.currentTime).toBeGreaterThan(position);

  music.play(0, 149.9);
  await vi.waitUntil(() => music.currentTime < 1);
  expect(music.isPlaying).toBe(true);
  music.dispose();
});

it("long music is decoded where the platform refuses to stream", async () => {
  provideSounds({ "Audio/Music/long.wav": createTone(150) });
  vi.spyOn(HTMLMediaElement.prototype, "play").mockRejectedValue(new DOMException("", "NotAllowedError"));
  const level = listen();
  const music = await play("long");
  await vi.waitUntil(() => music.decodedBuffer);
  expect(Math.max(...(await run(20, level)))).toBeGreaterThan(LOUD);
  music.dispose();
});
