import { type Geometry, Ray } from "./Geometry";
import type { Hit } from "./Hit";
import type { LowDiscrepancySequence } from "./LowDiscrepancySequence";
import type { Point, Scene } from "./scene";
import { brightness } from "./srgb";

/**
 * Lowest squared distance to a lamp that is used, in square metres. Smaller distances would cause bright specks next to
 * lamps.
 */
const NEAREST_SQUARED = 0.06;

/** Direction from which sunlight or rain comes. `softness` is the spread of the rays. */
interface Source {
  toward: Point;
  softness: number;
}

/** Measures the light that a point receives directly from the sun and the lamps. */
export class DirectLight {
  red = 0.5;
  green = 0.5;
  blue = 0.5;
  private readonly ray = new Ray();
  private readonly lampShares: Float64Array;

  constructor(
    private readonly scene: Scene,
    private readonly geometry: Geometry,
    private readonly random: LowDiscrepancySequence,
  ) {
    const powers = scene.lamps.map((lamp) => lamp.area * brightness(...lamp.light));
    const all = powers.reduce((sum, power) => sum + power, 0);
    this.lampShares = Float64Array.from(powers, (power) => power / all);
  }

  /** Stores the light that falls on `hit` in `red`, `green` and `blue`. More `candidates` reduce the noise of lamps. */
  measure(hit: Hit, candidates: number): void {
    this.red = this.green = this.blue = 0;
    this.ray.originX = hit.x + hit.normalX * 1e-3;
    this.ray.originY = hit.y + hit.normalY * 1e-3;
    this.ray.originZ = hit.z + hit.normalZ * 1e-3;
    if (this.scene.sun) this.addSunlight(hit);
    if (this.scene.lamps.length > 0) this.addLampLight(hit, candidates);
  }

  /** Whether sunlight or rain from a distant source reaches a point in the air. */
  isOpenTo({ toward, softness }: Source, x: number, y: number, z: number): boolean {
    this.ray.originX = x;
    this.ray.originY = y;
    this.ray.originZ = z;
    this.aimRay(toward, softness);
    return !this.geometry.isBlocked(this.ray, 1e9);
  }

  private aimRay(toward: Point, softness: number): void {
    this.random.next();
    const x = toward[0] + (this.random.u - 0.5) * softness;
    const y = toward[1] + (this.random.v - 0.5) * softness;
    const z = toward[2] + (this.random.u + this.random.v - 1) * softness * 0.5;
    const scale = 1 / Math.sqrt(x * x + y * y + z * z);
    this.ray.directionX = x * scale;
    this.ray.directionY = y * scale;
    this.ray.directionZ = z * scale;
  }

  private addSunlight(hit: Hit): void {
    const { toward, softness, light } = this.scene.sun!;
    this.aimRay(toward, softness);
    const ray = this.ray;
    const facing = ray.directionX * hit.normalX + ray.directionY * hit.normalY + ray.directionZ * hit.normalZ;
    if (facing <= 0 || this.geometry.isBlocked(ray, 1e9)) return;
    this.red += light[0] * facing;
    this.green += light[1] * facing;
    this.blue += light[2] * facing;
  }

  /**
   * Adds the light of all lamps, estimated from one random point on them. Draws `candidates` random points, chooses one
   * of them with a probability proportional to its light, and traces a shadow ray only to this point (resampled
   * importance sampling).
   */
  private addLampLight(hit: Hit, candidates: number): void {
    const ray = this.ray;
    const random = this.random;
    let total = 0;
    let kept = -1;
    let keptPart = 0;
    let keptDistance = 0;
    for (let i = 0; i < candidates; i++) {
      random.next();
      const pick = this.pickLamp(random.u);
      const lamp = this.scene.lamps[pick];
      random.next();
      const a = random.u * 2 - 1;
      const b = random.v * 2 - 1;
      const x = lamp.middle[0] + lamp.across[0] * a + lamp.along[0] * b - ray.originX;
      const y = lamp.middle[1] + lamp.across[1] * a + lamp.along[1] * b - ray.originY;
      const z = lamp.middle[2] + lamp.across[2] * a + lamp.along[2] * b - ray.originZ;
      const squared = x * x + y * y + z * z;
      const distance = Math.sqrt(squared);
      const facing = (x * hit.normalX + y * hit.normalY + z * hit.normalZ) / distance;
      const shining = -(x * lamp.normal[0] + y * lamp.normal[1] + z * lamp.normal[2]) / distance;
      if (facing <= 0 || shining <= 0) continue;
      const part =
        (facing * shining * lamp.area) /
        (Math.max(squared, NEAREST_SQUARED) * this.lampShares[pick] * Math.PI);
      const weight = part * brightness(...lamp.light);
      total += weight;
      random.next();
      if (random.u * total > weight) continue;
      kept = pick;
      keptPart = part / weight;
      keptDistance = distance;
      ray.directionX = x / distance;
      ray.directionY = y / distance;
      ray.directionZ = z / distance;
    }
    if (kept < 0 || this.geometry.isBlocked(ray, keptDistance - 0.012)) return;
    const light = this.scene.lamps[kept].light;
    const scale = (keptPart * total) / candidates;
    this.red += light[0] * scale;
    this.green += light[1] * scale;
    this.blue += light[2] * scale;
  }

  private pickLamp(random: number): number {
    const shares = this.lampShares;
    let lamp = 0;
    let rest = random;
    while (lamp < shares.length - 1 && rest > shares[lamp]) rest -= shares[lamp++];
    return lamp;
  }
}
