export function degreesToRadians(degrees: number): number {
  return (degrees * Math.PI) / 180;
}

/** The nearest speed at which browsers play files of sounds and movies; others they refuse. */
export function clampPlaybackRate(rate: number): number {
  return Math.min(Math.max(rate, 1 / 16), 16);
}

/** The smallest power of two that is not below a whole number from 1 to 2^30. */
export function nextPow2(value: number): number {
  return value <= 1 ? value : 2 ** (32 - Math.clz32(value - 1));
}

/** The remainder with the sign of the divisor, so -1 by 4 gives 3. */
export function mod(value: number, divisor: number): number {
  return ((value % divisor) + divisor) % divisor;
}
