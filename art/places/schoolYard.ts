/*
 * Builds the model of an open-air scene from boxes, tubes and ready-made furniture. One `Model`
 * collects everything: `model.at` gives a helper a frame at a position with an optional turn, so
 * the helper measures from its own foot. The time of day changes the grass and paving, is passed
 * on to the school wings, and decides whether pupils appear.
 */
import { text } from "../lib/lettering";
import { addWavingFlag } from "./furniture/flag";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addSchoolWing } from "./furniture/schoolWing";
import { addHedge, addTree } from "./furniture/tree";
import { drawing } from "./model/drawing";
import { Model } from "./model/Model";
import { paints, sheet, surface, wet } from "./model/materials";
import { tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import { createPupil } from "./people/crowd";
import { addStandingPupil } from "./people/standees";
import type { Time } from "./times";
import type { Point } from "./trace/scene";

/** The school yard: the flag, trees, benches and the path to the canteen. */
export const schoolYard = placePainter((time, eye) => {
  const model = new Model();
  addGround(model, time);
  addSchoolWing(model.at(-19, 0.3, 23), { bays: 8, storeys: 2, time, isInUse: true });
  addSchoolWing(model.at(11.5, 0.3, 26), { bays: 6, storeys: 1, time });
  addWelcomeBanner(model.at(-2.2, 4.62, 20.82));
  addFlagpole(model.at(-3.4, 0, 12.6));
  addCanteenSign(model.at(5.6, 0, 14.2, -0.15));
  // Rows hold x, z, height, crown and seed. The two 6 m trees stand far beyond the wings, which
  // are placed at z 23 and 26.
  const trees = [
    [-9.8, 9.5, 2.8, 2.2, 3],
    [9.4, 14.5, 3, 2.4, 9],
    [17, 19, 3.2, 2.6, 33],
    [13, 40, 6, 4.4, 51],
    [24, 42, 6, 4.6, 57],
  ];
  for (const [x, z, height, crown, seed] of trees) addTree(model.at(x, 0, z), { height, crown, seed });
  addHedge(model.at(-19, 0, 19.6), 17.6, 0.55);
  addHedge(model.at(1.2, 0, 19.6), 24, 0.55);
  for (let i = 0; i < 4; i++) addPottedPlant(model.at(-5.6 + i * 3.4, 0.3, 21.2), 0.8, "#C46545", i + 1);
  addBench(model.at(-8.2, 0, 8.2, 0.25));
  addBench(model.at(7.6, 0, 12.2, -0.3));
  if (time.name === "morning") addWalkingPupils(model, eye);
  return { model, open: true };
});

function addGround(model: Model, time: Time): void {
  const isWet = time.name === "rain";
  const dry = tiles("#D3C1A5", "#BBA68C", 1.2, 0);
  const paving = isWet ? wet(dry) : dry;
  // A box takes a corner and a size, so starting at -0.2 brings the top of the grass to height 0.
  model.box([-60, -0.2, -5], [120, 0.2, 90], surface(isWet ? "#6F9A52" : "#86B35F", { leaf: true }));
  model.box([-60, 0, 4.4], [120, 0.04, 14.4], paving);
  // The path overlaps the square between z 4.4 and 4.6. Its top is at 0.044 instead of 0.04, so
  // the two faces never coincide.
  model.box([0.2, 0.004, -5], [3.2, 0.04, 9.6], paving);
}

/** Adds a white flagpole on three steps, with the flag in a light wind. */
function addFlagpole(foot: Model): void {
  // Half widths shrink from 1.3 to 0.95 to 0.6. Three steps of 0.16 end at 0.48, the height at
  // which the pole must start.
  for (let step = 0; step < 3; step++) {
    const half = 1.3 - step * 0.35;
    foot.box(
      [-half, step * 0.16, -half * 0.75],
      [half * 2, 0.16, half * 1.5],
      step % 2 ? "#DCCDB4" : paints.white,
    );
  }
  foot.tube([0, 0.48, 0], 0.055, 6.1, "#E8E8EC", 0.75);
  foot.ball([0, 6.62, 0], 0.08, paints.brass);
  addWavingFlag(foot.at(0.05, 6.5, 0), 1.5);
}

/** Adds a banner at the upper corridor that welcomes new pupils. */
function addWelcomeBanner(banner: Model): void {
  const picture = drawing(
    600,
    84,
    `<rect width="600" height="84" fill="#E8B23E"/><rect y="6" width="600" height="72" fill="#FFF6E2"/>
    ${text("SELAMAT DATANG, KELAS X!", 300, 57, 42, "#C4452F", { face: "textBold", anchor: 0.5 })}`,
    2,
  );
  banner.box([0, 0, -0.06], [6.4, 0.86, 0.03], sheet(picture));
}

function addCanteenSign(foot: Model): void {
  const picture = drawing(
    160,
    56,
    `<rect width="160" height="56" rx="6" fill="#2E8F8A"/>${text("KANTIN", 66, 39, 30, "#FFF6E2", { face: "textBold", anchor: 0.5 })}
    <path d="M126 18l16 10l-16 10z" fill="#FFD27A"/>`,
    2,
  );
  foot.tube([0, 0, 0], 0.04, 1.95, paints.white);
  // The front of the board is at z -0.07, ahead of the pole with its radius of 0.04, so the pole
  // does not cut through the lettering.
  foot.box([-0.55, 1.5, -0.07], [1.1, 0.39, 0.04], sheet(picture));
}

function addBench(seat: Model): void {
  // Slats 0.12 deep at intervals of 0.14 leave gaps of 0.02. They rest at 0.42, the height of the
  // legs.
  for (const z of [-0.2, -0.06, 0.08]) seat.box([-0.85, 0.42, z], [1.7, 0.05, 0.12], paints.wood);
  for (const x of [-0.7, 0.6]) seat.box([x, 0, -0.16], [0.1, 0.42, 0.32], "#6B6478");
}

/** Adds pupils who walk to the canteen during a break. */
function addWalkingPupils(model: Model, eye: Point): void {
  const ways = [
    [-8.1, 14.5, 1.5],
    [-7.6, 14.9, 1.4],
    [-4.4, 17.2, 2.8],
    [-2.6, 12.9, 1.4],
    [-2.1, 12.6, 1.5],
    [-0.5, 10.2, 0.4],
    [0.15, 10.5, 0.6],
    [1.9, 15.6, 1.3],
    [2.9, 13.3, 1.5],
    [3.6, 13.2, -1.6],
    [7.2, 15.2, 1.2],
    [7.7, 15.8, 0.6],
  ];
  ways.forEach(([x, z, turn], i) => {
    // The height 0.04 is the top of the paving, so every position in `ways` must stay on it.
    addStandingPupil(model.at(x, 0.04, z, turn), createPupil(i * 4 + 1), eye);
  });
}
