/** Mixes two channels; a weight of 255 gives the source, 0 the target. Rounds down, also below zero. */
export function mix(source: number, target: number, weight: number): number {
  return Math.floor((source * weight + target * (255 - weight)) / 255);
}
