/**
 * Generates pairs of numbers from 0 to 1 that are evenly distributed over the samples of a pixel. The picture has much
 * less noise than with random numbers. Neighbouring pixels use different sequences.
 */
export class LowDiscrepancySequence {
  u = 0.5;
  v = 0.5;
  private pixel = 1;
  private sample = 0;
  private pair = 0;

  /** Restarts the sequence for the given sample of a pixel. */
  startSample(pixel: number, sample: number): void {
    this.pixel = pixel;
    this.sample = sample;
    this.pair = 0;
  }

  /** Stores the next pair in `u` and `v`. */
  next(): void {
    let hash = Math.imul(this.pixel + 1, 0x9e3779b1) ^ Math.imul(++this.pair, 0x85ebca6b);
    hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d);
    hash = Math.imul(hash ^ (hash >>> 12), 0x297a2d39);
    hash ^= hash >>> 15;
    const index = this.sample ^ (hash & 15);
    const u = (hash >>> 16) / 65536 + index * 0.7548776662466927;
    const v = ((hash >>> 3) & 0xffff) / 65536 + index * 0.5698402909980532;
    this.u = u - Math.floor(u);
    this.v = v - Math.floor(v);
  }
}
