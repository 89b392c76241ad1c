/*
 * Builds three rooms: two boys' rooms that share one painter and differ only in their belongings,
 * and a study room. All of them get their shell from addWalls and are measured from the same four
 * constants. A painter fills a new model by handing frames to the helpers, which place their
 * boxes, balls and lamps relative to the frame. Thus moving a frame moves a whole piece of
 * furniture. In the boys' rooms, night also switches on two lamps and changes the grade.
 */
import { ballSketch, drawPoster, sunSketch } from "./classroomPictures";
import { addBackpack, addSatchel, bagCloths } from "./furniture/bags";
import { addBookPile, addBookRow } from "./furniture/books";
import { addIcedTea } from "./furniture/canteenTable";
import { addCrispBowl } from "./furniture/crispBowl";
import { addDoor } from "./furniture/door";
import { addStandingFan } from "./furniture/fans";
import { addSchoolChair } from "./furniture/schoolDesk";
import { addShirtOnHook, jersey, schoolShirt } from "./furniture/shirts";
import { addWindowWall } from "./furniture/windowWall";
import { drawScreens } from "./internetCafePictures";
import { Model } from "./model/Model";
import { glowing, paints, sheet, surface } from "./model/materials";
import { batik, planks, plaster, stripes, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import { drawArvanReading } from "./people/arvan";
import { drawAliyahListening, drawJuliusReading } from "./people/friends";
import { addFacingSitter } from "./people/standees";
import type { Time } from "./times";
import { Face, type Point, type Surface } from "./trace/scene";

/**
 * x runs from the left to the right wall, y upward, and z toward the back wall. The room is 5.8
 * wide.
 */
const LEFT = -2.9;
const RIGHT = 2.9;
const BACK = 4.6;
const HEIGHT = 2.8;

/** Things that differ between the rooms of Steven and Alvin. */
interface Belongings {
  readonly cover: Surface;
  readonly poster: Surface;
  readonly shirt: typeof jersey;
  /**
   * The bag is a function because the model and the eye are known only while a room is being
   * painted.
   */
  readonly bag: (foot: Model, eye: Point) => void;
}

/** Creates the painter of a boy's room with a bed, a desk and a wardrobe. */
const boysRoomPainter = (things: Belongings) =>
  placePainter((time, eye) => {
    // The model is created inside the callback, so no painting inherits objects from an earlier
    // one.
    const model = new Model();
    addWalls(model, time);
    const isNight = time.name === "night";
    // addBed relies on this z of 3.2 to find the back wall; change both together.
    addBed(model.at(-1.53, 0, 3.2), things, isNight);
    // The desk's origin is 0.4 before the back wall, so the shirt and the poster at local z 0.37
    // hang 0.03 before it.
    const desk = model.at(1.3, 0, BACK - 0.4);
    addWritingDesk(desk, isNight);
    addSchoolChair(desk.at(-0.1, 0, -0.6, 0.25));
    addShirtOnHook(desk.at(-0.1, 2.12, 0.37), things.shirt);
    // The poster is not above the bed, because characters would cover all of the poster except its corners.
    desk.box([0.66, 1.42, 0.37], [0.62, 0.84, 0.015], things.poster);
    things.bag(desk.at(-0.95, 0, -0.1), eye);
    // After the quarter turn the wardrobe's depth of 0.56 runs along x. Half of it is 0.28, which
    // leaves 0.08 to the right wall.
    addWardrobe(model.at(RIGHT - 0.36, 0, 2.1, Math.PI / 2));
    // Night brings its own reddish ambient light and 15 percent more exposure. Other times pass an
    // empty grade.
    return { model, grade: isNight ? { ambient: [0.1, 0.058, 0.058], exposure: time.exposure * 1.15 } : {} };
  });

export const stevensRoom = boysRoomPainter({
  cover: batik("#4F7F9A", "#BFD8DC", 0.2),
  poster: sheet(drawPoster("PENTAS SENI", "#FCE7B2", "#8A3A3A", sunSketch)),
  shirt: schoolShirt,
  bag: (foot, eye) => addSatchel(foot, eye, bagCloths.leather),
});

export const alvinsRoom = boysRoomPainter({
  cover: stripes("#E9B04E", "#C9603E", "#FFF3D8"),
  poster: sheet(drawPoster("LIGA KAMPUNG", "#CFE6D2", "#2F5A4A", ballSketch)),
  shirt: jersey,
  bag: (foot, eye) => addBackpack(foot, eye, bagCloths.teal),
});

/** The study room in which the friends meet on Saturdays: a table, four chairs and many books. */
export const studyRoom = placePainter((time, eye) => {
  const model = new Model();
  addWalls(model, time);
  addDoor(model.at(1.5, 0, BACK), { color: "#7FA0A8", panel: "#6B8E98" });
  const shelf = model.at(-2.3, 0, BACK - 0.2);
  for (const y of [0.1, 0.55, 1, 1.45, 1.9]) shelf.box([0, y, -0.14], [1.7, 0.03, 0.3], paints.lightWood);
  for (const x of [-0.03, 1.7]) shelf.box([x, 0, -0.14], [0.035, 1.95, 0.3], paints.wood);
  // Each row starts 0.03 above a board's lower edge, which is the board's thickness, so the books
  // stand on it. The widths are 1.6, 1.35, 1.1 and again 1.6, and the top board stays empty.
  for (const [row, y] of [0.13, 0.58, 1.03, 1.48].entries())
    addBookRow(shelf.at(0.04, y, -0.04), 1.6 - 0.25 * (row % 3), 0.36, row + 11);
  addFriendsTable(model.at(-0.15, 0, 2.5, 0.05), eye);
  addStandingFan(model.at(2.35, 0, 3.4, 0.6), "#E2707A");
  return { model };
});

function addWalls(model: Model, time: Time): void {
  const width = RIGHT - LEFT;
  // The floor and the side walls begin at z -2.4, in front of the origin, so the depth is 7. No
  // box closes the room at that end.
  const depth = BACK + 2.4;
  const wall = plaster("#D6E2DA");
  model.box(
    [LEFT - 0.2, -0.1, -2.4],
    [width + 0.4, 0.1, depth + 0.2],
    tiles("#E0C8A8", "#C0A484", 0.4, 0.25),
  );
  model.box([LEFT - 0.2, HEIGHT, -2.4], [width + 0.4, 0.1, depth + 0.2], "#F6F0E2");
  model.box([LEFT - 0.2, 0, BACK], [width + 0.4, HEIGHT, 0.12], wall);
  model.box([RIGHT, 0, -2.4], [0.12, HEIGHT, depth], wall);
  model.box([LEFT, 0, BACK - 0.02], [width, 0.12, 0.03], paints.darkWood);
  addWindowWall(model.at(LEFT, 0, -2.4), time, {
    length: depth,
    height: HEIGHT,
    windows: [
      [1.3, 1.4],
      [3.9, 1.8],
    ],
    sill: 0.95,
    top: 2.25,
    wall,
    curtain: "#E8B87A",
  });
}

/** Adds a bed, and a shelf on the wall behind the bed. */
function addBed(frame: Model, { cover }: Belongings, isLampOn: boolean): void {
  frame.box([-1.15, 0.12, -0.5], [2.1, 0.2, 1], paints.wood);
  // The post at the negative end is the higher one and marks the head of the bed, where the pillow
  // lies.
  for (const x of [-1.2, 0.92]) frame.box([x, 0, -0.53], [0.07, x < 0 ? 0.95 : 0.6, 1.06], paints.darkWood);
  frame.box([-1.12, 0.32, -0.49], [2.04, 0.2, 0.98], "#FBF6EA");
  frame.ball([-0.82, 0.58, 0.02], [0.27, 0.09, 0.36], "#FFFFFF");
  // The cover consists of three shapes: a slightly turned slab on the mattress, a strip that hangs
  // down the front, and a flattened ball as the fold near the pillow.
  frame.box([-0.3, 0.5, -0.53], [1.22, 0.06, 1.05], cover, { turn: 0.03 });
  frame.box([-0.3, 0.2, -0.545], [1.22, 0.34, 0.04], cover);
  frame.ball([-0.3, 0.57, 0], [0.12, 0.07, 0.5], cover);
  // This is the distance from the bed to the back wall, 1.4. It holds only while the bed stands
  // unturned at z 3.2.
  const wall = frame.at(0, 0, BACK - 3.2);
  wall.box([0.05, 1.55, -0.24], [1, 0.03, 0.24], paints.lightWood);
  addBookRow(wall.at(0.1, 1.58, -0.18), 0.62, 0.3, 3);
  addNightLight(wall.at(0.88, 1.58, -0.13), isLampOn);
}

/** Adds a round paper lamp for a shelf. */
function addNightLight(foot: Model, isOn: boolean): void {
  foot.tube([0, 0, 0], 0.05, 0.02, paints.darkWood);
  foot.ball([0, 0.13, 0], 0.12, isOn ? surface("#FFDCA8", { glow: [1.5, 0.95, 0.5] }) : "#F6EBD6");
  if (!isOn) return;
  // The light lies 0.13 before the ball's centre, just outside its radius of 0.12. The cross
  // product of the two edge vectors points into the room; swapping them would reverse it.
  foot.lamp([0, 0.13, -0.13], [-0.1, 0, 0], [0, 0.1, 0], [290, 142, 82]);
  // A second light toward the wall and upward gives the lamp a visible glow.
  foot.lamp([0, 0.27, -0.05], [0.1, 0, 0], [0, 0.07, -0.07], [40, 20, 12]);
}

/** Adds a desk with an alarm clock, a lamp and school books. */
function addWritingDesk(desk: Model, isLampOn: boolean): void {
  desk.box([-0.75, 0.72, -0.32], [1.5, 0.04, 0.64], planks(paints.wood, paints.darkWood));
  desk.box([0.25, 0.1, -0.28], [0.44, 0.62, 0.56], "#B77F50");
  // The drawers are 0.17 high and 0.2 apart, which leaves gaps of 0.03 between them.
  for (const y of [0.14, 0.34, 0.54]) {
    desk.box([0.28, y, -0.3], [0.38, 0.17, 0.02], paints.lightWood);
    desk.ball([0.47, y + 0.09, -0.315], 0.016, paints.brass);
  }
  desk.box([-0.72, 0, -0.28], [0.05, 0.72, 0.56], paints.darkWood);
  addBookRow(desk.at(0.02, 0.76, 0.08), 0.64, 0.26, 9);
  addBookPile(desk.at(0.3, 0.76, -0.14), ["#4A5E86", "#C9544A"]);
  const clock = desk.at(-0.22, 0.76, 0.02);
  clock.tube([0, 0.02, 0], 0.08, 0.06, "#E8643E", 1, { tilt: Math.PI / 2 });
  clock.tube([0, 0.03, -0.032], 0.064, 0.01, "#FFFDF4", 1, { tilt: Math.PI / 2 });
  // The short hand leans about 58 degrees to the left and the long one stands upright, so the
  // clock shows ten.
  clock.bar([0, 0.05, -0.04], [-0.035, 0.072, -0.04], 0.006, paints.dark);
  clock.bar([0, 0.05, -0.04], [0, 0.1, -0.04], 0.005, paints.dark);
  for (const x of [-0.05, 0.05]) clock.ball([x, 0.145, 0], [0.033, 0.026, 0.033], paints.brass);
  const lamp = desk.at(-0.58, 0.76, 0.06);
  lamp.tube([0, 0, 0], 0.08, 0.02, "#2E8F8A");
  lamp.bar([0, 0.02, 0], [-0.04, 0.3, 0.05], 0.012, "#2E8F8A");
  // This bar starts where the previous one ends, so the joint has to be changed in both lines.
  lamp.bar([-0.04, 0.3, 0.05], [0.12, 0.46, -0.04], 0.012, "#2E8F8A");
  lamp.tube([0.14, 0.36, -0.05], 0.1, 0.11, "#2E8F8A", 0.4);
  if (isLampOn) {
    lamp.ball([0.14, 0.36, -0.05], 0.055, glowing("#FFE3AE", 5));
    lamp.lamp([0.14, 0.29, -0.05], [0.08, 0, 0], [0, 0, 0.08], [210, 135, 64]);
    // This light sits above the shade. Its edges come in the opposite order to those of the light
    // below, so their cross product points up instead of down.
    lamp.lamp([0.14, 0.5, -0.05], [0, 0, 0.05], [0.05, 0, 0], [165, 105, 50]);
  }
}

function addWardrobe(box: Model): void {
  box.box([-0.6, 0, -0.28], [1.2, 2.05, 0.56], "#C99A68");
  for (const x of [-0.57, 0.015]) {
    box.box([x, 0.08, -0.3], [0.555, 1.9, 0.02], "#D9AE7C");
    // The offsets put both handles beside the gap between the doors: at -0.1 on the left door and
    // 0.065 on the right.
    box.box([x + (x < -0.1 ? 0.47 : 0.05), 0.95, -0.325], [0.03, 0.16, 0.02], paints.brass);
  }
  box.box([-0.4, 2.05, -0.2], [0.6, 0.26, 0.4], "#8A6A78");
}

/** Adds a table with three friends behind it. A bag keeps the fourth chair free. */
function addFriendsTable(table: Model, eye: Point): void {
  table.box([-0.95, 0.7, -0.5], [1.9, 0.04, 1], planks("#D9A56E", "#A87444"));
  for (const x of [-0.88, 0.82])
    for (const z of [-0.44, 0.37]) table.box([x, 0, z], [0.06, 0.7, 0.06], paints.darkWood);
  [drawJuliusReading(), drawAliyahListening(), drawArvanReading()].forEach((friend, i) => {
    // Chairs stand at -0.68, -0.06 and 0.56. Chair and friend share one frame, so they stay
    // together. The free chair at 1.18 continues the same spacing of 0.62.
    const chair = table.at(-0.68 + i * 0.62, 0, 0.78, Math.PI);
    addSchoolChair(chair);
    addFacingSitter(chair, friend, eye);
  });
  addSchoolChair(table.at(1.18, 0, 0.78, Math.PI + 0.2));
  addBackpack(table.at(1.18, 0.46, 0.72), eye, bagCloths.teal);
  // The table top is 0.04 thick and starts at 0.7, so things on it stand at 0.74.
  const top = table.at(0, 0.74, 0);
  const laptop = top.at(0.78, 0, -0.26, -0.25);
  laptop.box([-0.17, 0, -0.12], [0.34, 0.018, 0.24], paints.dark);
  laptop.box(
    [-0.17, 0.01, 0.125],
    [0.34, 0.23, 0.014],
    sheet(drawScreens()[1], Face.near, { glow: [0.5, 0.55, 0.65], glowFace: Face.near }),
    { tilt: 0.3 },
  );
  addBookPile(top.at(-0.42, 0, -0.02, 0.3), ["#C9544A", "#4A5E86", "#E8B450"]);
  addCrispBowl(top.at(0.26, 0, 0.16));
  for (const [x, z] of [
    [-0.74, 0.02],
    [0.16, -0.16],
    [0.44, 0],
  ])
    addIcedTea(top.at(x, 0, z));
}
