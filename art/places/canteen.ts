/*
 * Builds the school canteen in four versions that differ only in the people at the tables. One
 * painter puts up the hall, the stalls, the tables and the yard, and asks for the company only
 * when the time is a break. The hall is open on the left, where columns stand instead of a wall
 * and the yard shows between them. The time of day also decides about ceiling lamps, window
 * brightness and a wet path.
 */
import { text } from "../lib/lettering";
import { addCanteenTables, type Company } from "./canteenTables";
import { addDrinksFridge } from "./furniture/drinksFridge";
import { addCeilingFan } from "./furniture/fans";
import { addFoodStall } from "./furniture/foodStall";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addHedge, addTree } from "./furniture/tree";
import { drawing } from "./model/drawing";
import { type Material, Model } from "./model/Model";
import { glowing, paints, sheet, surface } from "./model/materials";
import { plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import { drawArvanLookingUp, drawArvanReading } from "./people/arvan";
import { drawAliyahListening, drawJuliusEating } from "./people/friends";
import type { Time } from "./times";
import { Face, type Point } from "./trace/scene";

/**
 * The hall is 12 wide, with x 0 in its middle. Walls, stalls and yard are all placed from these
 * edges.
 */
const LEFT = -6;
const RIGHT = 6;
const BACK = 9;
const HEIGHT = 3.4;

/** Creates the painter of the school canteen: a roof on columns, stalls at the back wall, the yard on the left. */
const canteenPainter = (company: () => Company) =>
  placePainter((time, eye) => {
    const model = new Model();
    addHall(model, time);
    addStalls(model, time, eye);
    // Only the morning and the rain count as a break. At other times the tables get null, so the
    // four versions do not differ, and the company function is not called.
    const isBreak = time.name === "morning" || time.name === "rain";
    addCanteenTables(model, eye, isBreak ? company() : null);
    addYard(model, time);
    return {
      model,
      open: true,
      sunToward: [-0.7, 0.7, -0.05],
      grade: { exposure: time.exposure * 1.36, ambient: ambientLight(time), brush: 3 },
      backdropGain: 0.6,
    };
  });

export const canteen = canteenPainter(() => ({ reader: drawArvanReading() }));
export const canteenWithAliyah = canteenPainter(() => ({
  reader: drawArvanReading(),
  host: drawAliyahListening(),
}));
export const canteenWithJulius = canteenPainter(() => ({
  reader: drawArvanReading(),
  friend: { drawing: drawJuliusEating(), bag: "red", table: 0, seat: 1 },
}));
/**
 * Here the reader looks up instead of reading, and the friend sits at the other table than in the
 * version above.
 */
export const canteenWithArvan = canteenPainter(() => ({
  reader: drawArvanLookingUp(),
  friend: { drawing: drawAliyahListening(), bag: "teal", table: 1, seat: 5 },
}));

/** Returns the ambient light. It is stronger than in other places, because the ceiling is white. */
const ambientLight = (time: Time) =>
  [time.ambient[0] * 3, time.ambient[1] * 2.85, time.ambient[2] * 2.6] as const;

function addHall(model: Model, time: Time): void {
  const wall = plaster("#F3E4C4");
  model.box([LEFT, -0.1, -4], [RIGHT - LEFT, 0.12, BACK + 4.2], tiles("#D8AE8C", "#B4886A", 0.45, 0.35));
  // The roof juts out 0.8 beyond the columns on the left and ends flush with the outer side of the
  // right wall.
  model.box([LEFT - 0.8, HEIGHT, -4], [RIGHT - LEFT + 1, 0.1, BACK + 4.4], "#FBF5E8");
  model.box([LEFT - 0.5, 0, BACK], [RIGHT - LEFT + 0.7, HEIGHT, 0.2], wall);
  // The painted band stands 0.02 before the wall, so that the two faces do not coincide.
  model.box([LEFT - 0.5, 0, BACK - 0.02], [RIGHT - LEFT + 0.5, 1, 0.04], "#E9A95C");
  model.box([RIGHT, 0, -4], [0.2, HEIGHT, BACK + 4.2], wall);
  model.box([RIGHT - 0.02, 0, -4], [0.04, 1, BACK + 4.2], "#E9A95C");
  for (const z of [-0.6, 2.6, 5.8, 8.8]) {
    model.box([LEFT, 0, z], [0.24, HEIGHT, 0.24], paints.white);
    // The band is 0.01 larger than the column on each side and thus wraps around it.
    model.box([LEFT - 0.01, 0, z - 0.01], [0.26, 1, 0.26], "#E9A95C");
  }
  for (const z of [1, 4.2, 7.4]) model.box([LEFT, HEIGHT - 0.16, z], [RIGHT - LEFT, 0.16, 0.12], "#EADCC0");
  addRightWall(model.at(RIGHT, 0, 0), time);
  addBunting(model);
  addCeilingFan(model.at(-1.6, 0, 4.2), HEIGHT, 0.5);
  addCeilingFan(model.at(2.6, 0, 5.6), HEIGHT, 1.2);
  // When the lamps are off, their shades are left out as well, not just the light.
  if (time.lamps === 0) return;
  for (const x of [-3, 0.6, 4]) {
    for (const z of [2.4, 6]) {
      // Six lamps hang in two rows of three. The light source lies 0.03 below the foot of the
      // glowing shade.
      model.tube([x, HEIGHT - 0.5, z], 0.14, 0.12, glowing("#FFE9BE", 2.6), 0.5);
      model.lamp([x, HEIGHT - 0.53, z], [0.3, 0, 0], [0, 0, 0.3], [5, 4, 2.8]);
    }
  }
}

/** Adds the wall on the right with a high window and a notice. */
function addRightWall(wall: Model, time: Time): void {
  const poster = drawing(
    260,
    150,
    `<rect width="260" height="150" fill="#FFF6E2"/><rect width="260" height="150" fill="none" stroke="#2E8F8A" stroke-width="10"/>
    ${text("HABIS MAKAN,", 130, 64, 28, "#2E8F8A", { face: "textBold", anchor: 0.5 })}
    ${text("PIRING KEMBALI", 130, 106, 28, "#C4503A", { face: "textBold", anchor: 0.5 })}`,
    2,
  );
  // The frame's origin is on the wall, so negative x leads into the hall. The notice is therefore
  // laid on the left face. Its proportions nearly match those of the drawing, about 1.74 to 1.73.
  wall.box([-0.04, 1.55, 3.4], [0.03, 0.86, 1.5], sheet(poster, Face.left));
  wall.box([-0.05, 1.5, 5.9], [0.06, 1.2, 2], paints.white);
  const day = time.outside;
  for (let pane = 0; pane < 3; pane++) {
    // The panes glow with the colour of the low sky at half its gain, so the window follows the
    // time of day. Steps of 0.63 leave 0.06 of the white frame between panes.
    wall.box([-0.07, 1.57, 5.98 + pane * 0.63], [0.04, 1.06, 0.57], glowing(day.low, 0.5 * day.gain));
    // The slats lie nearer to the hall than the panes, so they stand out against the glow.
    for (let slat = 0; slat < 6; slat++)
      wall.box([-0.09, 1.62 + slat * 0.17, 5.98 + pane * 0.63], [0.03, 0.02, 0.57], paints.white);
  }
}

/** Adds two rows of paper flags under the roof. */
function addBunting(model: Model): void {
  const colors = ["#D8433A", "#F2B13C", "#2E8F8A", "#FFF6E2", "#E77FB0"];
  for (const z of [3.2, 6.4]) {
    for (let i = 0; i < 34; i++) {
      // The share restarts after 17 flags, so each row hangs in two arcs. The ends of an arc do
      // not sag, and its middle, at share 0.5, sags by 0.9 × 0.25 = 0.225.
      const share = (i % 17) / 16;
      const x = LEFT + 0.4 + i * 0.34;
      const y = HEIGHT - 0.2 - 0.9 * share * (1 - share);
      // The sine tilts neighbouring flags differently, by at most 0.1, and gives the same picture
      // on each run.
      model.taper([x, y - 0.22, z], [0.2, 0.22, 0.012], [1, 1], colors[i % 5], { roll: 0.1 * Math.sin(i) });
    }
  }
}

function addStalls(model: Model, time: Time, eye: Point): void {
  // The stalls need the time and the eye as well as their own texts, because each has a keeper and
  // is built anew for each painting.
  addFoodStall(model.at(-3.6, 0, BACK - 0.9), {
    name: "NASI TELUR BU TINI",
    color: "#C4503A",
    menu: [
      ["Nasi telur", "8.000"],
      ["Nasi ayam", "12.000"],
      ["Nasi uduk", "9.000"],
      ["Kerupuk", "1.000"],
    ],
    time,
    eye,
    keeper: { hair: "veil", jacket: "plum", apron: "red", mouth: "smile" },
  });
  addFoodStall(model.at(-0.4, 0, BACK - 0.9), {
    name: "MI AYAM PAK DE",
    color: "#2E8F8A",
    menu: [
      ["Mi ayam", "10.000"],
      ["Bakso", "10.000"],
      ["Pangsit", "3.000"],
      ["Es teh", "3.000"],
    ],
    time,
    eye,
    keeper: {
      hair: "neat",
      hairInk: "black",
      grown: true,
      skin: "deep",
      apron: "teal",
      mouth: "smile",
      height: 1.06,
    },
  });
  addDrinksFridge(model.at(1.75, 0, BACK - 0.75), 0.55);
  addDrinksFridge(model.at(2.65, 0, BACK - 0.75), 0.55);
  addPottedPlant(model.at(5.4, 0, BACK - 0.6), 1.3, "#C46545", 3);
}

/** Adds the part of the school yard that is visible between the columns. */
function addYard(model: Model, time: Time): void {
  const isWet = time.name === "rain";
  const grass: Material = surface("#86B35F", { leaf: true });
  // The grass ends at the hall's left edge with its surface at -0.1. The path lies on it and ends
  // at -0.06, still below the hall floor at 0.02.
  model.box([-60, -0.3, -10], [54, 0.2, 80], grass);
  model.box(
    [LEFT - 3, -0.14, -10],
    [3, 0.08, 60],
    surface("#B39C7E", isWet ? { gloss: 0.8, shade: 0.5 } : {}),
  );
  // The quarter turn makes the hedge run along the path, 0.4 beyond its outer edge.
  addHedge(model.at(LEFT - 3.4, -0.1, -2, -Math.PI / 2), 22, 0.7);
  addTree(model.at(-12, 0, 12), { height: 2.8, crown: 2.4, seed: 4 });
  addTree(model.at(-14, 0, 5), { height: 2.6, crown: 2.2, seed: 8 });
  addTree(model.at(-16, 0, 19), { height: 3, crown: 2.8, seed: 15 });
}
