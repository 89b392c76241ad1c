import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import type { NumberRange } from "./records";

const FRAMES_PER_SECOND = 1000 / 16.6;

export interface FrameBounds {
  min: number;
  max: number;
}

/** State of music that is only audible at random times and silent in between. All times are frames. */
export interface RandomMusic {
  /** Value of the parameter `playType` of "gs.PlayMusic" that selects this kind of music. */
  playType: 1;
  playTime: FrameBounds;
  /** Shortest and longest silence. If `end` is 0, a silence is at most as long as the music. */
  playRange: NumberRange;
  fadeTime: number;
  /** Frames until the music becomes audible again; null before the first silence. */
  startTimer: number | null;
  /** Remaining frames in which the music is audible. */
  playTimer: number;
}

export function createRandomMusic(
  playTime: FrameBounds,
  playRange: NumberRange,
  fadeTime: number,
): RandomMusic {
  return { playType: 1, playTime, playRange, fadeTime, startTimer: null, playTimer: 0 };
}

/** Fades the music in and out at random times. Called once a frame. */
export function fadeRandomly(buffer: AudioBuffer, random: RandomMusic): void {
  if (!buffer.isPlaying || !buffer.duration) return;
  const fadeFrames = Math.max(random.fadeTime, 1);
  random.startTimer ??= randomPause(buffer, random);
  if (random.playTimer > 0) {
    random.playTimer--;
    if (random.playTimer === fadeFrames) buffer.fadeTo(0, fadeFrames);
  }
  if (--random.startTimer > 0) return;
  const { min, max } = random.playTime;
  const framesLeft = (buffer.duration - buffer.currentTime) * FRAMES_PER_SECOND;
  const interval = Math.round(Math.min(framesLeft, min + Math.random() * (max - min)));
  // The interval must be long enough to fade in and out.
  random.playTimer = Math.max(interval, 2 * fadeFrames);
  random.startTimer = random.playTimer + randomPause(buffer, random);
  buffer.fadeTo(1, fadeFrames);
}

function randomPause(buffer: AudioBuffer, { playRange }: RandomMusic): number {
  const end = playRange.end || buffer.duration * FRAMES_PER_SECOND;
  return Math.round(playRange.start + Math.random() * (end - playRange.start));
}
