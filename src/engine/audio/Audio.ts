import type { AudioPlayback } from "./AudioPlayback";

let output: AudioContext | null | undefined;
let isPaused = false;

/** Playbacks that are currently playing. */
const playbacks = new Set<AudioPlayback>();

/** Host page's own sound player, which does not use the game's audio context. */
interface HostPagePlayer {
  isPlaying: boolean;
  stop(fadeOutFrames: number): void;
  resume(fadeInFrames: number): void;
}

const players = new Set<HostPagePlayer>();
/** Host pages' players that are paused while the app is in the background. */
const pausedPlayers = new Set<HostPagePlayer>();
/** Sounds that are not disposed. The references are weak, because the game does not dispose of every sound. */
let sounds: WeakRef<AudioPlayback>[] = [];

/**
 * Audio output of the game. It starts with the first tap or key press, because browsers keep a page silent until then.
 */
export const Audio = {
  playbacks,

  /** Audio context, created on first use. Null if the device has no audio. */
  get context(): AudioContext | null {
    if (output !== undefined) return output;
    output = createOutput();
    for (const eventName of ["pointerup", "touchend", "keydown"])
      addEventListener(eventName, resumeAfterInput);
    return output;
  },

  /** Time in seconds. It stops while the output is paused. */
  get time(): number {
    return output?.currentTime ?? 0;
  },

  /** All sounds and host pages' players, except disposed ones. */
  get audioBuffers(): (AudioPlayback | HostPagePlayer)[] {
    return [...sounds.flatMap((reference) => reference.deref() ?? []), ...players];
  },

  addSound(sound: AudioPlayback): void {
    sounds = sounds.filter((reference) => reference.deref());
    sounds.push(new WeakRef(sound));
  },

  removeSound(sound: AudioPlayback): void {
    sounds = sounds.filter((reference) => reference.deref() !== sound);
  },

  /** Registers a host page's player, so that it pauses while the app is in the background. */
  addAudioBuffer(player: HostPagePlayer): void {
    players.add(player);
  },

  removeAudioBuffer(player: HostPagePlayer): void {
    players.delete(player);
    pausedPlayers.delete(player);
  },

  /** Pauses the sound until `resume` is called, because the app is in the background. Taps do not resume the sound. */
  pause(): void {
    isPaused = true;
    output?.suspend();
    for (const player of players) if (player.isPlaying) pausePlayer(player);
  },

  resume(): void {
    isPaused = false;
    output?.resume();
    for (const player of pausedPlayers) player.resume(0);
    pausedPlayers.clear();
  },

  /** Stops all playbacks immediately, for a change of scene. */
  reset(): void {
    for (const playback of [...playbacks]) playback.halt();
  },
};

function pausePlayer(player: HostPagePlayer): void {
  try {
    player.stop(0);
    pausedPlayers.add(player);
  } catch (error) {
    console.warn(
      `[Audio] a player of the host page does not stop (${error}); it continues in the background`,
    );
  }
}

/** Creates the audio context. Returns null if the device refuses to play sound, although its browser supports audio. */
function createOutput(): AudioContext | null {
  try {
    return new AudioContext();
  } catch (error) {
    console.warn(`[Audio] this device plays no sound (${error}); the game continues without sound`);
    return null;
  }
}

function resumeAfterInput(): void {
  if (!isPaused && output?.state !== "running") output?.resume();
}
