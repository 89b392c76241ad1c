/*
 * Checks the geometry queries and the light of the path tracer against answers found another way.
 * The first two tests send single rays and compare the result with a brute-force search or with
 * the known outline of a cut-out board. The others build a small model, merge its shapes into
 * `emptyScene`, trace a tiny film and compare the mean of a channel with an expected value.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../lib/seededRandom";
import { Model } from "../model/Model";
import { Channel, Film } from "./Film";
import { Geometry, Ray } from "./Geometry";
import { PathTracer } from "./PathTracer";
import type { Picture, Scene } from "./scene";

/**
 * The sky is black and there is no sun or ambient light, so light comes only from what a test
 * adds. With `horizon` at -600, the slopes of the camera's rays run from -600 / 900 at the top to
 * -1320 / 900 at the bottom. They all point down, at a floor or a large board.
 */
const emptyScene: Omit<Scene, "shapes" | "surfaces" | "lamps"> = {
  sun: null,
  sky: [0, 0, 0],
  open: false,
  ambient: [0, 0, 0],
  backdrop: { width: 1, height: 1, data: new Uint8Array(4) },
  backdropHorizon: 0.5,
  backdropGain: 1,
  air: null,
  camera: { eye: [0, 1, -2], turn: 0, focal: 900, horizon: -600 },
};

function trace(scene: Scene): Film {
  const film = new Film(32, 18);
  const tracer = new PathTracer(scene);
  for (let row = 0; row < film.height; row++) tracer.traceRow(film, row, 64);
  return film;
}

const mean = (values: Float32Array): number => values.reduce((sum, value) => sum + value, 0) / values.length;

/** Returns the mean red light of all pixels. */
const lightOn = (scene: Scene): number => mean(trace(scene).channelPlane(Channel.light));

test("the bounding volume tree finds the same shapes as a test of each shape", () => {
  const random = seededRandom(5);
  const model = new Model();
  const randomPoint = () => [random() * 10, random() * 10, random() * 10] as const;
  for (let i = 0; i < 60; i++) {
    const pose = { turn: random() * 6, tilt: random() * 6, roll: random() * 6 };
    model.box(randomPoint(), [1 + random(), 0.2, 1], "#808080", pose);
    model.ball(randomPoint(), [0.5, 0.9, 0.3], "#808080", pose);
    model.tube(randomPoint(), 0.5, 1.5, "#808080", 0.3, pose);
    model.taper(randomPoint(), [1, 1, 2], [0.4, 0.1], "#808080", pose);
  }
  const together = new Geometry(model.shapes);
  const alone = model.shapes.map((shape) => new Geometry([shape]));
  let hits = 0;
  for (let i = 0; i < 400; i++) {
    const ray = new Ray();
    [ray.originX, ray.originY, ray.originZ] = [-5, random() * 10, random() * 10];
    [ray.directionX, ray.directionY, ray.directionZ] = [1, random() - 0.5, random() - 0.5];
    // `distance` belongs to the latest query, so it is read only after `findNearest` has reported
    // a hit. A miss counts as infinitely far.
    const distances = alone.map((one) => (one.findNearest(ray) < 0 ? Infinity : one.distance));
    const nearest = Math.min(...distances);
    const found = together.findNearest(ray);
    expect(found).toBe(nearest === Infinity ? -1 : distances.indexOf(nearest));
    // The nearest shape must block a ray that ends just behind it, but not one that ends just
    // before it. After a miss the limit stays Infinity, and still nothing may block.
    expect(together.isBlocked(ray, nearest + 0.01)).toBe(nearest < Infinity);
    expect(together.isBlocked(ray, nearest - 0.01)).toBe(false);
    if (found >= 0) hits++;
  }
  // Without enough hits, the comparisons above could pass on rays that merely miss.
  expect(hits).toBeGreaterThan(200);
});

test("rays hit a board only at the opaque parts of its picture, also if its group is rotated", () => {
  // A picture for a board of 2 × 1 metres. Its left half is opaque, its right half transparent.
  const picture = { width: 2, height: 1, data: new Uint8Array([255, 255, 255, 255, 0, 0, 0, 0]) };
  const meets = (turn: number, x: number, y: number) => {
    const model = new Model();
    model.at(5, 0, 0, turn).board([0, 0, 0], [2, 1], { color: [1, 1, 1], picture });
    const ray = new Ray();
    [ray.originX, ray.originY, ray.originZ] = [x, y, -3];
    [ray.directionX, ray.directionY, ray.directionZ] = [0, 0, 1];
    return new Geometry(model.shapes).findNearest(ray) === 0;
  };
  // The board covers x from 4 to 6. A ray at 4.9 meets it at 0.45 of its width, in the opaque
  // pixel; one at 5.1 meets it at 0.55, in the transparent pixel.
  expect([4.1, 4.9, 5.1, 5.9, 6.1].map((x) => meets(0, x, 0.5))).toEqual([true, true, false, false, false]);
  expect([4.1, 4.9, 5.1, 5.9].map((x) => meets(Math.PI, x, 0.5))).toEqual([false, false, true, true]);
  expect(meets(0, 4.5, 1.1)).toBe(false);
});

test("a drawing's soft edge hides the board's colour, and `lightShare` reduces the light but not the colour", () => {
  // Alpha 160 is above the limit of 127 in `boardDistance`, so rays stop at the board although the
  // pixel is partly transparent.
  const black = { width: 1, height: 1, data: new Uint8Array([0, 0, 0, 160]) };
  const grey = { width: 1, height: 1, data: new Uint8Array([128, 128, 128, 255]) };
  const drawn = (picture: Picture, lightShare?: number) => {
    const { shapes, surfaces } = new Model().board([0, -9, 1], [20, 12], {
      color: [1, 1, 1],
      picture,
      lightShare,
    });
    const film = trace({ ...emptyScene, shapes, surfaces, lamps: [], open: true, sky: [1, 1, 1] });
    return { colour: mean(film.channelPlane(Channel.color)), light: mean(film.channelPlane(Channel.light)) };
  };
  expect(drawn(black).colour).toBe(0);
  const whole = drawn(grey);
  const half = drawn(grey, 0.5);
  expect(half.colour).toBe(whole.colour);
  expect(half.light).toBeCloseTo(whole.light / 2, 5);
  expect(half.light).toBeGreaterThan(0);
});

test("the light of lamps on a floor matches the calculated value", () => {
  const model = new Model().box([-50, -1, -50], [100, 1, 100], "#000000");
  for (const x of [-0.05, 0.05]) model.lamp([x, 20, 0], [0.1, 0, 0], [0, 0, 0.1], [300, 300, 300]);
  const { shapes, surfaces, lamps } = model;
  // A lamp adds light × area / (π × distance²), here 2 × 300 × 0.04 / (π × 400), about 0.019. The
  // black floor passes no light on.
  const expected = (2 * 300 * 0.2 * 0.2) / (Math.PI * 20 * 20);
  expect(lightOn({ ...emptyScene, shapes, surfaces, lamps })).toBeCloseTo(expected, 3);
});

test("a floor receives the light of the whole sky, and none inside a closed box", () => {
  const model = new Model().box([-50, -1, -50], [100, 1, 100], "#808080");
  // The floor scatters rays with a preference for its normal, so their mean upward component is
  // 2/3 and the expected light is about 1.03.
  const sky = { ...emptyScene, open: true, sky: [1, 1, 1] as const, lamps: [] };
  // The sky's brightness rises from 0.7 at the horizon to 1.2 overhead.
  expect(lightOn({ ...sky, shapes: model.shapes, surfaces: model.surfaces })).toBeCloseTo(
    0.7 + 0.5 * (2 / 3),
    1,
  );
  model.box([-50, 5, -50], [100, 0.1, 100], "#000000");
  for (const z of [-50, 49]) model.box([-50, -1, z], [100, 7, 1], "#000000");
  for (const x of [-50, 49]) model.box([x, -1, -50], [1, 7, 100], "#000000");
  expect(lightOn({ ...sky, shapes: model.shapes, surfaces: model.surfaces })).toBe(0);
});
