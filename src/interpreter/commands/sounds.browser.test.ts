/*
 * Runs the sound and music commands on a test stage and checks which audio buffers play and for
 * how many frames the commands stay blocked. Before each test, generated tones stand in for the
 * audio files and are loaded in full, because a command computes its wait from the duration of the
 * sound. AudioManager is shared by the tests, so all sounds and music stop after each one.
 */
import { beforeEach, expect, it } from "vitest";
import { createTone } from "../../../tests/createTone";
import { provideResources } from "../../../tests/testFiles";
import { countBlockedFrames, openTestStage, run, type Step } from "../../../tests/testStage";
import { until } from "../../../tests/until";
import { AudioManager, GameManager } from "../../services";

const bell = { name: "bell", volume: 50, playbackRate: 100 };
const theme = { name: "theme", volume: 80, playbackRate: 100 };

beforeEach(async () => {
  openTestStage();
  const [second, two] = [createTone(1), createTone(2)];
  provideResources({
    "Audio/Sounds/bell.wav": second,
    "Audio/Music/theme.wav": two,
    "Audio/Music/rain.wav": two,
    "Audio/Sounds/unknown": null,
  });
  const files = [AudioManager.loadSound(bell), AudioManager.loadMusic(theme), AudioManager.loadMusic("rain")];
  await until(() => files.every((file) => file?.loaded));
  return () => {
    AudioManager.stopAllSounds();
    AudioManager.stopAllMusic();
  };
});

it.each([
  ["gs.PlaySound", { sound: bell }, 60],
  ["gs.PlaySound", { sound: bell, loop: 1 }, 0],
  ["gs.PlaySound", { sound: { name: "unknown" } }, 0],
  ["gs.PlayMusic", { music: theme, loop: 0 }, 120],
  ["gs.PlayMusic", { music: theme }, 0],
  ["gs.PlayMusic", { music: theme, loop: 0, playType: 1 }, 0],
])("%s %o blocks the commands for %i frames", (id, params, frames) => {
  // One more frame is counted than the command waits: the one-second bell gives 61 and the
  // two-second theme 121. Looping sounds, intermittent music and a sound without a file expect 0,
  // which `frames &&` leaves unchanged.
  expect(countBlockedFrames([id, { ...params, waitForCompletion: 1 }])).toBe(frames && frames + 1);
});

it("music stops and resumes separately on each layer", () => {
  const layers = () => [0, 1].map((layer) => AudioManager.audioLayers[layer]?.buffer.isPlaying);
  run(["gs.PlayMusic", { music: theme }], ["gs.PlayMusic", { music: { ...theme, name: "rain" }, layer: 1 }]);
  // Without a `layer`, the command acts on layer 0, so the rain on layer 1 plays on.
  run(["gs.StopMusic"]);
  expect(layers()).toEqual([false, true]);
  run(["gs.ResumeMusic"], ["gs.PauseMusic", { layer: 1 }]);
  expect(layers()).toEqual([true, false]);
});

it("sounds of one name overlap and stop together, and locked fields take the defaults", () => {
  run(
    ["gs.AudioDefaults", { soundVolume: 20 }],
    ["gs.PlaySound", { sound: bell }],
    ["gs.PlaySound", { sound: bell, fieldFlags: { "sound.volume": 1 } }],
  );
  // References are in the order of playing: the first keeps the bell's own volume of 50, the
  // second has it locked and takes the default of 20.
  const [first, second] = AudioManager.soundReferences.bell;
  expect([first.ownVolume, second.ownVolume, first.isPlaying, second.isPlaying]).toEqual([
    50,
    20,
    true,
    true,
  ]);
  run(["gs.StopSound", { sound: bell }]);
  expect([first.isPlaying, second.isPlaying]).toEqual([false, false]);
});

it("a music effect pauses the music until it ends", () => {
  run(["gs.PlayMusic", { music: theme }], ["gs.PlaySound", { sound: bell, musicEffect: 1 }]);
  const music = AudioManager.audioLayers[0]?.buffer;
  expect(music?.isPlaying).toBe(false);
  run(["gs.StopSound", { sound: bell }]);
  expect(music?.isPlaying).toBe(true);
});

it("no sound plays or blocks the commands while the player skips or has disabled sounds", () => {
  const play: Step = ["gs.PlaySound", { sound: bell, waitForCompletion: 1 }];
  GameManager.settings.soundEnabled = false;
  expect(countBlockedFrames(play)).toBe(0);
  GameManager.settings.soundEnabled = true;
  GameManager.tempSettings.skip = true;
  expect(countBlockedFrames(play)).toBe(0);
  GameManager.tempSettings.skip = false;
  // No reference exists, so both attempts ended before a sound was created.
  expect(AudioManager.soundReferences.bell).toBeUndefined();
});
