/*
 * Builds the dining table and lays it for a meal. addFamilyTable makes the bare table and bench;
 * addDinner and addBreakfast both go through layTable and differ just in the seats that get a
 * plate. All of them expect the same frame, with its origin on the floor under the middle of the
 * table, because the heights of cloth and dishes build on the table top at 0.735.
 */
import { fish } from "../menus/home/food";
import { addDiningChair, addTableSetting } from "./furniture/diningSet";
import { drawing } from "./model/drawing";
import type { Model } from "./model/Model";
import { paints, surface } from "./model/materials";
import { batik, planks } from "./model/patterns";
import type { Point } from "./trace/scene";

/** Adds the family's table and a bench. `layTable` adds the chairs. */
export function addFamilyTable(table: Model): void {
  table.box([-0.95, 0.7, -0.5], [1.9, 0.035, 1], planks(paints.wood, paints.darkWood));
  for (const x of [-0.88, 0.81])
    for (const z of [-0.43, 0.36]) table.box([x, 0, z], [0.07, 0.7, 0.07], paints.darkWood);
  table.box([-0.8, 0.42, -0.95], [1.5, 0.04, 0.3], paints.wood);
  for (const x of [-0.72, 0.56]) table.box([x, 0, -0.91], [0.07, 0.42, 0.22], paints.darkWood);
}

type Seat = readonly [x: number, z: number, turn: number];
/**
 * The order matters: addBreakfast picks seats 0 and 3, which lie diagonally opposite each other.
 */
const seats: readonly Seat[] = [
  [-0.52, -0.33, 0],
  [0.42, -0.33, 0],
  [-0.52, 0.33, Math.PI],
  [0.42, 0.33, Math.PI],
  [0.79, 0, -Math.PI / 2],
];

/** Lays the table for dinner, with five plates. */
export const addDinner = (table: Model): void => layTable(table, seats);

/** Lays the table for breakfast, with two plates for the mother and Steven. */
export const addBreakfast = (table: Model): void => layTable(table, [seats[0], seats[3]]);

/** Adds chairs, a tablecloth, plates and the food: rice, fried catfish, vegetables and sambal. */
function layTable(table: Model, plates: readonly Seat[]): void {
  const cloth = batik("#8A3F3A", "#E8B878", 0.15);
  // The cloth reaches 0.02 past each end of the table, where the two hanging strips meet it. Its
  // top is at 0.741, so plates and dishes start at 0.742.
  table.box([-0.97, 0.735, -0.34], [1.94, 0.006, 0.68], cloth);
  for (const x of [-0.976, 0.97]) table.box([x, 0.5, -0.34], [0.006, 0.24, 0.68], cloth);
  for (const [x, z, turn] of plates) addTableSetting(table.at(x, 0.742, z, turn));
  // These three chairs do not depend on `plates`. The near side has the bench instead.
  addDiningChair(table.at(-0.52, 0, 0.74, Math.PI + 0.1));
  addDiningChair(table.at(0.42, 0, 0.72, Math.PI - 0.06));
  addDiningChair(table.at(1.3, 0, 0, -Math.PI / 2));
  const dishes = table.at(-0.05, 0.742, 0);
  addRiceBowl(dishes.at(-0.1, 0, 0));
  dishes.tube([0.24, 0, 0.02], 0.11, 0.03, "#6FA8B8", 1.3);
  for (let i = 0; i < 3; i++)
    addFriedFish(dishes.at(0.22 + i * 0.02, 0.045, 0.07 - i * 0.05, 0.12 * i - 0.1));
  dishes.tube([-0.74, 0, 0.04], 0.08, 0.05, "#E9E2CC", 1.3);
  // Steps of 2.4 radians, close to the golden angle, scatter the balls around a ring without a
  // visible pattern.
  for (let i = 0; i < 9; i++)
    dishes.ball(
      [-0.74 + 0.05 * Math.cos(i * 2.4), 0.065, 0.04 + 0.05 * Math.sin(i * 2.4)],
      0.034,
      i % 2 ? "#5F9E55" : "#7AB560",
    );
  dishes.tube([0.5, 0, -0.1], 0.035, 0.04, "#8A8078", 1.3);
  dishes.ball([0.5, 0.042, -0.1], [0.042, 0.014, 0.042], "#C9341F");
  for (const [x, z] of [
    [-0.28, -0.24],
    [0.72, -0.26],
    [-0.28, 0.28],
    [0.28, 0.3],
  ]) {
    dishes.tube([x, 0, z], 0.03, 0.11, surface("#C98A4E", { gloss: 0.5 }), 1.1);
  }
}

const GRAINS = 260;

/** Adds a bowl of rice with single grains, because a smooth heap would look like a lid. */
function addRiceBowl(bowl: Model): void {
  bowl.tube([0, 0, 0], 0.11, 0.09, "#F6F2E6", 1.35);
  bowl.ball([0, 0.09, 0], [0.135, 0.075, 0.135], "#F3EADB");
  // Grains spiral down the upper half of the heap. `up` falls from 1 to just above 0, and `out`
  // widens to match: i = 130 gives up 0.5, out 0.116 and height 0.127. The radii are 0.001 less
  // than those of the heap, so the grains lie partly sunk in it.
  for (let i = 0; i < GRAINS; i++) {
    const up = 1 - i / GRAINS;
    const out = 0.134 * Math.sqrt(1 - up * up);
    const place: Point = [out * Math.cos(i * 2.4), 0.09 + 0.074 * up, out * Math.sin(i * 2.4)];
    bowl.ball(place, [0.011, 0.004, 0.005], "#FFFEF8", { turn: i * 1.7 });
  }
}

/**
 * Width and height of the fish picture. The board scales both by 0.00135, to about 0.221 by 0.065,
 * which keeps the proportions.
 */
const FISH = [164, 48] as const;

function addFriedFish(spot: Model): void {
  const picture = drawing(...FISH, `<g transform="translate(80 22)">${fish}</g>`, 2);
  const look = surface("#FFFFFF", { picture, crisp: true, lightShare: 0.65 });
  spot.board([0, -0.012, 0], [0.00135 * FISH[0], 0.00135 * FISH[1]], look, { tilt: 0.7 });
}
