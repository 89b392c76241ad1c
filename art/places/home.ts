/*
 * Builds the living room as a 3D model and hands it to placePainter with the light settings for
 * the picture. homePainter keeps the room fixed and takes callbacks for the table and the sofa, so
 * its variants differ just in those. Each run makes a new model and fills it part by part, with
 * at() giving a part its own local frame. In the frame of the back wall, negative z points into
 * the room.
 */
import { addBookPile } from "./furniture/books";
import { addDoor } from "./furniture/door";
import { addPendantLamp } from "./furniture/lamps";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addSandals } from "./furniture/sandals";
import { addWindowWall } from "./furniture/windowWall";
import { addSittingCorner } from "./homeCorner";
import * as pictures from "./homePictures";
import { addBreakfast, addDinner, addFamilyTable } from "./homeTable";
import { Model } from "./model/Model";
import { paints, sheet } from "./model/materials";
import { batik, plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";
import type { Point } from "./trace/scene";

const LEFT = -3.7;
const RIGHT = 3.3;
const BACK = 5.4;
const HEIGHT = 2.9;

/** People and things that differ between the pictures of the room. */
interface RoomContents {
  /** Adds the things on the table and the people behind it. */
  addToTable: (table: Model, eye: Point) => void;
  /** Adds the people on the sofa. The origin of `edge` is at the front edge of the seat. */
  addToSofa?: (edge: Model) => void;
}

/** Creates the painter of the living room at Steven's home. */
export const homePainter = ({ addToTable, addToSofa }: RoomContents) =>
  placePainter((time, eye) => {
    const model = new Model();
    const isEvening = time.name === "night";
    addWalls(model, time);
    addBackWall(model.at(0, 0, BACK));
    // The table, the things on it and the lamp share this origin on the floor, so moving it moves
    // them together.
    const table = model.at(0.25, 0, 2.75);
    addFamilyTable(table);
    addToTable(table, eye);
    // The last argument is 1 at night and otherwise 70% of time.lamps: 0.5 gives 0.35.
    addPendantLamp(table, HEIGHT, 1.86, isEvening ? 1 : time.lamps * 0.7);
    addSittingCorner(model.at(LEFT, 0, 0), time, addToSofa);
    addKitchenShelf(model.at(2.35, 0, BACK - 0.24));
    // Night replaces the ambient light of the time with a fixed warm one and raises the exposure
    // by 10% instead of 5%.
    return {
      model,
      grade: {
        ambient: isEvening ? [0.075, 0.055, 0.05] : time.ambient,
        exposure: time.exposure * (isEvening ? 1.1 : 1.05),
      },
    };
  });

export const home = homePainter({ addToTable: addDinner });
export const homeAtBreakfast = homePainter({ addToTable: addBreakfast });

function addWalls(model: Model, time: Time): void {
  const wall = plaster("#F0D9B0");
  const width = RIGHT - LEFT;
  model.box([LEFT - 0.2, -0.1, -3], [width + 0.4, 0.1, BACK + 3.2], tiles("#D8A988", "#B98468", 0.4, 0.25));
  model.box([LEFT - 0.2, HEIGHT, -3], [width + 0.4, 0.1, BACK + 3.2], "#F6EBD6");
  model.box([LEFT - 0.2, 0, BACK], [width + 0.4, HEIGHT, 0.12], wall);
  model.box([RIGHT, 0, -3], [0.12, HEIGHT, BACK + 3.1], wall);
  model.box([LEFT - 0.2, 0, -3.1], [width + 0.4, HEIGHT, 0.12], wall);
  model.box([LEFT, 0, BACK - 0.02], [width, 0.12, 0.03], paints.darkWood);
  // The left wall starts at z -3 and is BACK + 3 = 8.4 long, so it ends at the back wall. It takes
  // the same plaster as the other walls.
  addWindowWall(model.at(LEFT, 0, -3), time, {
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

/** Adds the back wall with the front door, pictures, a slightly tilted calendar and a sideboard. */
function addBackWall(wall: Model): void {
  addDoor(wall.at(-2.75, 0, 0), { color: "#5E93A0", glass: "#D8E6DE", panel: "#4F8290" });
  wall.box([-2.9, 0, -0.75], [1.24, 0.05, 0.7], "#8A5A48");
  addSandals(wall.at(-2.1, 0.05, -0.42, 0.06));
  wall.box([-1.32, 1.62, -0.05], [0.72, 0.54, 0.04], paints.darkWood);
  // The picture reaches 0.015 further into the room than its frame, to z -0.065 instead of -0.05.
  // With both faces at one depth, the frame and the picture would compete for the same surface.
  // The landscape below is built the same way.
  wall.box([-1.27, 1.67, -0.065], [0.62, 0.44, 0.02], sheet(pictures.drawFamilyPhoto()));
  wall.box([-0.36, 1.5, -0.03], [0.46, 0.6, 0.015], sheet(pictures.drawCalendar()), { roll: -0.09 });
  wall.box([0.42, 1.66, -0.05], [0.86, 0.56, 0.04], paints.brass);
  wall.box([0.46, 1.7, -0.065], [0.78, 0.48, 0.02], sheet(pictures.drawLandscape()));
  const sideboard = wall.at(-0.1, 0, -0.22);
  sideboard.box([-1.1, 0.08, -0.2], [2.2, 0.74, 0.4], paints.wood);
  // Flaps are 0.5 wide at steps of 0.54, which leaves gaps of 0.04. They stand out 0.015 from the
  // body, and each knob sits 0.05 from the right edge of its flap.
  for (let flap = 0; flap < 4; flap++) {
    sideboard.box([-1.07 + flap * 0.54, 0.14, -0.215], [0.5, 0.62, 0.02], "#B77F50");
    sideboard.ball([-0.62 + flap * 0.54, 0.48, -0.23], 0.018, paints.brass);
  }
  sideboard.box([-1.14, 0.82, -0.23], [2.28, 0.035, 0.45], paints.lightWood);
  addRiceCooker(sideboard.at(-0.72, 0.855, 0));
  addBookPile(sideboard.at(0.1, 0.855, 0), ["#3F7FB0", "#C9544A", "#E8B450"]);
  sideboard.tube([0.45, 0.855, 0], 0.07, 0.24, "#6FA8B8", 0.6);
  // The stems start at y 1.05, inside the vase that ends at 0.855 + 0.24 = 1.095, and fan out from
  // x 0.36 to 0.54. The next loop repeats the formula for the blossoms, so change both together.
  for (let i = 0; i < 5; i++)
    sideboard.bar([0.45, 1.05, 0], [0.36 + i * 0.045, 1.32 + 0.03 * (i % 2), 0.02], 0.006, "#6FA05A");
  for (let i = 0; i < 5; i++)
    sideboard.ball([0.36 + i * 0.045, 1.33 + 0.03 * (i % 2), 0.02], 0.035, i % 2 ? "#F2B8C0" : "#E2707A");
  addPottedPlant(sideboard.at(0.88, 0.855, 0), 0.42, "#F0E2CC", 6);
}

function addRiceCooker(pot: Model): void {
  pot.tube([0, 0, 0], 0.15, 0.22, "#F8F4EC", 1.06);
  pot.ball([0, 0.22, 0], [0.158, 0.07, 0.158], "#F8F4EC");
  pot.box([-0.05, 0.06, -0.162], [0.1, 0.08, 0.02], "#E2707A");
  pot.bar([-0.1, 0.3, 0], [0.1, 0.3, 0], 0.014, paints.dark);
}

/** Adds a rack with plates, pans and jars. */
function addKitchenShelf(rack: Model): void {
  // The boards are 0.025 thick, so things stand at 0.525, 0.975, 1.425 and 1.875. If a height
  // changes here, the calls below must follow.
  for (const y of [0.5, 0.95, 1.4, 1.85]) rack.box([-0.55, y, -0.16], [1.1, 0.025, 0.34], paints.lightWood);
  for (const x of [-0.57, 0.53])
    for (const z of [-0.16, 0.15]) rack.box([x, 0, z], [0.035, 1.9, 0.035], paints.darkWood);
  // The roll of almost a quarter turn stands these thin discs on edge, leaning by about 6 degrees.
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
