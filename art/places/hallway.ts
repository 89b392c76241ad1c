/*
 * Builds the scene of a school corridor for a given time and hands it to `placePainter` with its
 * light and color settings. The corridor runs along z, with its floor at y = 0, the classroom wall
 * at x = `HALF` and the open side at x = -`HALF`. The callback creates one model and passes it to
 * the helpers; those for the doors and the railing get a shifted origin, so their coordinates are
 * relative to the wall or edge they belong to. The constants below tie the parts together, and the
 * time affects the floor, lamps, yard and final grading.
 */
import { text } from "../lib/lettering";
import { drawPoster, sunSketch } from "./classroomPictures";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addSchoolWing } from "./furniture/schoolWing";
import { addTree, greens } from "./furniture/tree";
import { drawing } from "./model/drawing";
import { Model } from "./model/Model";
import { glowing, paints, sheet, surface } from "./model/materials";
import { plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";
import { Face } from "./trace/scene";

const HEIGHT = 3.2;
/**
 * Half the width of the corridor, which is centred on x = 0.
 */
const HALF = 1.35;
const END = 9.2;
/**
 * Level of the yard, 3.4 below the corridor floor.
 */
const GROUND = -3.4;

/** The upper corridor of the school: classrooms on the right, the open yard on the left, a locked toilet at its end. */
export const hallway = placePainter((time) => {
  const model = new Model();
  addWalls(model, time);
  // The origin lies on the surface of the wall, so in this helper negative x points into the
  // corridor.
  addClassDoors(model.at(HALF, 0, 0));
  addToiletDoor(model.at(0, 0, END));
  addBalustrade(model.at(-HALF, 0, 0));
  addLamps(model, time);
  addYard(model, time);
  const { ambient, beams, exposure } = time;
  // Without sun the exposure is raised to 1.5 times instead of lowered to 0.95, which keeps dim
  // hours readable. Beams are halved, or stay null when the time has none.
  return {
    model,
    open: true,
    sunToward: time.name === "sunset" ? [-0.46, 0.22, 0.66] : [-0.7, 0.6, 0.3],
    backdropGain: 1.1,
    grade: {
      exposure: exposure * (time.sun ? 0.95 : 1.5),
      ambient: [ambient[0] * 1.1, ambient[1] * 1.1, ambient[2] * 1.1],
      beams: beams ? [beams[0] * 0.5, beams[1] * 0.5, beams[2] * 0.5] : null,
      // The light of the low sun is already colourful, so the sunset needs less saturation.
      saturation: time.name === "sunset" ? 0.95 : 1.08,
      brush: 3,
    },
  };
});

function addWalls(model: Model, time: Time): void {
  const wall = plaster("#F3E4C6");
  const isWet = time.name === "rain";
  // The slab starts at -0.3 and is 0.3 thick, so its top is exactly y = 0, the level on which
  // doors, bench and columns stand.
  model.box(
    [-HALF - 0.3, -0.3, -3],
    [2 * HALF + 0.3, 0.3, END + 3],
    tiles("#E0CDB4", "#C0A88E", 0.4, isWet ? 0.7 : 0.45),
  );
  model.box([-HALF - 0.9, HEIGHT, -3], [2 * HALF + 1.2, 0.12, END + 3.2], "#F8F1E2");
  model.box([HALF, 0, -3], [0.2, HEIGHT, END + 3], wall);
  // Straddles the surface of the wall, so half of its 3 cm stands out and covers the plaster.
  model.box([HALF - 0.015, 0, -3], [0.03, 1, END + 3], "#7FB5A0");
  model.box([HALF - 0.03, 1, -3], [0.05, 0.05, END + 3], paints.white);
  model.box([-HALF - 0.3, 0, END], [2 * HALF + 0.5, HEIGHT, 0.2], wall);
  model.box([-HALF - 0.3, 0, END - 0.015], [2 * HALF + 0.4, 1, 0.03], "#7FB5A0");
}

/** Adds the doors, windows and name plates of three classrooms, and a bench, a poster and a plant. */
function addClassDoors(wall: Model): void {
  ["X-A", "X-B", "X-C"].forEach((name, i) => {
    // Each classroom takes 3.3 along z, starting at -0.4, 2.9 and 6.2. Its door and two windows
    // end at 2.2 + 0.76 = 2.96, which leaves a strip of wall before the next door.
    const room = wall.at(0, 0, -0.4 + i * 3.3);
    room.box([-0.05, 0, 0], [0.08, 2.16, 1.04], paints.darkWood);
    room.box([-0.065, 0, 0.06], [0.04, 2.1, 0.92], "#B77B4B");
    room.box([-0.08, 1.2, 0.16], [0.03, 0.72, 0.3], "#A9CBD0");
    room.box([-0.08, 1.2, 0.58], [0.03, 0.72, 0.3], "#A9CBD0");
    addHandle(room.at(-0.07, 1.02, 0.9));
    const plate = drawing(
      90,
      40,
      `<rect width="90" height="40" rx="5" fill="#2E6F8A"/>${text(name, 45, 29, 26, "#FFF6E2", { face: "textBold", anchor: 0.5 })}`,
      3,
    );
    // The plate juts out 0.42 from the wall and is thin along z, so its text faces people walking
    // down the corridor.
    room.box([-0.42, 2.28, 0.5], [0.42, 0.2, 0.03], sheet(plate));
    for (const z of [1.4, 2.2]) {
      room.box([-0.03, 1.25, z], [0.05, 1.15, 0.76], paints.white);
      room.box([-0.04, 1.31, z + 0.06], [0.04, 1.03, 0.64], surface("#8FB9C4", { gloss: 0.5 }));
      for (let slat = 0; slat < 3; slat++)
        room.box([-0.06, 2.02 + slat * 0.1, z + 0.05], [0.04, 0.015, 0.66], "#DCE9EA");
    }
  });
  // Stands below the windows of the second classroom, which begin at z = 2.9 + 1.4 = 4.3.
  addBench(wall.at(-0.25, 0, 4.3));
  const notice = drawPoster("PENTAS SENI", "#FCE7B2", "#8A3A3A", sunSketch);
  wall.box([-0.03, 1.36, 8.2], [0.02, 0.9, 0.66], sheet(notice, Face.left));
  addPottedPlant(wall.at(-0.28, 0, 7.9), 0.85, "#C46545", 2);
}

/** Adds a door handle on a round plate. */
function addHandle(lock: Model): void {
  lock.ball([0, 0, 0], [0.008, 0.03, 0.03], paints.brass);
  lock.bar([0, 0, 0], [-0.045, 0, 0], 0.009, paints.brass);
  lock.bar([-0.045, 0, 0.005], [-0.045, -0.004, -0.11], 0.009, paints.brass);
}

function addBench(seat: Model): void {
  for (const x of [-0.2, -0.04, 0.12]) seat.box([x, 0.42, 0], [0.13, 0.04, 1.5], paints.wood);
  for (const z of [0.1, 1.34]) {
    for (const x of [-0.17, 0.15]) seat.box([x, 0, z], [0.05, 0.42, 0.05], paints.iron);
    seat.box([-0.17, 0.37, z], [0.37, 0.05, 0.05], paints.iron);
  }
}

/** Adds the end of the corridor with the locked door of the toilet. */
function addToiletDoor(wall: Model): void {
  const warning = drawing(
    120,
    84,
    `<rect width="120" height="84" fill="#FFFDF4"/>${text("JANGAN", 60, 36, 26, "#D8332E", { face: "textBold", anchor: 0.5 })}
    ${text("DIPAKAI", 60, 66, 26, "#D8332E", { face: "textBold", anchor: 0.5 })}`,
    3,
  );
  const sign = drawing(
    120,
    36,
    `<rect width="120" height="36" rx="5" fill="#2E6F8A"/>${text("TOILET", 60, 27, 24, "#FFF6E2", { face: "textBold", anchor: 0.5, spacing: 2 })}`,
    3,
  );
  const door = wall.at(-0.05, 0, 0);
  // From here each layer of the door starts at a smaller z, nearer to the corridor, so that it
  // isn't hidden by the one behind: frame, leaf, panel, warning and finally the two crossed
  // strips.
  door.box([-0.56, 0, -0.06], [1.12, 2.18, 0.08], paints.white);
  door.box([-0.49, 0, -0.08], [0.98, 2.1, 0.05], "#5E93A8");
  door.box([-0.4, 0.15, -0.095], [0.8, 0.75, 0.02], "#4F8296");
  door.box([-0.36, 1.2, -0.1], [0.72, 0.5, 0.01], sheet(warning), { roll: 0.05 });
  for (const roll of [0.62, -0.62]) door.box([-0.68, 1.02, -0.12], [1.36, 0.065, 0.006], "#F2C23C", { roll });
  door.tube([0.38, 0.98, -0.12], 0.028, 0.04, paints.brass, 1, { tilt: Math.PI / 2 });
  door.box([-0.36, 2.3, -0.04], [0.72, 0.22, 0.03], sheet(sign));
  const bucket = wall.at(0.86, 0, -0.4);
  bucket.tube([0, 0, 0], 0.13, 0.28, "#D8433A", 1.25);
  // The stick leans toward the end wall: its top is at -0.4 + 0.3 = -0.1, just short of it.
  bucket.bar([0.03, 0.1, 0], [0.16, 1.35, 0.3], 0.013, paints.wood);
}

/** Adds columns and a railing along the open side. */
function addBalustrade(edge: Model): void {
  // The last column reaches from z = 9.05 to 9.29, a little into the end wall, so no gap shows in
  // the corner.
  for (const z of [-2.9, 0, 3.1, 6.2, END - 0.15])
    edge.box([-0.24, 0, z], [0.24, HEIGHT, 0.24], paints.white);
  edge.box([-0.17, 1, -3], [0.1, 0.07, END + 3], paints.white);
  edge.box([-0.15, 0.1, -3], [0.06, 0.05, END + 3], paints.white);
  // The bars run from y = 0.12 to 1.02. Both ends sink into the rails, which start at 0.1 and at
  // 1.
  for (let z = -2.9; z < END; z += 0.2) edge.box([-0.135, 0.12, z], [0.03, 0.9, 0.03], "#7FB5A0");
  edge.box([-0.4, HEIGHT - 0.22, -3], [0.12, 0.22, END + 3], paints.white);
}

function addLamps(model: Model, time: Time): void {
  for (const z of [1.6, 5, 8]) {
    // Zero means that the lamps are off: the cover gets a plain color and no light source is
    // added.
    const share = time.lamps;
    model.tube([0, HEIGHT - 0.1, z], 0.17, 0.1, share > 0 ? glowing("#FFEBC4", 3.4 * share) : "#FBF8F0", 1.1);
    if (share > 0) {
      // The source is 3 cm below the cover, which therefore doesn't stand between it and the
      // floor.
      model.lamp([0, HEIGHT - 0.13, z], [0.3, 0, 0], [0, 0, 0.3], [9 * share, 7 * share, 4.6 * share]);
    }
  }
}

/** Adds the yard as it looks from the upper floor: treetops at eye level, and the opposite wing. */
function addYard(model: Model, time: Time): void {
  model.box([-90, GROUND - 0.2, -30], [88, 0.2, 130], greens[0]);
  // Lies on the lawn, whose top is at `GROUND`, and rises 5 cm above it so that the grass doesn't
  // cover it.
  model.box(
    [-12, GROUND, -30],
    [6, 0.05, 130],
    surface("#CDBB9F", time.name === "rain" ? { gloss: 0.9, shade: 0.5 } : {}),
  );
  addSchoolWing(model.at(-34, GROUND, 36, -0.35), { bays: 7, storeys: 2, time, isInUse: false });
  // Each row holds x, z, trunk height and crown size. For the first tree the foliage is centred
  // around -3.4 + 3 + 0.35 * 2.3 = 0.4, just above the corridor floor.
  const trees = [
    [-5.4, 12.8, 3, 2.3],
    [-17, 20, 3.6, 3],
    [-13, 31, 3.6, 3],
    [-6.4, 32, 3.2, 2.6],
  ];
  trees.forEach(([x, z, height, crown], i) => {
    // The first two trees are the nearest and get 70 balls per part instead of 34, so the order of
    // the rows matters. The index also gives each tree its own seed.
    addTree(model.at(x, GROUND, z), { height, crown, seed: 60 + i * 7, detail: i < 2 ? 70 : 34 });
  });
}
