/*
 * Renders a scene by averaging many random camera rays per pixel. For each sample, `traceRow`
 * restarts the number sequence, aims the eye ray and follows it; the results add up in `pixel`,
 * which is then divided by the number of samples and written to the film. Colour and light go to
 * separate channels, so the light on a visible point does not contain that point's own colour. The
 * rays, hits and query results are reused objects that the next step overwrites, so the order of
 * calls matters.
 */
import { DirectLight } from "./DirectLight";
import { BACKDROP_DEPTH, Channel, type Film } from "./Film";
import { Geometry, Ray } from "./Geometry";
import { Hit } from "./Hit";
import { LowDiscrepancySequence } from "./LowDiscrepancySequence";
import type { Scene } from "./scene";
import { toLinear } from "./srgb";

/**
 * `addLight` measures direct light at the visible point and after each bounce, so a path has at
 * most four lit points.
 */
const BOUNCES = 3;
/** Interval of the samples that also measure the light, which is slow. All samples measure shape and colour. */
const LIGHT_EVERY = 2;
/** Distance from the camera, in metres, up to which the air can show sunbeams and rain. */
export const AIR_REACH = 12;

/** Traces rays from the camera through a scene and stores the result in a film. */
export class PathTracer {
  private readonly geometry: Geometry;
  /**
   * Shared with `direct`, so that both draw from the same sequence. An additional call of `next`
   * shifts all later pairs of the sample.
   */
  private readonly random = new LowDiscrepancySequence();
  private readonly direct: DirectLight;
  /**
   * Keeps the camera ray for the whole sample, because the air, the backdrop and the reflection
   * still read it. Secondary rays use `ray`.
   */
  private readonly eye = new Ray();
  private readonly ray = new Ray();
  private readonly seen: Hit;
  /**
   * Holds surfaces met by secondary rays. `addReflection` fills it while `seen` is still needed
   * for `addLight`.
   */
  private readonly other: Hit;
  private readonly pixel = new Float64Array(Channel.SIZE);

  constructor(private readonly scene: Scene) {
    this.geometry = new Geometry(scene.shapes);
    this.direct = new DirectLight(scene, this.geometry, this.random);
    this.seen = new Hit(scene);
    this.other = new Hit(scene);
  }

  /** Traces one row of the film. `samples` is the number of rays per pixel and should be even. */
  traceRow(film: Film, row: number, samples: number): void {
    // Exact only for even numbers: of 5 samples, the three samples 0, 2 and 4 would measure light,
    // but the divisor would be 2.5.
    const lightSamples = samples / LIGHT_EVERY;
    for (let column = 0; column < film.width; column++) {
      const pixel = this.pixel.fill(0);
      const number = row * film.width + column;
      for (let sample = 0; sample < samples; sample++) {
        this.random.startSample(number, sample);
        this.aimEyeRay(film, column, row);
        this.traceEyeRay(film, column, sample % LIGHT_EVERY === 0);
      }
      for (let c = 0; c < Channel.SIZE; c++) {
        // Only these channels are filled by every second sample. Light seen in reflections goes to
        // the glow channels, which all samples fill.
        const isLight = c === Channel.air || (c >= Channel.light && c < Channel.light + 3);
        film.data[number * Channel.SIZE + c] = pixel[c] / (isLight ? lightSamples : samples);
      }
    }
  }

  private aimEyeRay(film: Film, column: number, row: number): void {
    const { eye, turn, focal, horizon } = this.scene.camera;
    // The camera is defined for a picture 1280 pixels wide. In a film of width 32, one pixel
    // covers 40 of those units, and column 16 starts at the centre, 16 × 40 - 640 = 0.
    const scale = 1280 / film.width;
    this.random.next();
    const across = ((column + this.random.u) * scale - 640) / focal;
    const up = (horizon - (row + this.random.v) * scale) / focal;
    const x = Math.sin(turn) + Math.cos(turn) * across;
    const z = Math.cos(turn) - Math.sin(turn) * across;
    const length = Math.sqrt(x * x + up * up + z * z);
    this.eye.originX = eye[0];
    this.eye.originY = eye[1];
    this.eye.originZ = eye[2];
    this.eye.directionX = x / length;
    this.eye.directionY = up / length;
    this.eye.directionZ = z / length;
  }

  private traceEyeRay(film: Film, column: number, withLight: boolean): void {
    const pixel = this.pixel;
    const shape = this.geometry.findNearest(this.eye);
    // Copied at once, because later queries, such as the one for a reflection, replace the
    // geometry's distance.
    const distance = this.geometry.distance;
    if (this.scene.air && withLight) this.addLitAir(this.scene.air, shape < 0 ? AIR_REACH : distance);
    if (shape < 0) {
      this.addBackdrop(column / film.width);
      return;
    }
    const hit = this.seen;
    hit.readSurface(this.eye, distance, shape, true);
    pixel[Channel.color] += hit.red;
    pixel[Channel.color + 1] += hit.green;
    pixel[Channel.color + 2] += hit.blue;
    pixel[Channel.normal] += hit.normalX;
    pixel[Channel.normal + 1] += hit.normalY;
    pixel[Channel.normal + 2] += hit.normalZ;
    pixel[Channel.depth] += distance;
    this.addGlow(hit.glowRed, hit.glowGreen, hit.glowBlue);
    if (hit.surface.crisp && hit.isOn(hit.surface.pictureFace)) pixel[Channel.crisp]++;
    if (hit.surface.leaf) pixel[Channel.leaf]++;
    if (hit.surface.gloss && hit.isOn(hit.surface.glossFace)) this.addReflection(hit, hit.surface.gloss);
    if (withLight) this.addLight(hit);
  }

  private addGlow(red: number, green: number, blue: number): void {
    this.pixel[Channel.glow] += red;
    this.pixel[Channel.glow + 1] += green;
    this.pixel[Channel.glow + 2] += blue;
  }

  private addBackdrop(across: number): void {
    const { backdrop, backdropHorizon, backdropGain, camera } = this.scene;
    const { directionX, directionY, directionZ } = this.eye;
    // Dividing by the forward component undoes the normalisation in `aimEyeRay` and restores the
    // slope `up`. With a focal length of 900, a slope of 0.4 moves the row up by half the
    // picture's height.
    const ahead = directionX * Math.sin(camera.turn) + directionZ * Math.cos(camera.turn);
    const up = ((directionY / ahead) * camera.focal) / 720;
    // Rays beyond the top or bottom of the picture take its edge row. The limit of 0.999 keeps the
    // row index below `height`.
    const row = Math.min(0.999, Math.max(0, backdropHorizon - up));
    const { width, height, data } = backdrop;
    const i = (Math.floor(row * height) * width + Math.floor(across * width)) * 4;
    this.addGlow(
      toLinear[data[i]] * backdropGain,
      toLinear[data[i + 1]] * backdropGain,
      toLinear[data[i + 2]] * backdropGain,
    );
    this.pixel[Channel.normal + 2]++;
    this.pixel[Channel.depth] += BACKDROP_DEPTH;
    this.pixel[Channel.outside]++;
  }

  /**
   * Adds the length, in metres, of the air that sunbeams or rain reach in front of a surface. Estimates the length from
   * one random point of the air.
   */
  private addLitAir(air: NonNullable<Scene["air"]>, distance: number): void {
    const far = Math.min(distance, AIR_REACH);
    const { originX, originY, originZ, directionX, directionY, directionZ } = this.eye;
    this.random.next();
    const t = this.random.u * far;
    if (
      this.direct.isOpenTo(air, originX + directionX * t, originY + directionY * t, originZ + directionZ * t)
    ) {
      // Adding the full length for a lit point and nothing otherwise gives the right mean: if a
      // quarter of 12 metres is lit, a quarter of the samples add 12, which averages 3.
      this.pixel[Channel.air] += far;
    }
  }

  private addReflection(hit: Hit, gloss: number): void {
    const { eye, ray, random, scene } = this;
    const straight =
      eye.directionX * hit.normalX + eye.directionY * hit.normalY + eye.directionZ * hit.normalZ;
    // Reflections grow towards grazing angles. With a gloss of 0.4, the share is 0.1 when looking
    // straight at the surface and approaches 0.4 along it.
    const share = gloss * (0.25 + 0.75 * (1 - Math.abs(straight)) ** 3);
    const rough = hit.surface.roughness ?? 0.05;
    random.next();
    // Starts 1 mm off the surface, so that the ray does not hit the surface it leaves.
    ray.originX = hit.x + hit.normalX * 1e-3;
    ray.originY = hit.y + hit.normalY * 1e-3;
    ray.originZ = hit.z + hit.normalZ * 1e-3;
    ray.directionX = eye.directionX - 2 * straight * hit.normalX + (random.u - 0.5) * rough;
    ray.directionY = eye.directionY - 2 * straight * hit.normalY + (random.v - 0.5) * rough * 0.5;
    ray.directionZ = eye.directionZ - 2 * straight * hit.normalZ + (random.v - 0.5) * rough;
    const shape = this.geometry.findNearest(ray);
    if (shape < 0) {
      this.addGlow(share * scene.sky[0], share * scene.sky[1], share * scene.sky[2]);
      return;
    }
    const there = this.other;
    there.readSurface(ray, this.geometry.distance, shape, false);
    this.direct.measure(there, 2);
    const { red, green, blue } = this.direct;
    // No further ray is followed from here, so `ambient` takes the place of light from other
    // surfaces.
    this.addGlow(
      share * (there.glowRed + there.red * (red + scene.ambient[0])),
      share * (there.glowGreen + there.green * (green + scene.ambient[1])),
      share * (there.glowBlue + there.blue * (blue + scene.ambient[2])),
    );
  }

  /**
   * Adds the light on a visible point: direct light, and light that reaches the point over up to three other surfaces.
   */
  private addLight(seen: Hit): void {
    const { pixel, direct, geometry, ray, random } = this;
    const share = seen.surface.lightShare ?? 1;
    let red = 1;
    let green = 1;
    let blue = 1;
    let hit = seen;
    for (let bounce = 0; ; bounce++) {
      direct.measure(hit, bounce === 0 ? 4 : 2);
      // Limits the rare, very bright samples, for example next to a lamp, that would show as
      // specks. After a bounce, a direct light of 10 counts as 4.
      const cap = bounce === 0 ? 40 : 4;
      pixel[Channel.light] += share * red * Math.min(cap, direct.red);
      pixel[Channel.light + 1] += share * green * Math.min(cap, direct.green);
      pixel[Channel.light + 2] += share * blue * Math.min(cap, direct.blue);
      if (bounce === BOUNCES) return;
      // Must run before `readSurface`, because from the second bounce on `hit` is the same object
      // as `other`.
      this.scatterRay(hit);
      const shape = geometry.findNearest(ray);
      if (shape < 0) {
        if (this.scene.open) this.addSky(share * red, share * green, share * blue);
        return;
      }
      hit = this.other;
      hit.readSurface(ray, geometry.distance, shape, false);
      red *= hit.red;
      green *= hit.green;
      blue *= hit.blue;
      // Ends dim paths at random and strengthens the others to keep the mean. With factors 0.5,
      // 0.25 and 0.1, half of the paths stop and the rest continue with 1, 0.5 and 0.2.
      const chance = Math.max(red, green, blue);
      random.next();
      if (random.u > chance) return;
      red /= chance;
      green /= chance;
      blue /= chance;
    }
  }

  private addSky(red: number, green: number, blue: number): void {
    const [skyRed, skyGreen, skyBlue] = this.scene.sky;
    // Reads the direction that `scatterRay` has just set. Rays below the horizon get the horizon's
    // brightness of 0.7.
    const height = 0.7 + 0.5 * Math.max(0, this.ray.directionY);
    this.pixel[Channel.light] += red * skyRed * height;
    this.pixel[Channel.light + 1] += green * skyGreen * height;
    this.pixel[Channel.light + 2] += blue * skyBlue * height;
  }

  /** Reflects `ray` from a matte surface in a random direction, most likely along the normal. */
  private scatterRay(hit: Hit): void {
    const { ray, random } = this;
    const { normalX: x, normalY: y, normalZ: z } = hit;
    random.next();
    const angle = random.u * 2 * Math.PI;
    // The roots spread the points evenly over a disc and lift them onto the half sphere, so a² +
    // b² + up² = 1. This density already contains the cosine of the angle to the normal, so
    // `addLight` multiplies by the colour alone.
    const radius = Math.sqrt(random.v);
    const a = Math.cos(angle) * radius;
    const b = Math.sin(angle) * radius;
    const up = Math.sqrt(1 - random.v);
    // Construct two directions along the surface from the normal. The method needs no branch except for the sign of z.
    const sign = z >= 0 ? 1 : -1;
    // `sign` matches z, so the divisor is at least 1 in size. For the normal (0, 1, 0), c is -1
    // and d is 0, and the new direction becomes (a, up, -b).
    const c = -1 / (sign + z);
    const d = x * y * c;
    ray.originX = hit.x + x * 1e-3;
    ray.originY = hit.y + y * 1e-3;
    ray.originZ = hit.z + z * 1e-3;
    ray.directionX = (1 + sign * x * x * c) * a + d * b + x * up;
    ray.directionY = sign * d * a + (sign + y * y * c) * b + y * up;
    ray.directionZ = -sign * x * a - y * b + z * up;
  }
}
