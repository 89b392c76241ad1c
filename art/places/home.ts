import { bookPile } from "./furniture/books";
import { diningChair, tableSetting } from "./furniture/diningSet";
import { door } from "./furniture/door";
import { standingFan } from "./furniture/fans";
import { pendantLamp } from "./furniture/lamps";
import { pottedPlant } from "./furniture/pottedPlant";
import { sandals } from "./furniture/sandals";
import { sewingMachine } from "./furniture/sewingMachine";
import { sofa } from "./furniture/sofa";
import { windowWall } from "./furniture/windowWall";
import * as pictures from "./homePictures";
import { Model } from "./model/Model";
import { paints, sheet, surface } from "./model/materials";
import { batik, planks, plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";

const LEFT = -3.7;
const RIGHT = 3.3;
const BACK = 5.4;
const HEIGHT = 2.9;

/** Steven's home, one room for everything: the table with five plates, the sofa, the sewing machine, Papa's sandals. */
export const home = placePainter((time) => {
  const model = new Model();
  const isEvening = time.name === "night";
  shell(model, time);
  backWall(model.at(0, 0, BACK));
  diningTable(model.at(0.25, 0, 2.75));
  pendantLamp(model.at(0.25, 0, 2.75), HEIGHT, 1.86, isEvening ? 1 : time.lamps * 0.7);
  sittingCorner(model, time);
  kitchenShelf(model.at(2.35, 0, BACK - 0.24));
  return {
    model,
    grade: {
      ambient: isEvening ? [0.075, 0.055, 0.05] : time.ambient,
      exposure: time.exposure * (isEvening ? 1.1 : 1.05),
    },
  };
});

function shell(model: Model, time: Time): void {
  const wall = plaster("#F0D9B0");
  const width = RIGHT - LEFT;
  model.box([LEFT - 0.2, -0.1, -3], [width + 0.4, 0.1, BACK + 3.2], tiles("#D8A988", "#B98468", 0.4, 0.25));
  model.box([LEFT - 0.2, HEIGHT, -3], [width + 0.4, 0.1, BACK + 3.2], "#F6EBD6");
  model.box([LEFT - 0.2, 0, BACK], [width + 0.4, HEIGHT, 0.12], wall);
  model.box([RIGHT, 0, -3], [0.12, HEIGHT, BACK + 3.1], wall);
  model.box([LEFT - 0.2, 0, -3.1], [width + 0.4, HEIGHT, 0.12], wall);
  model.box([LEFT, 0, BACK - 0.02], [width, 0.12, 0.03], paints.darkWood);
  windowWall(model.at(LEFT, 0, -3), time, {
    length: BACK + 3,
    height: HEIGHT,
    windows: [
      [1.4, 1.5],
      [4.4, 1.7],
    ],
    sill: 1,
    top: 2.3,
    wall,
    curtain: batik("#B85A48", "#F2D2A0", 0.14),
  });
}

/** Front door with a curtain, family pictures, and the calendar that hangs a little crooked. */
function backWall(wall: Model): void {
  door(wall.at(-2.75, 0, 0), { color: "#5E93A0", glass: "#D8E6DE", panel: "#4F8290" });
  wall.box([-2.9, 0, -0.75], [1.24, 0.05, 0.7], "#8A5A48");
  sandals(wall.at(-2.1, 0.05, -0.42, 0.06));
  wall.box([-1.32, 1.62, -0.05], [0.72, 0.54, 0.04], paints.darkWood);
  wall.box([-1.27, 1.67, -0.065], [0.62, 0.44, 0.02], sheet(pictures.familyPhoto()));
  wall.box([-0.36, 1.5, -0.03], [0.46, 0.6, 0.015], sheet(pictures.calendar()), { roll: -0.09 });
  wall.box([0.42, 1.66, -0.05], [0.86, 0.56, 0.04], paints.brass);
  wall.box([0.46, 1.7, -0.065], [0.78, 0.48, 0.02], sheet(pictures.twoMountains()));
  const sideboard = wall.at(-0.1, 0, -0.22);
  sideboard.box([-1.1, 0.08, -0.2], [2.2, 0.74, 0.4], paints.wood);
  for (let flap = 0; flap < 4; flap++) {
    sideboard.box([-1.07 + flap * 0.54, 0.14, -0.215], [0.5, 0.62, 0.02], "#B77F50");
    sideboard.ball([-0.62 + flap * 0.54, 0.48, -0.23], 0.018, paints.brass);
  }
  sideboard.box([-1.14, 0.82, -0.23], [2.28, 0.035, 0.45], paints.lightWood);
  riceCooker(sideboard.at(-0.72, 0.855, 0));
  bookPile(sideboard.at(0.1, 0.855, 0), ["#3F7FB0", "#C9544A", "#E8B450"]);
  sideboard.tube([0.45, 0.855, 0], 0.07, 0.24, "#6FA8B8", 0.6);
  for (let i = 0; i < 5; i++)
    sideboard.bar([0.45, 1.05, 0], [0.36 + i * 0.045, 1.32 + 0.03 * (i % 2), 0.02], 0.006, "#6FA05A");
  for (let i = 0; i < 5; i++)
    sideboard.ball([0.36 + i * 0.045, 1.33 + 0.03 * (i % 2), 0.02], 0.035, i % 2 ? "#F2B8C0" : "#E2707A");
  pottedPlant(sideboard.at(0.88, 0.855, 0), 0.42, "#F0E2CC", 6);
}

function riceCooker(pot: Model): void {
  pot.tube([0, 0, 0], 0.15, 0.22, "#F8F4EC", 1.06);
  pot.ball([0, 0.22, 0], [0.158, 0.07, 0.158], "#F8F4EC");
  pot.box([-0.05, 0.06, -0.162], [0.1, 0.08, 0.02], "#E2707A");
  pot.bar([-0.1, 0.3, 0], [0.1, 0.3, 0], 0.014, paints.dark);
}

/** Five plates on a batik cloth, though they are four. In the middle rice, fried catfish, greens, the sambal apart. */
function diningTable(table: Model): void {
  const cloth = batik("#8A3F3A", "#E8B878", 0.15);
  table.box([-0.95, 0.7, -0.5], [1.9, 0.035, 1], planks(paints.wood, paints.darkWood));
  table.box([-0.97, 0.735, -0.34], [1.94, 0.006, 0.68], cloth);
  for (const x of [-0.976, 0.97]) table.box([x, 0.5, -0.34], [0.006, 0.24, 0.68], cloth);
  for (const x of [-0.88, 0.81])
    for (const z of [-0.43, 0.36]) table.box([x, 0, z], [0.07, 0.7, 0.07], paints.darkWood);
  const seats = [
    [-0.52, -0.33, 0],
    [0.42, -0.33, 0],
    [-0.52, 0.33, Math.PI],
    [0.42, 0.33, Math.PI],
    [0.79, 0, -Math.PI / 2],
  ];
  for (const [x, z, turn] of seats) tableSetting(table.at(x, 0.742, z, turn));
  diningChair(table.at(-0.52, 0, 0.74, Math.PI + 0.1));
  diningChair(table.at(0.42, 0, 0.72, Math.PI - 0.06));
  diningChair(table.at(1.3, 0, 0, -Math.PI / 2));
  // The children share a bench, so that nobody has to count chairs.
  table.box([-0.8, 0.42, -0.95], [1.5, 0.04, 0.3], paints.wood);
  for (const x of [-0.72, 0.56]) table.box([x, 0, -0.91], [0.07, 0.42, 0.22], paints.darkWood);
  const dishes = table.at(-0.05, 0.742, 0);
  dishes.tube([-0.1, 0, 0], 0.11, 0.09, "#F6F2E6", 1.35);
  dishes.ball([-0.1, 0.09, 0], [0.135, 0.075, 0.135], "#FFFEF8");
  dishes.tube([0.24, 0, 0.02], 0.11, 0.03, "#6FA8B8", 1.3);
  for (let i = 0; i < 4; i++)
    dishes.ball([0.17 + i * 0.045, 0.05, 0.02], [0.024, 0.024, 0.1], "#A8642E", { turn: 0.2 * i - 0.3 });
  dishes.tube([-0.74, 0, 0.04], 0.08, 0.05, "#E9E2CC", 1.3);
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

/** Under the window: sofa, low table with a novel and crackers, the fan. By the other window Mama sews. */
function sittingCorner(model: Model, time: Time): void {
  sofa(model.at(LEFT + 0.55, 0, 2.25, -Math.PI / 2), "#6F9A98", [
    batik("#D9A05A", "#8A4A34", 0.1),
    "#C98A86",
  ]);
  const low = model.at(LEFT + 1.6, 0, 2.25, -Math.PI / 2);
  low.box([-0.5, 0.34, -0.26], [1, 0.035, 0.52], paints.wood);
  for (const x of [-0.44, 0.39])
    for (const z of [-0.21, 0.16]) low.box([x, 0, z], [0.05, 0.34, 0.05], paints.darkWood);
  bookPile(low.at(-0.2, 0.375, 0, 0.4), ["#4A5E86", "#C9544A"]);
  low.tube([0.2, 0.375, 0], 0.11, 0.05, "#F2C23C", 1.4);
  for (let i = 0; i < 8; i++)
    low.ball(
      [0.2 + 0.07 * Math.cos(i * 2.4), 0.44, 0.07 * Math.sin(i * 2.4)],
      [0.045, 0.014, 0.04],
      "#F0CE8A",
      { roll: i },
    );
  standingFan(model.at(LEFT + 0.36, 0, 3.7, -0.9));
  sewingMachine(model.at(LEFT + 0.42, 0, -0.5, -Math.PI / 2));
  if (time.name !== "night") return;
  const lamp = model.at(LEFT + 0.45, 0, 0.75);
  lamp.tube([0, 0, 0], 0.14, 0.03, paints.darkWood);
  lamp.tube([0, 0.03, 0], 0.014, 1.3, paints.darkWood);
  lamp.tube([0, 1.3, 0], 0.19, 0.24, surface("#F2C896", { glow: [1.7, 1.05, 0.5] }), 0.7);
  lamp.lamp([0, 1.28, 0], [0.14, 0, 0], [0, 0, 0.14], [80, 52, 28]);
  lamp.lamp([0, 1.56, 0], [0, 0, 0.12], [0.12, 0, 0], [60, 38, 20]);
}

/** A rack with plates, pans and jars, and a curtain to the kitchen beside it. */
function kitchenShelf(rack: Model): void {
  for (const y of [0.5, 0.95, 1.4, 1.85]) rack.box([-0.55, y, -0.16], [1.1, 0.025, 0.34], paints.lightWood);
  for (const x of [-0.57, 0.53])
    for (const z of [-0.16, 0.15]) rack.box([x, 0, z], [0.035, 1.9, 0.035], paints.darkWood);
  for (let i = 0; i < 6; i++)
    rack.tube([-0.4 + i * 0.055, 0.975, 0], 0.12, 0.014, i % 2 ? "#FBFAF4" : "#CFE0E8", 1, {
      roll: Math.PI / 2 - 0.1,
    });
  for (let i = 0; i < 4; i++) {
    rack.tube([-0.38 + i * 0.26, 1.425, 0], 0.075, 0.2, ["#D9A05A", "#F6F2E6", "#C9544A", "#8FA85A"][i]);
    rack.tube([-0.38 + i * 0.26, 1.625, 0], 0.078, 0.03, paints.darkWood);
  }
  rack.tube([0.26, 0.975, 0], 0.13, 0.14, paints.steel);
  rack.tube([-0.2, 1.875, 0], 0.2, 0.14, "#C9A05A", 0.8);
  rack.tube([0.26, 0.525, 0], 0.16, 0.22, paints.steel);
  rack.tube([-0.26, 0.525, 0], 0.15, 0.26, "#3F8F86", 1.1);
}
