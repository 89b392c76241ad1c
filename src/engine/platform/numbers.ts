export function degreesToRadians(degrees: number): number {
  return (degrees * Math.PI) / 180;
}

/** Limits a playback rate to the range that browsers accept for sounds and movies. */
export function clampPlaybackRate(rate: number): number {
  return Math.min(Math.max(rate, 1 / 16), 16);
}

/** Returns the smallest power of two that is not below `value`, an integer from 1 to 2^30. */
export function nextPow2(value: number): number {
  return value <= 1 ? value : 2 ** (32 - Math.clz32(value - 1));
}

/** Returns `value` modulo `divisor`, with the sign of the divisor: `mod(-1, 4)` is 3. */
export function mod(value: number, divisor: number): number {
  return ((value % divisor) + divisor) % divisor;
}
