import type { AudioPlayback } from "./AudioPlayback";

let output: AudioContext | null | undefined;

/** What is sounding just now. */
const playbacks = new Set<AudioPlayback>();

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
    for (const touch of ["pointerup", "touchend", "keydown"]) addEventListener(touch, unlock);
    return output;
  },

  /** In seconds; stands still while the output is paused. */
  get time(): number {
    return output?.currentTime ?? 0;
  },

  /** The app went to the background: everything stands still until `resume`. */
  pause(): void {
    output?.suspend();
  },

  resume(): void {
    output?.resume();
  },

  /** Stops everything at once, as a change of scene does. */
  reset(): void {
    for (const playback of [...playbacks]) playback.halt();
  },
};

/** A device without sound may know audio and refuse it all the same. */
function createOutput(): AudioContext | null {
  try {
    return new AudioContext();
  } catch (error) {
    console.warn(`[Audio] this device plays no sound (${error}); the game goes on in silence`);
    return null;
  }
}

function unlock(): void {
  if (output?.state !== "running") output?.resume();
}
