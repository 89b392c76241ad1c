/*
 * Plays real audio in a browser through `AudioManager` and checks what can be heard as well as
 * what the buffers report. Each test provides its files first, starts music, and then polls with
 * `until` because loading and playback take real time. Tests that need fades or loudness combine
 * `runUntil`, which drives the manager's updates, with the `level` function of a volume meter. A
 * loudness check proves that sound comes out, and a `currentTime` check proves where in the file
 * it is. Most tests dispose their music at the end, and the saved-game test resets `Audio`
 * instead.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { createTone } from "../../tests/createTone";
import { provideResources } from "../../tests/testFiles";
import { saveObject } from "../../tests/testSaving";
import { openTestScreen } from "../../tests/testScreen";
import { recordTone, startVolumeMeter, wait } from "../../tests/testSounds";
import { until } from "../../tests/until";
import { Audio } from "../engine/audio/Audio";
import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { AudioManager } from "../services";

/**
 * Levels above this count as audible, and levels up to it as quiet. The check after `stopMusic` is
 * stricter and waits for exactly 0.
 */
const LOUD = 0.1;

/** Updates the audio manager until `condition` returns true. */
const runUntil = (condition: () => boolean): Promise<boolean> =>
  until(() => {
    // Fades count frames, and each poll supplies one. With plain `until`, a fade would depend on
    // updates from elsewhere.
    AudioManager.update();
    return condition();
  });

/**
 * Resolves when the music is loaded, which does not mean that it is audible yet. The cast leaves
 * out null, so `name` must not be empty.
 */
async function play(name: string, layer = 0): Promise<AudioBuffer> {
  const music = AudioManager.playMusic(name, 100, 100, 0, layer) as AudioBuffer;
  await until(() => music.loaded);
  return music;
}

beforeEach(() => openTestScreen());

it("music loops the section that its file defines", async () => {
  // The loop section starts at 0.6 and is 0.1 long, so correct playback stays between 0.6 and 0.7
  // after its first pass.
  provideResources({ "Audio/Music/song.mp4": await recordTone(0.4, 0.8, { start: 0.6, length: 0.1 }) });
  const level = startVolumeMeter();
  const music = await play("song");
  // `currentTime` may run ahead of the audible sound, so wait for both.
  await until(() => music.currentTime > 0.6 && level() > LOUD);
  // Looping music must skip the file's silent parts. On a busy machine, the sound may still stop for a moment.
  let quietMoments = 0;
  // 60 waits of 16 ms cover almost a second, which is more than nine passes through the section of
  // 0.1 seconds. A gap at each repetition would therefore show up many times.
  for (let moment = 0; moment < 60; moment++) {
    await wait(16);
    if (level() <= LOUD) quietMoments++;
  }
  expect(quietMoments).toBeLessThan(10);
  // The section ends at 0.7, and the rest is tolerance. Without the loop, the position would have
  // moved past 0.75 by now.
  expect(music.currentTime).toBeLessThan(0.75);
  music.dispose();
});

it("long music is streamed instead of decoded, but stops, pauses and loops like other music", async () => {
  provideResources({ "Audio/Music/long.wav": createTone(150) });
  const level = startVolumeMeter();
  const music = await play("long");
  await until(() => music.duration === 150);
  // `loaded` is already true here, so music can be ready without ever having decoded data.
  expect(music.decodedBuffer).toBeNull();
  await until(() => level() > LOUD);

  Audio.pause();
  // Paused music still advances for a moment.
  let position = 0;
  // Waits until two readings 100 ms apart are equal. A position read right after the pause could
  // be outdated, and the check after `resume` would then pass without any progress.
  await until(async () => {
    position = music.currentTime;
    await wait(100);
    return music.currentTime === position;
  });
  expect(Audio.context?.state).toBe("suspended");
  Audio.resume();
  await until(() => music.currentTime > position);

  AudioManager.stopMusic(10);
  // Both conditions matter: the flag shows that the fade has ended, the level that nothing is
  // still sounding.
  await runUntil(() => !music.isPlaying && level() === 0);
  AudioManager.resumeMusic(10);
  await runUntil(() => level() > LOUD);
  // A restart from the beginning would report a smaller position than the one from the pause.
  expect(music.currentTime).toBeGreaterThan(position);

  // The fourth argument is the start position. From 149.9, the end at 150 is 0.1 seconds away, so
  // a position below 1 soon afterwards means that the music has wrapped around.
  music.play(0, 0, 0, 149.9);
  await until(() => music.currentTime < 1);
  expect(music.isPlaying).toBe(true);
  music.dispose();
});

it("long music starts even if the browser loads nothing before `play`", async () => {
  provideResources({ "Audio/Music/long.wav": createTone(150) });
  const media = HTMLMediaElement.prototype;
  // The real setter and the real `play` must be fetched before the spies below replace them.
  const { set: read } = Object.getOwnPropertyDescriptor(media, "src")!;
  const { play: start } = media;
  let address = "";
  // Stores the address without passing it on, so the element has nothing to load until `play` is
  // called.
  vi.spyOn(media, "src", "set").mockImplementation((file) => {
    address = file;
  });
  vi.spyOn(media, "play").mockImplementation(function (this: HTMLMediaElement) {
    // The setter and `play` need the element as `this`, which is why the mock is a `function` and
    // not an arrow function.
    read!.call(this, address);
    return start.call(this);
  });
  const music = await play("long");
  await until(() => music.currentTime > 0);
  music.dispose();
});

it("long music is decoded if the browser refuses to stream it", async () => {
  provideResources({ "Audio/Music/long.wav": createTone(150) });
  // The rejection stands for a browser that does not allow playback. The music must then get a
  // `decodedBuffer`, which stays null for the same file when streaming works.
  vi.spyOn(HTMLMediaElement.prototype, "play").mockRejectedValue(new DOMException("", "NotAllowedError"));
  const level = startVolumeMeter();
  const music = AudioManager.playMusic("long", 100, 100, 10) as AudioBuffer;
  await until(() => music.decodedBuffer);
  await runUntil(() => level() > LOUD);
  music.dispose();
});

it("music that the browser blocks starts with the first tap, also after the app was in the background", async () => {
  provideResources({ "Audio/Music/short.wav": createTone(2), "Audio/Music/long.wav": createTone(150) });
  // Pausing and resuming imitates a trip to the background. Each step waits for the context, since
  // its state changes asynchronously.
  Audio.pause();
  await until(() => Audio.context?.state === "suspended");
  Audio.resume();
  await until(() => Audio.context?.state === "running");
  // Suspends the context directly instead of through `Audio.pause`, as a browser does when it
  // blocks sound before the first tap.
  await Audio.context?.suspend();
  // The second file goes to layer 1, so that it does not replace the first one on layer 0.
  const music = [await play("short"), await play("long", 1)];
  const positions = (): number[] => music.map(({ currentTime }) => currentTime);
  await wait(50);
  expect(positions()).toEqual([0, 0]);
  dispatchEvent(new PointerEvent("pointerup"));
  // The smallest position must grow, so one tap has to start both files.
  await until(() => Math.min(...positions()) > 0);
  for (const buffer of music) buffer.dispose();
});

it("music and sounds continue when a saved game is loaded", async () => {
  const files = { "Audio/Music/long.wav": createTone(150), "Audio/Sounds/rain.wav": createTone(1) };
  provideResources(files);
  const music = await play("long");
  const sound = AudioManager.loadSound("rain");
  // The music must have advanced before saving. With a position near 0, a restart could not be
  // told from a continuation.
  await until(() => sound?.loaded && music.currentTime > 0.1);
  AudioManager.playSound("rain", 50, 100, false, false, true)!.customData.place = "roof";
  const { audioLayers, soundReferences } = AudioManager;
  const load = saveObject({ audioLayers, soundReferences });
  const position = music.currentTime;
  Audio.reset();

  openTestScreen();
  AudioManager.resumeFrom(load());
  const restored = AudioManager.audioLayers[0]?.buffer;
  const [rain] = AudioManager.soundReferences.rain!;
  // The save yields a new buffer, so the progress checked below cannot come from the old one.
  expect(restored).not.toBe(music);
  await until(() => (restored?.currentTime ?? 0) > position);
  // The upper limit catches a position that jumps far ahead, which the check for progress alone
  // would accept.
  expect(restored?.currentTime).toBeLessThan(position + 20);
  await until(() => rain.currentTime > 0);
  const customData = { place: "roof" };
  expect(rain).toMatchObject({ isPlaying: true, loop: true, ownVolume: 50, customData });
  Audio.reset();
});
