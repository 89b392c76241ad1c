/*
 * Builds a schoolroom as a 3D model for `placePainter`, once without a teacher and once with one.
 * For each time of day and eye position, a new model is filled with the walls and what hangs on
 * them, then with desks, fans and lamps. `model.at` gives a helper its own origin, so its numbers
 * are measured from the wall or desk it draws. The room's own axes are x to the right, y up and z
 * towards the board. The time decides whether the class is present and what the clock shows, and
 * is passed on to windows and lamps.
 */
import * as pictures from "./classroomPictures";
import { addBackpack, bagCloths } from "./furniture/bags";
import { addBookPile, addBookRow } from "./furniture/books";
import { addDoor } from "./furniture/door";
import { addCeilingFan } from "./furniture/fans";
import { addHangingFlag } from "./furniture/flag";
import { addCeilingLamp } from "./furniture/lamps";
import { addSchoolChair, addSchoolDesk } from "./furniture/schoolDesk";
import { addWindowWall } from "./furniture/windowWall";
import { Model } from "./model/Model";
import { paints, sheet } from "./model/materials";
import { planks, plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import { createPupil } from "./people/crowd";
import { addSittingPupil, addStandingFigure } from "./people/standees";
import { drawTeacherGreeting } from "./people/teacher";
import type { Time, TimeName } from "./times";
import { Face, type Point } from "./trace/scene";

/**
 * Inner faces of the walls, in a room 7.8 wide and 9.6 deep; the wall boxes extend outwards from
 * them. Several widths in `addWalls`, such as 8.3, 8.4 and 5.88, are plain numbers that fit these
 * values and must change along with them.
 */
const LEFT = -3.9;
const RIGHT = 3.9;
const BACK = -3.4;
const FRONT = 6.2;
const HEIGHT = 3.1;

/**
 * Hour and minute on the clock. The picture of the morning is used for two lessons, so a reflection hides the hands of
 * its clock.
 */
const clock: Record<TimeName, readonly [number, number] | null> = {
  morning: null,
  noon: [10, 35],
  sunset: [5, 10],
  night: [7, 40],
  rain: [8, 20],
};

/**
 * Creates the painter of classroom X-A, which has the board and the door in front, windows on the left, and a reading
 * corner at the back.
 */
const classroomPainter = (teacher?: (front: Model, eye: Point) => void) =>
  placePainter((time, eye) => {
    const model = new Model();
    addWalls(model, time);
    addBoardWall(model.at(0, 0, FRONT), time);
    addRightWall(model.at(RIGHT, 0, 0));
    // The half turn makes negative z point into the room, as it does at the front wall. It also
    // mirrors x, so the shelves at local -2.9 stand at 2.9 in the room.
    addReadingCorner(model.at(0, 0, BACK, Math.PI));
    addTeachersDesk(model.at(1.5, 0, 4.95));
    // The class is present only while `lamps` is below 1 and it isn't sunset. Otherwise the desks
    // are still drawn, with nobody at them.
    addPupilsDesks(model, eye, time.lamps < 1 && time.name !== "sunset");
    addCeilingFan(model.at(-1.5, 0, 3.4), HEIGHT, 0.4);
    addCeilingFan(model.at(1.6, 0, 3.4), HEIGHT, 1);
    for (const x of [-2.2, 2.2])
      for (const z of [0.4, 4.4]) addCeilingLamp(model.at(x, 0, z), time, HEIGHT, [30, 27, 22]);
    // The place at z 5.7 is between the desk at 4.95 and the wall at 6.2. Without a callback
    // nothing is added there.
    teacher?.(model.at(1.72, 0, 5.7), eye);
    return { model };
  });

export const classroom = classroomPainter();
/** The first lesson. The teacher stands behind his desk, which hides that his drawing has no feet. */
export const firstLesson = classroomPainter((front, eye) =>
  addStandingFigure(front, drawTeacherGreeting(), eye, 1.1, 1.1),
);

function addWalls(model: Model, time: Time): void {
  const wall = plaster(paints.cream);
  const depth = FRONT - BACK;
  model.box([LEFT - 1, -0.1, BACK - 0.2], [10, 0.1, depth + 0.4], tiles("#E2D6C4", "#CDBFAE", 0.6));
  model.box([LEFT - 0.3, HEIGHT, BACK - 0.2], [8.4, 0.1, depth + 0.4], "#F2EDE2");
  addWindowWall(model.at(LEFT, 0, BACK), time, {
    length: depth,
    height: HEIGHT,
    windows: [
      [0.5, 1.5],
      [2.4, 1.5],
      [4.3, 1.5],
      [6.2, 1.5],
    ],
    sill: 1,
    top: 2.55,
    wall,
    wainscot: paints.green,
    curtain: "#F1C98A",
  });
  model.box([RIGHT, 0, BACK], [0.15, HEIGHT, depth], wall);
  model.box([LEFT - 0.2, 0, FRONT], [8.3, HEIGHT, 0.15], wall);
  model.box([LEFT - 0.2, 0, BACK - 0.15], [8.3, HEIGHT, 0.15], wall);
  // Each entry holds x, z, width and length. The front wall needs two bands: the first ends at
  // -3.9 + 5.88 = 1.98 and the second starts at 3.06, which leaves the opening for the door. The
  // left wall has no entry because `addWindowWall` gets its own `wainscot`.
  const bands = [
    [LEFT, FRONT - 0.02, 5.88, 0.03],
    [3.06, FRONT - 0.02, 0.84, 0.03],
    [LEFT, BACK - 0.01, 7.8, 0.03],
    [RIGHT - 0.02, BACK, 0.03, depth],
  ] as const;
  for (const [x, z, width, length] of bands) {
    model.box([x, 0, z], [width, 0.95, length], paints.green);
    // The rail ends at 0.95 + 0.05 = 1, level with the window sill.
    model.box([x - 0.012, 0.95, z - 0.012], [width + 0.024, 0.05, length + 0.024], paints.white);
  }
}

/** Adds the front wall: board, flag, the national emblem between two portraits, clock and door. */
function addBoardWall(wall: Model, time: Time): void {
  wall.box([-1.95, 1.05, -0.07], [3.5, 1.36, 0.05], "#9AA3AC");
  // A smaller z is nearer to the room here. The picture starts at -0.085, ahead of the frame at
  // -0.07, which would otherwise cover it.
  wall.box([-1.9, 1.1, -0.085], [3.4, 1.26, 0.03], sheet(pictures.drawWelcomeBoard()));
  // The ledge's top is at 1.03 + 0.025 = 1.055, where the three small boxes below begin.
  wall.box([-1.6, 1.03, -0.16], [2.4, 0.025, 0.12], "#9AA3AC");
  wall.box([-0.9, 1.055, -0.14], [0.14, 0.025, 0.03], paints.red);
  wall.box([-0.6, 1.055, -0.14], [0.14, 0.025, 0.03], "#2F5FA8");
  wall.box([0.4, 1.055, -0.15], [0.2, 0.05, 0.07], "#4A5A6E");
  const portrait = sheet(pictures.drawPortrait());
  for (const x of [-1.02, 0.32]) {
    wall.box([x, 2.5, -0.05], [0.34, 0.44, 0.04], paints.darkWood);
    wall.box([x + 0.035, 2.535, -0.062], [0.27, 0.37, 0.02], portrait);
  }
  wall.box(
    [-0.42, 2.52, -0.04],
    [0.44, 0.44, 0.02],
    sheet(pictures.drawNationalEmblem(), Face.near, { color: [0.9, 0.8, 0.63] }),
  );
  const hands = clock[time.name];
  // At noon, [10, 35] turns the hour hand by 10 * 30 + 35 / 2 = 317.5 degrees and the minute hand
  // by 210. A null entry puts the reflection in their place.
  const face = pictures.drawClockFace(hands ? pictures.drawClockHands(...hands) : pictures.lightInGlass);
  // The quarter turn lays the upright cylinder on its side and brings its bottom end round to the
  // room, so the dial goes on `Face.bottom`.
  wall.tube([2.5, 2.4, -0.05], 0.22, 0.05, sheet(face, Face.bottom), 1, { tilt: Math.PI / 2 });
  addFlag(wall.at(-2.45, 0, -0.35));
  addDoor(wall.at(2.05, 0, 0), { glass: "#CFE3E2" });
}

function addFlag(foot: Model): void {
  foot.tube([0, 0, 0], 0.14, 0.06, paints.darkWood, 0.8);
  foot.tube([0, 0, 0], 0.018, 2.25, paints.brass);
  foot.ball([0, 2.27, 0], 0.03, paints.brass);
  addHangingFlag(foot.at(0.015, 2.2, -0.02), 0.86);
}

/** Adds the right wall with a map and notices. */
function addRightWall(wall: Model): void {
  wall.box([-0.05, 1.3, 3.4], [0.04, 0.98, 1.9], paints.darkWood);
  // From the room, one sees the left face of whatever hangs on the right wall, so the map is put
  // on that face.
  wall.box([-0.062, 1.34, 3.44], [0.03, 0.9, 1.82], sheet(pictures.drawIslandsMap(), Face.left));
  wall.box([-0.05, 1.25, 0.9], [0.03, 1.1, 1.8], paints.darkWood);
  wall.box([-0.06, 1.3, 0.95], [0.03, 1, 1.7], "#C79A6A");
  const notes = [
    ["#FFF3C9", 1.05, 1.85],
    ["#CDE6F5", 1.45, 1.8],
    ["#FAD1C4", 1.9, 1.9],
    ["#E4F0C8", 1.2, 1.42],
    ["#FFFDF6", 1.7, 1.42],
    ["#FFE0A0", 2.2, 1.5],
  ] as const;
  notes.forEach(([color, z, y], i) => {
    wall.box([-0.075, y, z], [0.012, 0.32, 0.25], color, { tilt: (i % 3) * 0.05 - 0.05 });
  });
}

/** Adds the back wall: shelves with novels, posters, a cupboard and a broom. */
function addReadingCorner(wall: Model): void {
  const shelf = paints.lightWood;
  const books = wall.at(-2.9, 0, -0.32);
  for (const y of [0.08, 0.52, 0.96, 1.38]) books.box([0, y, 0], [2.2, 0.035, 0.3], shelf);
  for (const x of [0, 1.08, 2.17]) books.box([x, 0, 0], [0.035, 1.4, 0.3], paints.wood);
  // Books start just above the boards: 0.12 over a board top of 0.08 + 0.035 = 0.115. The widest
  // row on the right ends at 1.13 + 0.94 = 2.07, short of the upright at 2.17. The last argument
  // runs from 1 to 6, different for each row.
  [0.12, 0.56, 1.0].forEach((y, row) => {
    addBookRow(books.at(0.05, y, 0.06), 0.92, 0.34, row + 1);
    addBookRow(books.at(1.13, y, 0.06), 0.74 + 0.1 * row, 0.34, row + 4);
  });
  addBookPile(books.at(0.4, 1.415, 0.15), ["#C9544A", "#E8B450", "#3F7FB0"]);
  books.taper([1.5, 1.415, 0.08], [0.18, 0.16, 0.18], [1.3, 1.3], "#C46545");
  // Each ball of the plant is turned 2.4 radians from the one before and sits 0.02 higher, so they
  // spread round the middle of the pot instead of lining up.
  for (let i = 0; i < 7; i++) {
    books.ball(
      [1.59 + 0.09 * Math.cos(i * 2.4), 1.66 + 0.02 * i, 0.17 + 0.07 * Math.sin(i * 2.4)],
      0.07,
      "#5F9E55",
    );
  }
  wall.box([-2.62, 2.28, -0.05], [1.7, 0.28, 0.03], sheet(pictures.drawReadingCornerSign()));
  const posters = [
    pictures.drawPoster("BULAN BAHASA", "#FCE7B2", "#8A3A3A", pictures.bookSketch),
    pictures.drawPoster("TATA TERTIB", "#DDEBF5", "#2F4A78", pictures.rulesSketch()),
  ];
  posters.forEach((picture, i) => {
    wall.box([-0.25 + i * 0.95, 1.4, -0.03], [0.72, 0.98, 0.02], sheet(picture), { roll: i * 0.02 });
  });
  addCupboard(wall.at(1.85, 0, -0.45));
  wall.bar([3.45, 0.1, -0.2], [3.5, 1.4, -0.04], 0.014, paints.brass);
  wall.taper([3.3, 0, -0.28], [0.3, 0.22, 0.12], [0.4, 0.5], "#C9A05A");
}

function addCupboard(box: Model): void {
  box.box([0, 0, 0], [1.2, 1.85, 0.44], "#A8744C");
  for (const x of [0.03, 0.615]) {
    box.box([x, 0.06, -0.02], [0.555, 1.74, 0.02], "#B98558");
    // The test picks out the left door. Its handle starts at 0.03 + 0.47 = 0.5 and the other at
    // 0.615 + 0.05 = 0.665, so both are beside the gap in the middle.
    box.box([x + (x < 0.1 ? 0.47 : 0.05), 0.9, -0.04], [0.03, 0.14, 0.02], paints.steel);
  }
  box.box([0.15, 1.85, 0.06], [0.5, 0.26, 0.32], "#C9A070");
  box.tube([0.95, 1.85, 0.2], 0.13, 0.26, "#D8574A", 0.9);
}

function addTeachersDesk(desk: Model): void {
  const top = planks(paints.wood, paints.darkWood);
  // The surface is at 0.72 + 0.045 = 0.765, and the things standing on the desk start at that
  // height. Change them together.
  desk.box([-0.78, 0.72, -0.38], [1.56, 0.045, 0.76], top);
  desk.box([-0.72, 0.08, -0.32], [1.44, 0.64, 0.03], paints.wood);
  desk.box([-0.66, 0.16, -0.335], [1.32, 0.48, 0.02], paints.darkWood);
  for (const x of [-0.74, 0.68]) desk.box([x, 0, -0.34], [0.06, 0.72, 0.66], paints.darkWood);
  addBookPile(desk.at(-0.42, 0.765, 0.02), ["#3F7FB0", "#E0644E", "#F4D58C"]);
  desk.box([0.02, 0.765, -0.2], [0.32, 0.012, 0.24], "#2E7F7A", { turn: 0.15 });
  desk.tube([0.55, 0.765, 0.1], 0.045, 0.12, "#3F8F86");
  desk.bar([0.54, 0.8, 0.1], [0.5, 0.98, 0.08], 0.006, "#E0A63C");
  desk.bar([0.56, 0.8, 0.1], [0.6, 0.97, 0.13], 0.006, paints.red);
  desk.tube([-0.05, 0.765, 0.2], 0.04, 0.09, paints.white, 1.15);
  addSchoolChair(desk.at(0, 0, 0.62, Math.PI));
}

function addPupilsDesks(model: Model, eye: Point, isTaught: boolean): void {
  const top = planks("#CF975F", "#A87444");
  [-2.75, -0.95, 0.85, 2.65].forEach((x, column) => {
    [-1.0, 0.45, 1.9, 3.35].forEach((z, row) => {
      // Two places in the last row stay free, which leaves open floor in front of the bookshelves.
      if (row === 0 && column > 1) return;
      // A fixed -1, 0 or 1 puts desks slightly askew: column 1, row 1 gives 8 % 3 - 1 = 1, a turn
      // of 0.02. During a lesson the chairs get 0 instead.
      const moved = ((column * 3 + row * 5) % 3) - 1;
      const chairs = addSchoolDesk(model.at(x, 0, z, moved * 0.02), top, isTaught ? 0 : moved);
      // Desks close to the camera stay empty.
      if (!isTaught || Math.abs(z - eye[2]) < 3) return;
      for (const [side, chair] of chairs.entries()) addPupil(chair, column, row, side, eye);
    });
  });
  // The piles and the tube below are placed in room coordinates to match desks of the grid, here
  // the one at x -2.75, z 1.9. If the grid moves, they must follow.
  addBookPile(model.at(-2.95, 0.735, 1.9), ["#3F7FB0"]);
  addBookPile(model.at(-0.7, 0.735, 3.4), ["#F4D58C", "#5E9A78"]);
  addBookPile(model.at(0.6, 0.735, 1.9), ["#C9544A"]);
  model.tube([-1.2, 0.735, 1.92], 0.035, 0.2, "#7FC8D8", 0.8);
}

/** Adds a pupil who listens, writes or looks at a neighbour. Some chairs get a bag instead. */
function addPupil(chair: Model, column: number, row: number, side: number, eye: Point): void {
  // The number depends on the seat alone and selects bag, pupil and pose. Column 2, row 1, side 0
  // gives 14: 14 % 7 is 0, so no bag, and 14 % 5 is 4, which is "writing".
  const number = column * 6 + row * 2 + side;
  if (number % 7 === 4) {
    addBackpack(chair.at(0, 0.46, 0), eye, bagCloths[number % 2 ? "red" : "blue"]);
    return;
  }
  const hands = (["folded", "writing", "cheek", "folded", "writing"] as const)[number % 5];
  // At every third desk, the two pupils look at each other.
  const looks = (column + row) % 3 === 0 ? (side === 0 ? 1 : -1) : 0;
  // The fields after the spread replace any that `createPupil` sets. A head is lowered only when
  // the pupil writes and looks straight ahead; number 14 writes but turns to the neighbour, so
  // `looksDown` is false.
  addSittingPupil(
    chair,
    { ...createPupil(number), hands, looks, looksDown: hands === "writing" && looks === 0 },
    eye,
  );
}
