/*
 * Builds a café interior for `placePainter`, with the counter and its menu at the far end. The
 * painter makes a new model for each call, adds the shell of the room, then the counter, tables,
 * lamps and plants, and returns it with an exposure for the time of day. Helpers for furniture
 * work from an origin set by `model.at`, while walls and lamps use room coordinates. The strength
 * of the lamps in `time` controls both the hanging lamps and the glow of the menu.
 */
import { text } from "../lib/lettering";
import { addBananaPlant } from "./furniture/bananaPlant";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addWindowWall } from "./furniture/windowWall";
import { drawing } from "./model/drawing";
import { type Material, Model } from "./model/Model";
import { glowing, paints, sheet, surface } from "./model/materials";
import { planks, plaster } from "./model/patterns";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";
import { Face } from "./trace/scene";

/**
 * Here `BACK` is the far wall, at the greatest z. The near end is at z -2.6, a number that
 * `addWalls` repeats in its boxes and adds to `BACK` for a depth of 8.6.
 */
const LEFT = -4;
const RIGHT = 4;
const BACK = 6;
const HEIGHT = 3.2;

/** A modern coffee shop with a brick wall. */
export const coffeeShop = placePainter((time) => {
  const model = new Model();
  addWalls(model, time);
  // The distance of 1.1 puts the wall at z 1.1 in the counter's own coordinates. The menu ends at
  // 1.03 + 0.04 = 1.07 and the shelves at 0.86 + 0.22 = 1.08, just in front of it, so these
  // numbers depend on each other.
  addCounter(model.at(0.9, 0, BACK - 1.1), time);
  const top = planks("#C98F5E", "#9A6842");
  addRoundTable(model.at(-2.6, 0, 1.9), top, [0.4, 2.6]);
  addRoundTable(model.at(-2.5, 0, 4.1), top, [1.2, 3.6]);
  addRoundTable(model.at(-0.3, 0, 1.2), top, [0.9, 3.9]);
  addRoundTable(model.at(2.7, 0, 1.9), top, [-0.5, 2.2]);
  addLamps(model, time);
  addBananaPlant(model.at(LEFT + 0.5, 0, BACK - 0.6), 2.1, 3);
  // This is the pot of the banana plant, so it has to keep the same x and z as the line above.
  model.tube([LEFT + 0.5, 0, BACK - 0.6], 0.22, 0.42, "#F0E2CC", 1.2);
  addPottedPlant(model.at(RIGHT - 0.45, 0, 4.2), 1.25, "#7A6A78", 5);
  // The time's own exposure is raised by 5 percent, or by 20 percent at night.
  return { model, grade: { exposure: time.exposure * (time.name === "night" ? 1.2 : 1.05) } };
});

function addWalls(model: Model, time: Time): void {
  const width = RIGHT - LEFT;
  const depth = BACK + 2.6;
  const brick = brickWall();
  const floor = {
    ...planks("#B98258", "#8E5E3C", [1.8, 0.36]),
    gloss: 0.35,
    glossFace: Face.top,
    roughness: 0.16,
  };
  model.box([LEFT - 0.2, -0.1, -2.6], [width + 0.4, 0.1, depth + 0.2], floor);
  model.box([LEFT - 0.2, HEIGHT, -2.6], [width + 0.4, 0.1, depth + 0.2], "#EFE2CC");
  model.box([LEFT - 0.2, 0, BACK], [width + 0.4, HEIGHT, 0.12], plaster("#3F7A74"));
  model.box([RIGHT, 0, -2.6], [0.12, HEIGHT, depth], brick);
  // The beams hang from the ceiling down to 3.2 - 0.2 = 3, which keeps them above the windows that
  // end at 2.7.
  for (const z of [0.4, 2.6, 4.8]) model.box([LEFT, HEIGHT - 0.2, z], [width, 0.2, 0.16], paints.darkWood);
  addWindowWall(model.at(LEFT, 0, -2.6), time, {
    length: depth,
    height: HEIGHT,
    windows: [
      [0.5, 2.1],
      [3, 2.1],
      [5.5, 2.1],
    ],
    sill: 0.6,
    top: 2.7,
    wall: plaster("#F0E2CC"),
  });
  const shelves = model.at(RIGHT - 0.24, 0, 0);
  for (const [y, z] of [
    [1.5, 2.7],
    [1.95, 3],
    [1.5, 0.6],
  ]) {
    shelves.box([0, y, z], [0.22, 0.035, 1.4], paints.lightWood);
    for (let i = 0; i < 5; i++) {
      // Rounding gives a whole number for the index and a different first colour for each shelf: z
      // 2.7 gives 8 and starts at colour 3, z 3 gives 9 and starts at 4.
      const jar = ["#C98F5E", "#6A4632", "#E8D2B4", "#2E8F8A", "#D9A05A"][(i + Math.round(z * 3)) % 5];
      shelves.tube([0.11, y + 0.035, z + 0.18 + i * 0.26], 0.06, 0.14 + 0.05 * (i % 3), jar, 0.95);
    }
  }
}

function brickWall(): Material {
  let bricks = '<rect width="160" height="80" fill="#E0C4AC"/>';
  for (let row = 0; row < 4; row++) {
    // Odd rows are shifted by half a brick, so they need one that starts left of the picture.
    // Bricks -1 and 3 are cut by the left and right edges; their indexes differ by 4, so they
    // share a colour and join up when the picture repeats.
    for (let i = -1; i < 4; i++) {
      // Adding 4 keeps the index from going negative: row 0, brick -1 gives 3 % 4 = 3 instead of
      // -1.
      const color = ["#C4785A", "#B96C50", "#CE8566", "#B06248"][(row * 3 + i + 4) % 4];
      bricks += `<rect x="${i * 40 + (row % 2) * 20 + 1.5}" y="${row * 20 + 1.5}" width="37" height="17" rx="2" fill="${color}"/>`;
    }
  }
  return surface("#C4785A", { picture: drawing(160, 80, bricks), repeat: [0.96, 0.32] });
}

/** Adds the counter with a till, a coffee machine, cups and jars, and the menu on a blackboard behind it. */
function addCounter(bar: Model, time: Time): void {
  bar.box([-2, 0, -0.35], [4, 1, 0.7], planks("#D9A56E", "#A87444", [0.5, 1.2]));
  bar.box([-2.08, 1, -0.43], [4.16, 0.06, 0.86], "#F6EEDC");
  // The counter's top is at 1 + 0.06 = 1.06. With its origin there, the machine's parts are
  // measured from the surface it stands on.
  const machine = bar.at(-1.05, 1.06, 0.04);
  machine.box([-0.42, 0, -0.2], [0.84, 0.12, 0.44], paints.steel);
  machine.box([-0.42, 0.12, 0.06], [0.84, 0.34, 0.18], "#C4503A");
  machine.box([-0.44, 0.42, -0.2], [0.88, 0.13, 0.44], "#C4503A");
  for (const x of [-0.2, 0.2]) {
    machine.tube([x, 0.34, -0.1], 0.045, 0.09, paints.steel);
    machine.bar([x, 0.36, -0.12], [x, 0.35, -0.3], 0.016, paints.dark);
    machine.tube([x, 0.12, -0.1], 0.035, 0.07, paints.white, 1.15);
  }
  for (let i = 0; i < 7; i++)
    machine.tube([-0.34 + i * 0.113, 0.55, 0], 0.04, 0.07, i % 2 ? "#FFF6E2" : "#6FA8A2", 1.15);
  bar.taper([0.05, 1.06, -0.1], [0.2, 0.2, 0.2], [0.8, 0.8], paints.dark);
  bar.tube([0.15, 1.26, 0], 0.09, 0.2, surface("#8A6248", { gloss: 0.4 }), 1.15);
  bar.box([0.66, 1.06, -0.1], [0.34, 0.26, 0.06], paints.dark, { tilt: 0.3 });
  bar.tube([1.45, 1.06, 0], 0.15, 0.02, paints.white);
  bar.ball([1.45, 1.09, 0], [0.17, 0.2, 0.17], surface("#DDE9EA", { gloss: 0.5 }));
  const names = [
    ["Kopi susu", "18"],
    ["Kopi tubruk", "12"],
    ["Es kopi aren", "20"],
    ["Teh tarik", "15"],
    ["Cokelat", "20"],
  ];
  const lines = names.map(([name, price], i) => {
    // The fifth line lands at 72 + 4 * 23 = 164, inside the frame that ends at 181. A sixth would
    // be at 187, below the picture's height of 186.
    const y = 72 + i * 23;
    return (
      text(name, 18, y, 18, "#F6EEDC") + text(price, 262, y, 18, "#F2C878", { face: "textMedium", anchor: 1 })
    );
  });
  const board = drawing(
    280,
    186,
    `<rect width="280" height="186" fill="#33303C"/><rect x="5" y="5" width="270" height="176" fill="none" stroke="#C98F5E" stroke-width="5"/>
    ${text("KOPI SENJA", 140, 42, 28, "#FFD9A0", { face: "title", anchor: 0.5, spacing: 2 })}${lines.join("")}`,
    2,
  );
  // The menu glows at half the strength of the lamps and not at all when they are off.
  const light = time.lamps > 0 ? 0.5 * time.lamps : 0;
  bar.box([-1.1, 1.62, 1.03], [2.1, 1.38, 0.04], sheet(board, Face.near, { glow: [light, light, light] }));
  for (const y of [1.5, 1.98, 2.46]) {
    bar.box([1.3, y, 0.86], [1.3, 0.035, 0.22], paints.lightWood);
    // Rounded multiples of y vary the jars from shelf to shelf. For y 1.98, `y * 2` rounds to 4,
    // so the first jar has colour 4 % 3 = 1.
    for (let i = 0; i < 6; i++)
      bar.tube(
        [1.42 + i * 0.21, y + 0.035, 0.97],
        0.06,
        0.13 + 0.04 * ((i * 5 + Math.round(y * 4)) % 3),
        ["#E8D2B4", "#6A4632", "#D9A05A"][(i + Math.round(y * 2)) % 3],
        0.9,
      );
  }
}

/** Adds a round table with a small vase, and chairs at the given angles. */
function addRoundTable(table: Model, top: Material, chairs: readonly number[]): void {
  table.tube([0, 0.71, 0], 0.42, 0.04, top);
  table.tube([0, 0.04, 0], 0.035, 0.68, paints.iron);
  table.tube([0, 0, 0], 0.24, 0.04, paints.iron, 0.8);
  table.tube([0.06, 0.75, 0.05], 0.035, 0.11, "#6FA8A2", 0.6);
  // The stems end at the same x as the flowers in the next loop and 0.01 below their centres. Both
  // loops must use the same spacing, or the flowers come off their stems.
  for (let i = 0; i < 4; i++)
    table.bar([0.06, 0.84, 0.05], [0.02 + i * 0.03, 0.99 - 0.02 * (i % 2), 0.05], 0.005, "#6FA05A");
  for (let i = 0; i < 4; i++)
    table.ball([0.02 + i * 0.03, 1.0 - 0.02 * (i % 2), 0.05], 0.022, i % 2 ? "#F2D060" : "#F6EEDC");
  for (const angle of chairs) {
    // Angles are measured from the z axis: 0.4 puts the chair at about x 0.30, z 0.72. The added
    // half turn points its back, at negative z, away from the table.
    const chair = table.at(Math.sin(angle) * 0.78, 0, Math.cos(angle) * 0.78, angle + Math.PI);
    for (const x of [-0.17, 0.17]) {
      chair.bar([x, 0, 0.16], [x * 0.85, 0.45, 0.13], 0.017, paints.iron);
      // The rear legs run on past the seat to 0.88, so they also carry the backrest between 0.66
      // and 0.83.
      chair.bar([x, 0, -0.2], [x * 0.95, 0.88, -0.22], 0.017, paints.iron);
    }
    chair.tube([0, 0.44, 0], 0.2, 0.035, top);
    chair.box([-0.17, 0.66, -0.235], [0.34, 0.17, 0.022], top, { tilt: -0.06 });
  }
}

/** Adds hanging lamps. They are off in daylight and dim in the rain. */
function addLamps(model: Model, time: Time): void {
  for (const [x, z] of [
    [-2.4, 2.2],
    [-2.4, 4.3],
    [0.1, 2.6],
    [2.6, 2.6],
    [-0.5, BACK - 1.3],
    [2.3, BACK - 1.3],
  ]) {
    const share = time.lamps;
    // The cord fills the space from 2.32 to the ceiling. The shade ends at 2.16 + 0.17 = 2.33, so
    // the two overlap slightly and no gap shows.
    model.tube([x, 2.32, z], 0.008, HEIGHT - 2.32, paints.dark);
    model.tube([x, 2.16, z], 0.2, 0.17, "#2E6F6A", 0.25);
    model.ball([x, 2.15, z], 0.055, share > 0 ? glowing("#FFE9BE", 7 * share) : "#FFF6E2");
    // The light sits at 2.08, under the bulb, whose lowest point is 2.15 - 0.055 = 2.095, so
    // neither bulb nor shade is in its way downwards. All three colour values scale with `share`,
    // so a dim lamp keeps its warm tint: 0.5 gives 50, 34, 18.
    if (share > 0)
      model.lamp([x, 2.08, z], [0.14, 0, 0], [0, 0, 0.14], [100 * share, 68 * share, 36 * share]);
  }
}
