import type { AudioPlayback } from "./AudioPlayback";

let output: AudioContext | null | undefined;
let isPaused = false;

/** What is sounding just now. */
const playbacks = new Set<AudioPlayback>();

/** Whatever a page plays by itself, past our output. */
interface HostPagePlayer {
  isPlaying: boolean;
  stop(fadeOutFrames: number): void;
  resume(fadeInFrames: number): void;
}

const players = new Set<HostPagePlayer>();
/** Those that wait for the app to come back. */
const pausedPlayers = new Set<HostPagePlayer>();

/**
 * Where all sound goes. Browsers keep a page silent until the player has touched it; the first tap or key opens the
 * output.
 */
export const Audio = {
  playbacks,

  /** Made when it is first needed; null where the platform has no audio. */
  get context(): AudioContext | null {
    if (output !== undefined) return output;
    output = createOutput();
    for (const touch of ["pointerup", "touchend", "keydown"]) addEventListener(touch, resumeAfterInput);
    return output;
  },

  /** In seconds; stands still while the output is paused. */
  get time(): number {
    return output?.currentTime ?? 0;
  },

  /** Lets a page's own player rest while the app is in the background. */
  addAudioBuffer(player: HostPagePlayer): void {
    players.add(player);
  },

  removeAudioBuffer(player: HostPagePlayer): void {
    players.delete(player);
    pausedPlayers.delete(player);
  },

  /** The app went to the background: everything stands still until `resume`, whatever is tapped. */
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

  /** Stops everything at once, as a change of scene does. */
  reset(): void {
    for (const playback of [...playbacks]) playback.halt();
  },
};

function pausePlayer(player: HostPagePlayer): void {
  try {
    player.stop(0);
    pausedPlayers.add(player);
  } catch (error) {
    console.warn(`[Audio] a player of the page does not stop (${error}); it is heard in the background`);
  }
}

/** A device without sound may know audio and refuse it all the same. */
function createOutput(): AudioContext | null {
  try {
    return new AudioContext();
  } catch (error) {
    console.warn(`[Audio] this device plays no sound (${error}); the game goes on in silence`);
    return null;
  }
}

function resumeAfterInput(): void {
  if (!isPaused && output?.state !== "running") output?.resume();
}
