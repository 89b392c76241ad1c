/**
 * Mixes two colour channels. A weight of 255 returns `source`, a weight of 0 returns `target`. Rounds down, also for
 * negative results.
 */
export function mix(source: number, target: number, weight: number): number {
  return Math.floor((source * weight + target * (255 - weight)) / 255);
}
