import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import type { NumberRange } from "./records";

const FRAMES_PER_SECOND = 60;

export interface FrameBounds {
  min: number;
  max: number;
}

/** Music that plays in silence and is heard only in stretches of random length, after random pauses. In frames. */
export interface RandomMusic {
  playTime: FrameBounds;
  /** Bounds of the pause; an end of 0 stands for the length of the music. */
  playRange: NumberRange;
  fadeTime: number;
  /** Until the next stretch begins; null before the first pause was drawn. */
  startTimer: number | null;
  /** What is left of the stretch. */
  playTimer: number;
}

export function createRandomMusic(
  playTime: FrameBounds,
  playRange: NumberRange,
  fadeTime: number,
): RandomMusic {
  return { playTime, playRange, fadeTime, startTimer: null, playTimer: 0 };
}

/** One frame: begins and ends the stretches in which the music is heard. */
export function fadeRandomly(buffer: AudioBuffer, random: RandomMusic): void {
  if (!buffer.isPlaying || !buffer.duration) return;
  const fadeFrames = Math.max(random.fadeTime, 1);
  random.startTimer ??= randomPause(buffer, random);
  if (random.playTimer > 0) {
    random.playTimer--;
    if (random.playTimer === fadeFrames) buffer.fadeTo(0, fadeFrames);
  }
  if (random.startTimer-- > 0) return;
  const { min, max } = random.playTime;
  const framesLeft = (buffer.duration - buffer.currentTime) * FRAMES_PER_SECOND;
  const stretch = Math.round(Math.min(framesLeft, min + Math.random() * (max - min)));
  // A stretch has room at least for coming and going.
  random.playTimer = Math.max(stretch, 2 * fadeFrames);
  random.startTimer = random.playTimer + randomPause(buffer, random);
  buffer.fadeTo(1, fadeFrames);
}

function randomPause(buffer: AudioBuffer, { playRange }: RandomMusic): number {
  const end = playRange.end || buffer.duration * FRAMES_PER_SECOND;
  return Math.round(playRange.start + Math.random() * (end - playRange.start));
}
