/*
 * Tests `AudioManager` without real sound, by replacing Web Audio with fakes whose clock advances
 * when `run` is called. Each started source lands in `sources`, in order of starting, so tests
 * read offsets, volumes and stops from there and end a sound by calling its `onended`. The usual
 * order is to play music or load a sound, await `load`, advance with `run`, and then compare
 * `level` with a percentage. `beforeEach` clears the shared clock, sources and settings and
 * provides a new manager, so no test depends on the one before.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { provideFiles } from "../../tests/testFiles";
import { saveObject } from "../../tests/testSaving";
import { until } from "../../tests/until";
import { Audio } from "../engine/audio/Audio";
import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import type { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import { AudioBufferStream } from "../engine/audio/AudioBufferStream";
import { register } from "../namespaces";
import { provide, type Services } from "../services";
import { AudioManager } from "./AudioManager";
import { createParameters } from "./parameters";
import { ResourceManager } from "./ResourceManager";
import { createSettings } from "./settings";

// The content does not matter, because the fake `decodeAudioData` ignores its input.
provideFiles(() => new ArrayBuffer(8));

/**
 * Duration of every decoded file. Positions of looping music wrap around at this value.
 */
const SECONDS = 10;
/**
 * An object rather than a number, so that the fake context and the tests see the same changing
 * time.
 */
const clock = { time: 0 };
const sources: FakeSource[] = [];

/**
 * Records what the audio code does with a source. It makes no progress by itself: neither time nor
 * `stop` calls `onended`, so a test that needs a natural end must call it.
 */
class FakeSource {
  buffer: unknown = null;
  playbackRate = { value: 1 };
  loop = false;
  onended: (() => void) | null = null;
  /**
   * Stays `NaN` until `start`, so a source that never started cannot pass for one that started at
   * 0.
   */
  offset = Number.NaN;
  stopped = false;
  gain: FakeGain | null = null;
  /**
   * Remembers the gain node, from which `level` reads the volume. Other nodes, such as an
   * analyser, are ignored.
   */
  connect(node: unknown): void {
    if (node instanceof FakeGain) this.gain = node;
  }
  disconnect(): void {}
  /**
   * Sources are listed when they start, not when they are created. The length of `sources` is
   * therefore the number of starts, which several tests use to detect a restart.
   */
  start(_when: number, offset: number): void {
    this.offset = offset;
    sources.push(this);
  }
  stop(): void {
    this.stopped = true;
  }
}

class FakeGain {
  gain = { value: 1 };
  connect(): void {}
}

/**
 * The two levels average (10 + 30) / 2 = 20, which a voice reports as `averageVolume`. The mock
 * also counts how many analysers are created.
 */
const createAnalyser = vi.fn(() => ({
  frequencyBinCount: 2,
  getByteFrequencyData: (levels: Uint8Array) => levels.set([10, 30]),
}));

/** Web Audio with a clock that the test controls. */
class FakeAudioContext {
  state = "running";
  destination = {};
  /**
   * A getter, so that each read returns the current fake time and not the time when the context
   * was created.
   */
  get currentTime(): number {
    return clock.time;
  }
  createGain = () => new FakeGain();
  createBufferSource = () => new FakeSource();
  createAnalyser = createAnalyser;
  decodeAudioData = () => Promise.resolve({ duration: SECONDS });
}

register("gs", { AudioBufferStream });
// Imports are evaluated before this line, so the fake reaches contexts that are created later,
// while the tests run.
vi.stubGlobal("AudioContext", FakeAudioContext);
vi.stubGlobal("addEventListener", () => {});

let manager: AudioManager;
const settings = createSettings();

beforeEach(() => {
  // Empties the array in place, because `FakeSource` and `level` refer to this same array.
  sources.length = 0;
  clock.time = 0;
  // Restores the defaults inside the existing object, since tests change `settings` directly and
  // the provided `GameManager` holds the same object.
  Object.assign(settings, createSettings());
  manager = new AudioManager();
  const defaults = { audio: { voiceVolume: 100, voicePlaybackRate: 100 } };
  provide({
    $PARAMS: createParameters(),
    GameManager: { settings, defaults } as unknown as Services["GameManager"],
    ResourceManager: new ResourceManager(),
    AudioManager: manager,
  });
});

/**
 * Null never counts as loaded, so a call that unexpectedly returned no buffer fails here instead
 * of passing silently.
 */
async function load(buffer: AudioBuffer | null): Promise<void> {
  await until(() => buffer?.loaded);
}

/** Updates the audio manager `frames` times and advances the fake clock of Web Audio. */
function run(frames: number): void {
  for (let frame = 0; frame < frames; frame++) {
    // The clock moves before the update, so each update sees the time of its own frame. 60 frames
    // make one second.
    clock.time += 1 / 60;
    manager.update();
  }
}

/**
 * Volume in percent, by default that of the source started last. The default is evaluated on each
 * call, so a restart switches to the new source. Without a source or gain node, the result is 0.
 */
const level = (source = sources.at(-1)): number => Math.round((source?.gain?.gain.value ?? 0) * 100);

describe("music", () => {
  it("fades out and in, and continues where it stopped", async () => {
    const buffer = manager.playMusic("song", 80);
    await load(buffer);
    run(120);
    manager.stopMusic(30);
    // One frame short of the 30-frame fade-out, the music must still play. The next frame ends it.
    run(29);
    expect(buffer?.isPlaying).toBe(true);
    run(1);
    expect([buffer?.isPlaying, sources[0].stopped]).toEqual([false, true]);
    // A second of silence, which must not move the position.
    run(60);
    manager.resumeMusic(20);
    // 120 frames before the fade-out and 30 during it make 150 / 60 = 2.5 seconds. The level is 0
    // because the fade-in has just begun.
    expect([sources[1].offset, level()]).toEqual([expect.closeTo(2.5), 0]);
    run(10);
    // 10 of 20 fade-in frames give half of 80.
    expect(level()).toBe(40);
    run(30);
    expect(level()).toBe(80);
  });

  it('emits "finishDecode", and stops after the number of frames that a host page sets', async () => {
    const buffer = manager.playMusic({ name: "song", volume: 80 });
    const onDecoded = vi.fn();
    // The second argument of `once` comes back as `data` of the event, next to the event's own
    // properties.
    buffer?.once("finishDecode", "mine", onDecoded);
    await load(buffer);
    expect(onDecoded).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ data: "mine" }));
    expect([manager.music?.name, manager.musicVolume]).toEqual(["song", 80]);
    // Starts without a fade-in at second 2 and plays for 30 frames, of which the last 10 fade out.
    buffer?.play(0, 30, 10, 2);
    run(19);
    expect([sources.at(-1)?.offset, level()]).toEqual([2, 80]);
    run(6);
    // 25 frames have passed, and the factor of the fade-out is down to 0.4: 80 × 0.4 = 32.
    expect(level()).toBe(32);
    run(5);
    expect(buffer?.isPlaying).toBe(false);
    manager.stopMusic();
    expect(manager.music).toBeNull();
  });

  it("reports its audible position, even if it stops looping after some repetitions", async () => {
    const buffer = manager.playMusic("song");
    await load(buffer);
    // 23 seconds are two full passes of 10 seconds plus 3 seconds of the third.
    run(60 * (2 * SECONDS + 3));
    buffer!.loop = false;
    run(60);
    // One second after position 3. Turning off the loop must not bring back the passes already
    // played, which would give 24.
    expect(buffer?.currentTime).toBeCloseTo(4);
  });

  it("keeps each layer's own volume when the player changes the volume", async () => {
    await load(manager.playMusic("song", 60, 100, 0, 0));
    // With a record, volume and rate come from the record, so the fade-in time and the layer move
    // up to second and third place.
    await load(manager.playMusic({ name: "rain", volume: 100 }, 0, 1));
    settings.bgmVolume = 50;
    run(1);
    // The player's 50 percent scales each layer's own volume: 60 becomes 30, and 100 becomes 50.
    expect(sources.map((source) => level(source))).toEqual([30, 50]);
  });

  it("waits while music is switched off, and `changeMusic` restarts it if it is not playing", async () => {
    settings.bgmEnabled = false;
    await load(manager.playMusic("song"));
    expect(sources).toHaveLength(0);
    settings.bgmEnabled = true;
    // The music was remembered while it was switched off, so resuming starts its first source.
    manager.resumeMusic();
    expect(sources).toHaveLength(1);
    manager.changeMusic({ name: "song" });
    // The same music is already playing, so `changeMusic` leaves it alone.
    expect(sources).toHaveLength(1);
    // Ends playback directly on the buffer, while the layer still holds the song.
    manager.audioLayers[0]?.buffer.halt();
    manager.changeMusic({ name: "song" });
    expect(sources).toHaveLength(2);
    // No frame runs after this call, so the music is still at the start of its fade-out.
    // `changeMusic` must start it again nevertheless.
    manager.stopMusic(30);
    manager.changeMusic({ name: "song" });
    expect(sources).toHaveLength(3);
  });

  it("is audible at random times at its own volume, however long it has been playing", async () => {
    // Fixes each random choice at the middle of its range, so that the timing is the same in every
    // run.
    vi.spyOn(Math, "random").mockReturnValue(0.5);
    const [playTime, playRange] = [
      { min: 60, max: 120 },
      { start: 100, end: 200 },
    ];
    const layer = manager.playMusicRandom({ name: "birds", volume: 50 }, 10, 0, playTime, playRange);
    await load(layer!.buffer);
    const levels: number[] = [];
    // 3000 frames are 50 seconds, five times the length of the file, so the random pattern has to
    // survive several loops.
    for (let frame = 0; frame < 3000; frame++) {
      run(1);
      levels.push(level());
    }
    expect(Math.max(...levels)).toBe(50);
    // Collects the frames where sound begins: the level is above 0 and the frame before was silent
    // or does not exist.
    const beginnings = levels.flatMap((value, frame) => (value > 0 && !levels[frame - 1] ? [frame] : []));
    expect(beginnings.length).toBeGreaterThan(10);
    // The music starts with silence, so the frame before the first beginning has level 0.
    expect(levels.at(beginnings[0] - 1)).toBe(0);
    // Music with random silences is audible immediately when it is resumed.
    manager.stopMusic();
    manager.resumeMusic(10);
    run(20);
    expect(level()).toBe(50);
  });

  it("completes its fade-out even if its scene ends meanwhile", async () => {
    const resources = new ResourceManager();
    provide({ ResourceManager: resources });
    // Music requested from now on belongs to this context, which `resources.dispose()` ends below.
    resources.context = resources.createContext();
    const buffer = manager.playMusic("song");
    await load(buffer);
    manager.stopAllMusic(30);
    resources.dispose();
    run(15);
    // Half of the 30 frames leave half of the volume. The manager has already let go of the
    // buffer, although it is still audible.
    expect([level(), manager.audioBuffers]).toEqual([50, []]);
    run(15);
    // The decoded data is released once the fade-out has ended, not when the scene ends.
    expect([sources[0].stopped, buffer?.decodedBuffer]).toEqual([true, null]);
  });

  // Each row holds the end of the title, whether the game stops the music before saving, the
  // settings that change before loading, and the expected buffer. In the first row, 80 percent at
  // a player volume of 50 percent gives 0.4. The other rows do not play and keep 0.8.
  it.each([
    ["with the player's current volume", false, { bgmVolume: 50 }, { isPlaying: true, volume: 0.4 }],
    [
      "but waits while music is switched off",
      false,
      { bgmEnabled: false },
      { isPlaying: false, volume: 0.8 },
    ],
    ["but waits if the game had stopped it", true, {}, { isPlaying: false, volume: 0.8 }],
  ])("continues a saved game at its position, %s", async (_, isPaused, change, expected) => {
    await load(manager.playMusic("song", 80));
    run(120);
    if (isPaused) manager.stopMusic();
    const { audioLayers, soundReferences } = manager;
    // Saved at second 2. The old music runs on during its fade-out below, which must not change
    // the saved position.
    const loadGame = saveObject({ audioLayers, soundReferences });
    manager.stopAllMusic(30);
    Object.assign(settings, change);
    run(60);
    // A new resource manager has no buffers from before, so the restored music cannot borrow the
    // old one.
    provide({ ResourceManager: new ResourceManager() });
    manager.resumeFrom(loadGame());
    expect(manager.audioLayers[0]?.buffer).toMatchObject({ ...expected, currentTime: expect.closeTo(2) });
    // The layer stores the volume in percent and before the player's setting is applied, so it
    // reads 60 in all three cases.
    manager.musicVolume = 60;
    expect(manager.audioLayers[0]?.volume).toBe(60);
  });

  it("stays random in a saved game of a build that stored this under another name", async () => {
    const layer = manager.playMusicRandom({ name: "birds" }, 10)!;
    await load(layer.buffer);
    // Renames `customData` to `random`, the other name under which saved music can carry its
    // random settings.
    const { customData: random, ...music } = layer;
    // The layers are an object with the single key 2, so the layer number has to come from the key
    // and not from the order.
    manager.resumeFrom({ audioLayers: { 2: { ...music, random } }, soundReferences: {} });
    expect(manager.audioLayers[2]).toEqual(layer);
    // Silence shows that the random pattern is active again, since ordinary music would be audible
    // at once.
    expect(level()).toBe(0);
  });
});

// Each row has a call, a function that performs it, and the result it must return. Before each
// function runs, "song" plays at 80 percent as `sources[0]` and "click" as `sources[1]`, both
// already loaded.
it.each<[call: string, run: (music: AudioBuffer, sound: AudioBufferReference) => unknown, effect: unknown]>([
  [
    "music.onEnd",
    (music) => {
      music.onEnd = vi.fn();
      sources[0].onended?.();
      return vi.mocked(music.onEnd).mock.calls[0][0] === music;
    },
    true,
  ],
  [
    "music.onFadeInEnd",
    (music) => {
      const levels: number[] = [];
      // Adds two values per call, so the expected pair also proves that the handler runs once.
      // `play` starts a new source, which makes `level()` read the music and not the click.
      music.onFadeInEnd = ({ volume }) => levels.push(volume, level());
      music.play(30);
      run(40);
      return levels;
    },
    [0.8, 80],
  ],
  [
    "music.volume during a fade, music.onFadeOutEnd",
    (music) => {
      const ended: unknown[] = [];
      music.onFadeOutEnd = ({ isPlaying, volume }) => ended.push(isPlaying, volume);
      // After 5 of 10 frames, the volume is half of 0.8. When the handler runs, playback has ended
      // and the volume is back at 0.8, ready for the next start.
      music.stop(10);
      run(5);
      const middle = music.volume;
      run(5);
      return [middle, ...ended];
    },
    [expect.closeTo(0.4), false, 0.8],
  ],
  [
    "music.decode() for late listeners",
    (music) => {
      const notified: unknown[] = [];
      music.onFinishDecode = (buffer) => notified.push(buffer === music);
      music.on("finishDecode", "event", ({ data }) => notified.push(data));
      // The music is decoded already, so both listeners come too late for the first notification.
      // Calling `decode` again must still reach them, the handler property before the event.
      music.decode();
      return notified;
    },
    [true, "event"],
  ],
  [
    "sound.stop(), sound.resume()",
    (_, sound) => {
      const ended: unknown[] = [];
      sound.onEnd = (reference) => ended.push(reference === sound);
      run(60);
      sound.stop();
      // A second passes while the sound is stopped. `resume` must still start at offset 1, and
      // `stop` must have called `onEnd` once.
      run(60);
      sound.resume();
      return [sound.isPlaying, Math.round(sources.at(-1)!.offset), ended];
    },
    [true, 1, [true]],
  ],
  [
    "sound.dispose(), which lets the sound finish",
    (_, sound) => {
      sound.loop = true;
      // Takes the source before the sound is disposed, to check that very source afterwards.
      const [source] = sources.slice(-1);
      sound.dispose();
      // The source keeps running but no longer loops, so it can reach its end, and
      // `Audio.playbacks` forgets the sound at once.
      return [source.stopped, source.loop, Audio.playbacks.has(sound)];
    },
    [false, false, false],
  ],
  [
    "AudioManager.restore(layers)",
    (music) => {
      // A copy of the layers, since `restore` changes the manager's own.
      const layers = { ...manager.audioLayers };
      // The position in the array is the layer, and null stands for an empty one. A rate of 200
      // percent becomes a `playbackRate` of 2.
      manager.restore([{ name: "song", volume: 50, rate: 200, fadeInTime: 10, playing: true }, null]);
      run(10);
      const heard = [level(), music.playbackRate];
      manager.restore(layers);
      return [...heard, level(), music.playbackRate];
    },
    [50, 2, 80, 1],
  ],
  [
    "AudioManager.play(path, volume, rate, fadeInTime)",
    (music) => {
      manager.disposeMusic();
      // Returns the same buffer as before for this path, but plays it outside the layers, so
      // `audioBuffers` stays empty. Halfway through the 20 fade-in frames, the level is 30 of 60.
      const buffer = manager.play("Audio/Music/song", 60, 50, 20);
      run(10);
      const middle = level();
      run(10);
      return [buffer === music, middle, level(), buffer.playbackRate, manager.audioBuffers];
    },
    [true, 30, 60, 0.5, []],
  ],
  [
    "AudioManager.musicVolume",
    (music) => {
      manager.musicVolume = 50;
      const { volume } = music;
      manager.stopMusic();
      // The volume stays readable after `stopMusic`, although `manager.music` is null by then.
      return [volume, manager.musicVolume];
    },
    [0.5, 50],
  ],
  [
    "AudioBuffer.loopStart and loopLength",
    (music) => {
      // The source is already running, so the new values have to reach it at once. Its `loopEnd`
      // is the start plus the length, 2 + 3 = 5.
      Object.assign(music, { loopStart: 2, loopLength: 3, loop: true });
      return sources[0];
    },
    expect.objectContaining({ loop: true, loopStart: 2, loopEnd: 5 }),
  ],
  [
    "AudioManager.playMusic with the layer as fifth argument after a record, or with null as layer",
    () => {
      // After a record, the layer is normally the third argument. It is undefined here, so the
      // fifth one counts.
      manager.playMusic({ name: "rain" }, 0, undefined, 0, 2);
      // A null layer means layer 0, where "wind" replaces "song". Layer 1 stays empty and has no
      // path.
      manager.playMusic("wind", 100, 100, 0, null);
      return manager.audioBuffersByLayer.map(({ filePath }) => filePath);
    },
    ["Audio/Music/wind", undefined, "Audio/Music/rain"],
  ],
  [
    "AudioManager.prepare(path, volume, rate)",
    () => {
      const { volume, playbackRate, isPlaying } = manager.prepare("Audio/Sounds/rain", 70, 150);
      return [volume, playbackRate, isPlaying];
    },
    [0.7, 1.5, false],
  ],
])("a host page can call %s", async (_, call, effect) => {
  const music = manager.playMusic("song", 80);
  await load(music);
  // A sound must be loaded before `playSound`, which otherwise returns null.
  await load(manager.loadSound("click"));
  expect(call(music!, manager.playSound("click")!)).toEqual(effect);
});

describe("sounds", () => {
  it("can overlap, reuse idle playbacks and keep their own volume", async () => {
    await load(manager.loadSound("click"));
    manager.playSound({ name: "click", volume: 50 });
    manager.playSound("click");
    expect(manager.soundReferences.click).toHaveLength(2);
    settings.seVolume = 50;
    run(1);
    // The player's volume applies with the next update, to playbacks that have already started: 50
    // becomes 25, and 100 becomes 50.
    expect(sources.map((source) => level(source))).toEqual([25, 50]);
    // Ends the first playback. The next call reuses it, so there are still two references.
    sources[0].onended?.();
    manager.playSound("click");
    expect(manager.soundReferences.click).toHaveLength(2);
  });

  it("are removed when their scene has ended, but a host page can still play one that it has kept", async () => {
    const resources = new ResourceManager();
    provide({ ResourceManager: resources });
    // The mock is shared by the whole file and would otherwise include analysers from earlier
    // tests.
    createAnalyser.mockClear();
    const kept: AudioBufferReference[] = [];
    for (const name of ["one", "two", "three"]) {
      resources.context = resources.createContext();
      await load(manager.loadSound(name));
      kept.push(manager.playVoice({ name })!);
      // Playing the next voice removes the entry of the previous scene, whose sound has ended and
      // been released.
      expect(Object.keys(manager.soundReferences)).toEqual([name]);
      // The voice must end before its scene does, because a playback that is still running is
      // kept.
      sources.at(-1)?.onended?.();
      resources.dispose();
    }
    // Three voices in three scenes share at most one analyser.
    expect(createAnalyser.mock.calls.length).toBeLessThan(2);
    kept[0].play();
    // Three starts in the loop and one from the kept reference make four, even though its scene is
    // over.
    expect([kept[0].isPlaying, sources.length]).toEqual([true, 4]);
  });

  it("are silent while they are loading or switched off, and then do not pause the music", async () => {
    await load(manager.playMusic("song"));
    // The sound has not loaded, so `playSound` returns before it reaches `stopMusic`, and the
    // music keeps playing.
    expect(manager.playSound("fanfare", 100, 100, true)).toBeNull();
    expect(manager.audioLayers[0]?.buffer.isPlaying).toBe(true);
    await load(manager.loadSound("fanfare"));
    settings.soundEnabled = false;
    expect(manager.playSound("fanfare")).toBeNull();
    // `soundEnabled` does not apply to voices, so the same file can still be played as one.
    expect(manager.playVoice({ name: "fanfare" })?.averageVolume).toBe(20);
  });

  it("pause the music if they are music effects, and resume it at their end", async () => {
    const music = manager.playMusic("song");
    await load(music);
    await load(manager.loadSound("fanfare"));
    manager.playSound("fanfare", 100, 100, true);
    expect(music?.isPlaying).toBe(false);
    // The natural end calls the handler that resumes the music with a fade-in. `isPlaying` is true
    // from its first frame.
    sources.at(-1)?.onended?.();
    expect(music?.isPlaying).toBe(true);
    // A sound with `musicEffect` only resumes music that it has paused, not music that was stopped before.
    manager.stopMusic();
    // Covers both kinds of sound, since stopping either one calls its end handler.
    for (const isEffect of [false, true]) {
      manager.playSound("fanfare", 100, 100, isEffect);
      manager.stopAllSounds();
      expect(music?.isPlaying).toBe(false);
    }
    // A saved game ends a music effect, but must not resume the music of the game before.
    manager.resumeMusic();
    manager.playSound("fanfare", 100, 100, true);
    manager.resumeFrom({ audioLayers: [], soundReferences: {} });
    expect(music?.isPlaying).toBe(false);
  });
});
