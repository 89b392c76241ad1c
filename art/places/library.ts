/*
 * Builds a furnished room 8.8 m wide for a time of day and hands the builder to `placePainter`,
 * which can paint the result. Each piece is placed through `model.at`, so the helpers work in
 * local coordinates around their own origin but add to the same model. The constants tie the walls
 * to the furniture standing along them, and `time` controls the window wall and the lamps.
 */
import { text } from "../lib/lettering";
import { addBookPile, addBookRow } from "./furniture/books";
import { addCeilingLamp } from "./furniture/lamps";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addSchoolChair } from "./furniture/schoolDesk";
import { addWindowWall } from "./furniture/windowWall";
import { drawing } from "./model/drawing";
import { Model } from "./model/Model";
import { paints, sheet, surface } from "./model/materials";
import { planks, plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";
import { Face } from "./trace/scene";

const LEFT = -4.4;
const RIGHT = 4.4;
const BACK = 7.2;
const HEIGHT = 3.3;

/** The school library: high shelves, long tables, green lamps and a sign that asks for silence. */
export const library = placePainter((time) => {
  const model = new Model();
  addWalls(model, time);
  for (let i = 0; i < 5; i++) addBookcase(model.at(-3.15 + i * 1.5, 0, BACK - 0.34), i);
  for (const [i, z] of [1.9, 3.7, 5.5].entries()) {
    // The quarter turn points local -z towards world -x, so these fronts face the room from the
    // right wall. The numbers 5 to 7 continue those of the back row.
    addBookcase(model.at(RIGHT - 0.36, 0, z, Math.PI / 2), i + 5);
  }
  addReadingTable(model.at(-1.9, 0, 2.3, 0.03), time, 1);
  addReadingTable(model.at(1.35, 0, 2.7, -0.04), time, 2);
  addReadingTable(model.at(-1.7, 0, 4.8), time, 3);
  addGlobe(model.at(1.9, 0, 5.2));
  addLadder(model.at(0.95, 0, BACK - 0.55));
  addPottedPlant(model.at(LEFT + 0.5, 0, BACK - 0.5), 1.4, "#C46545", 7);
  addQuietSign(model.at(-0.9, 2.72, BACK - 0.42));
  for (const x of [-2, 2])
    for (const z of [1, 4.6]) addCeilingLamp(model.at(x, 0, z), time, HEIGHT, [40, 34, 25]);
  return { model };
});

function addWalls(model: Model, time: Time): void {
  const width = RIGHT - LEFT;
  const depth = BACK + 2.6;
  const wall = plaster("#F1E2C6");
  // The upper face of the floor is at y = 0. The overhang of 0.2 m reaches past the right and back
  // walls, which are 0.12 m thick.
  model.box(
    [LEFT - 0.2, -0.1, -2.6],
    [width + 0.4, 0.1, depth + 0.2],
    tiles("#D9B896", "#B99674", 0.5, 0.35),
  );
  model.box([LEFT - 0.2, HEIGHT, -2.6], [width + 0.4, 0.1, depth + 0.2], "#F4EBDA");
  model.box([LEFT - 0.2, 0, BACK], [width + 0.4, HEIGHT, 0.12], wall);
  model.box([RIGHT, 0, -2.6], [0.12, HEIGHT, depth], wall);
  addWindowWall(model.at(LEFT, 0, -2.6), time, {
    length: depth,
    height: HEIGHT,
    windows: [
      [0.6, 1.5],
      [2.7, 1.5],
      [4.8, 1.5],
      [6.9, 1.5],
    ],
    sill: 0.95,
    top: 2.75,
    wall,
    curtain: "#A9C4A0",
  });
  model.box([-3.1, 0.001, 1.1], [6.4, 0.012, 4.6], "#8A4F4A");
  // The inner field leaves a border of 0.15 m on all sides. Its top is at 0.015 m, 2 mm above the
  // outer carpet, so the two faces do not coincide.
  model.box([-2.95, 0.002, 1.25], [6.1, 0.013, 4.3], "#A8635A");
}

/** Adds a bookcase whose front faces -z. */
function addBookcase(box: Model, number: number): void {
  const wood = paints.wood;
  box.box([-0.72, 0, 0.14], [1.44, 2.5, 0.03], paints.darkWood);
  for (const x of [-0.74, 0.7]) box.box([x, 0, -0.16], [0.04, 2.56, 0.33], wood);
  for (let shelf = 0; shelf < 7; shelf++) {
    const y = 0.08 + shelf * 0.405;
    box.box([-0.7, y, -0.15], [1.4, 0.03, 0.3], wood);
    // The seventh board, at a height of 2.51 m, is the top of the bookcase and carries no books.
    if (shelf === 6) break;
    // The remainder gives lengths of 1.36, 1.20, 1.04 or 0.88 m, so some shelves stay partly
    // empty. Bookcase 1, shelf 2 gives 13 % 4 = 1 and thus 1.20 m.
    const length = 1.36 - 0.16 * ((number * 3 + shelf * 5) % 4);
    addBookRow(box.at(-0.68, y + 0.03, -0.05), length, 0.34, number * 7 + shelf);
  }
}

/** Adds a table with six chairs, a green lamp and books. */
function addReadingTable(table: Model, time: Time, seed: number): void {
  table.box([-1.05, 0.71, -0.48], [2.1, 0.045, 0.96], planks(paints.wood, paints.darkWood));
  for (const x of [-0.98, 0.89])
    for (const z of [-0.42, 0.33]) table.box([x, 0, z], [0.09, 0.71, 0.09], paints.darkWood);
  for (const x of [-0.62, 0.08, 0.68]) {
    addSchoolChair(table.at(x, 0, -0.72, 0.1 * Math.sin(seed * x * 9)), "#B5764A");
    addSchoolChair(table.at(x, 0, 0.74, Math.PI + 0.1 * Math.cos(seed * x * 7)), "#B5764A");
  }
  addBookPile(table.at(-0.62, 0.755, 0.1), ["#3F7FB0", "#C9544A", "#E8B450", "#5E9A78"].slice(0, 1 + seed));
  for (const side of [-1, 1]) {
    // Each page rolls about its own centre, which raises the outer edges into a shallow V like an
    // open book. Starting at 0.77 keeps the lowered inner edges above the table top at 0.755.
    table.box([0.45 + side * 0.1 - 0.095, 0.77, -0.22], [0.19, 0.018, 0.26], "#FFFDF4", { roll: side * 0.1 });
  }
  const share = time.lamps;
  const glass =
    share > 0 ? surface("#3F9A6E", { glow: [0.2 * share, 0.75 * share, 0.42 * share] }) : "#3F8F66";
  table.tube([0, 0.755, 0], 0.09, 0.025, paints.brass);
  table.tube([0, 0.78, 0], 0.013, 0.28, paints.brass);
  table.taper([-0.19, 1.04, -0.085], [0.38, 0.11, 0.17], [0.86, 0.35], glass);
  // x cross z points down, so the light falls on the table; swapping the two sides would turn it
  // upwards. The rectangle of 0.34 by 0.14 m hangs 2 cm below the shade.
  if (share > 0) table.lamp([0, 1.02, 0], [0.17, 0, 0], [0, 0, 0.07], [150 * share, 106 * share, 56 * share]);
}

function addGlobe(stand: Model): void {
  stand.tube([0, 0, 0], 0.2, 0.05, paints.darkWood, 0.8);
  stand.tube([0, 0.05, 0], 0.03, 0.75, paints.darkWood);
  stand.ball([0, 1.04, 0], 0.24, surface("#6FB4CE", { gloss: 0.25 }));
  // These flattened balls sit just inside the globe's radius of 0.24, so only their fronts bulge
  // through its surface, on the -z side.
  for (const [x, y, z, size] of [
    [-0.07, 0.08, -0.19, 0.09],
    [0.1, -0.03, -0.18, 0.08],
    [-0.02, -0.12, -0.17, 0.06],
  ]) {
    stand.ball([x, 1.04 + y, z], [size, size * 0.8, 0.045], "#8CBF78");
  }
}

function addLadder(foot: Model): void {
  for (const x of [-0.2, 0.2]) foot.bar([x, 0, -0.35], [x, 2.35, 0.16], 0.022, paints.lightWood);
  // The rails move back 0.51 m over a height of 2.35 m, which is about 0.072 per step of 0.33.
  // Change both together, or the rungs leave the rails.
  for (let step = 1; step < 7; step++)
    foot.bar(
      [-0.2, step * 0.33, -0.35 + step * 0.072],
      [0.2, step * 0.33, -0.35 + step * 0.072],
      0.018,
      paints.lightWood,
    );
}

function addQuietSign(wall: Model): void {
  const sign = drawing(
    420,
    70,
    `<rect width="420" height="70" rx="10" fill="#2E6F6A"/>${text("HARAP TENANG", 210, 48, 40, "#FFF6E2", { face: "textBold", anchor: 0.5, spacing: 3 })}`,
    2,
  );
  wall.box([-0.9, 0, 0], [1.9, 0.32, 0.03], sheet(sign, Face.near));
}
