/*
 * Builds the park as one `Model` and returns it with an exposure for the time of day. Each helper
 * gets a place from `model.at` and measures from its own origin, so an object is moved by changing
 * that one call. The top of the grass is at y 0, and objects are built upward from there. The time
 * affects colours, the wet path, lamps, houses and exposure, but not where things stand.
 */
import { seededRandom } from "../lib/seededRandom";
import { addBananaPlant } from "./furniture/bananaPlant";
import { addHouse } from "./furniture/house";
import { addStreetLamp } from "./furniture/lamps";
import { addHedge, addTree, greens } from "./furniture/tree";
import { Model } from "./model/Model";
import { paints, surface, wet } from "./model/materials";
import { tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";
import { Face } from "./trace/scene";

/** A park: a pond with a small bridge, a swing and a bench. */
export const park = placePainter((time) => {
  const model = new Model();
  addGround(model, time);
  addPond(model.at(4.6, 0, 11.5), time);
  addBench(model.at(-2.1, 0, 7.2, 0.12));
  addSwing(model.at(-5.8, 0, 12.4, 0.35));
  addStreetLamp(model.at(-3.7, 0, 8.2), time, 3.6, 0.6);
  addStreetLamp(model.at(1.2, 0, 16.5), time, 3.6, 0.6);
  addFlowerBed(model.at(-8, 0, 9.4), 4.6);
  addFlowerBed(model.at(0.9, 0, 6.9), 1.6);
  const trees = [
    [-7.4, 8.4, 2.9, 2.5],
    [8.8, 8.2, 3, 2.5],
    [-3.6, 19, 3.4, 2.7],
    [3.2, 22, 3.8, 3],
    [10, 19, 3.6, 3.2],
    [-11, 20, 3.8, 3.4],
    [-17, 28, 4, 4],
    [17, 28, 4, 4],
  ];
  trees.forEach(([x, z, height, crown], i) => {
    addTree(model.at(x, 0, z), { height, crown, seed: 140 + i * 3 });
  });
  addBananaPlant(model.at(7.4, 0, 14.8), 3.2, 5);
  addHedge(model.at(-24, 0, 26), 48, 1.1);
  // Odd houses stand 3 further back and have a second storey: house 1 is at z 37 with 2 storeys,
  // house 2 at z 34 with 1. The list of wall colours needs an entry for each x.
  for (const [i, x] of [-19, -6, 7, 18].entries()) {
    const wall = ["#F3DFC0", "#CFE0D2", "#F0D2C0", "#E9CFB4"][i];
    addHouse(model.at(x, 0, 34 + (i % 2) * 3), {
      width: 8,
      depth: 6,
      wall,
      roof: ["#C9694A", "#9E4A36"],
      time,
      seed: i,
      storeys: 1 + (i % 2),
    });
  }
  return { model, open: true, grade: { exposure: time.exposure * (time.name === "night" ? 1.25 : 0.85) } };
});

function addGround(model: Model, time: Time): void {
  const isWet = time.name === "rain";
  const dry = tiles("#DCC7A6", "#C0A888", 0.8, 0);
  const path = isWet ? wet(dry) : dry;
  model.box([-60, -0.2, -6], [120, 0.2, 120], surface(isWet ? "#6F9A52" : "#86B85F", { leaf: true }));
  // The slabs are 1.3 deep but only 1.2 apart, so neighbours overlap and the path has no gaps.
  for (let i = 0; i < 22; i++) {
    const z = -3 + i * 1.2;
    // The turn uses the cosine of the same phase because that is proportional to the slope of the
    // sine. Change both phases together, or the slabs stop following the curve.
    model.box([-1.5 + 1.5 * Math.sin(z * 0.16 + 0.4), 0, z], [2.4, 0.03, 1.3], path, {
      turn: 0.2 * Math.cos(z * 0.16 + 0.4),
    });
  }
}

function addPond(water: Model, time: Time): void {
  const isNight = time.name === "night";
  const mirror = surface(isNight ? "#24345A" : "#5E9CA8", {
    gloss: 0.9,
    glossFace: Face.top,
    roughness: 0.05,
  });
  // The water ends at y 0.04. The leaves start at 0.042, just high enough to lie on it.
  water.tube([0, 0.01, 0], 3.1, 0.03, mirror);
  const random = seededRandom(88);
  for (let i = 0; i < 30; i++) {
    const angle = (i / 30) * 2 * Math.PI;
    water.ball(
      [Math.cos(angle) * 3.12, 0.06, Math.sin(angle) * 3.12],
      [0.24 + 0.14 * random(), 0.16 + 0.08 * random(), 0.26],
      i % 3 ? "#B9B0A8" : "#A39A94",
    );
  }
  for (const [x, z] of [
    [-1.2, -1],
    [-0.5, -1.6],
    [1.3, -0.6],
    [0.3, 0.9],
  ]) {
    water.tube([x, 0.042, z], 0.28, 0.012, "#6FAE62");
    water.ball([x + 0.06, 0.1, z], [0.07, 0.06, 0.07], "#F2A8B8");
  }
  for (let i = 0; i < 9; i++) {
    const x = -1.6 + i * 0.4;
    // The deck is a parabola: 0.55 high at the middle plank (i = 4) and 0.55 - 0.034 * 16 = 0.006
    // at both ends, where it almost meets the ground.
    const rise = 0.55 - 0.034 * (i - 4) ** 2;
    water.box([x - 0.2, rise, 0.6], [0.41, 0.05, 1.1], paints.wood, { roll: -(i - 4) * 0.13 });
    for (const z of [0.66, 1.62])
      if (i % 2 === 0) water.box([x - 0.03, rise, z], [0.06, 0.62, 0.06], "#C4503A");
    if (i === 8) continue;
    // `i - 3` is `(i + 1) - 4`, so this is the height of the next plank. It must use the formula
    // of `rise`, or the pieces of the railing do not meet.
    const next = 0.55 - 0.034 * (i - 3) ** 2;
    for (const z of [0.69, 1.65]) water.bar([x, rise + 0.62, z], [x + 0.4, next + 0.62, z], 0.035, "#C4503A");
  }
}

function addBench(seat: Model): void {
  for (const z of [-0.22, -0.07, 0.08]) seat.box([-0.9, 0.42, z], [1.8, 0.045, 0.13], paints.wood);
  for (const y of [0.58, 0.74]) seat.box([-0.9, y, 0.25], [1.8, 0.13, 0.035], paints.wood, { tilt: 0.12 });
  for (const x of [-0.8, 0.74]) {
    seat.box([x, 0, -0.2], [0.06, 0.42, 0.06], paints.iron);
    seat.box([x, 0, 0.22], [0.06, 0.88, 0.06], paints.iron, { tilt: 0.08 });
    seat.box([x, 0.36, -0.2], [0.06, 0.05, 0.44], paints.iron);
  }
}

function addSwing(frame: Model): void {
  // The legs lean inward to x ±1.41 and meet in pairs at z 0. The crossbar reaches ±1.42 and so
  // covers both joints.
  for (const x of [-1.5, 1.5])
    for (const z of [-0.7, 0.7]) frame.bar([x, 0, z], [x * 0.94, 2.4, 0], 0.045, "#D8584A");
  frame.bar([-1.42, 2.4, 0], [1.42, 2.4, 0], 0.05, "#F2B13C");
  for (const [x, lean] of [
    [-0.65, 0],
    [0.65, 0.22],
  ]) {
    for (const side of [-0.22, 0.22])
      frame.bar([x + side, 2.38, 0], [x + side, 0.5, lean], 0.01, paints.iron);
    frame.box([x - 0.26, 0.47, lean - 0.11], [0.52, 0.04, 0.22], "#3F8FB0");
  }
}

function addFlowerBed(bed: Model, length: number): void {
  // Each bed starts from the same seed, so the short one repeats the beginning of the long one. A
  // plant without a blossom uses fewer random numbers, so changing 0.75 also alters the plants
  // after it.
  const random = seededRandom(31);
  for (let x = 0; x < length; x += 0.16) {
    const z = (random() - 0.5) * 0.6;
    bed.ball([x, 0.12, z], 0.14, greens[Math.floor(random() * 4)]);
    if (random() < 0.75)
      bed.ball(
        [x, 0.28 + random() * 0.08, z],
        [0.055, 0.045, 0.055],
        ["#F2707A", "#FFD25E", "#FFF6E2", "#E48AC0"][Math.floor(random() * 4)],
      );
  }
}
