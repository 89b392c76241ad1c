/*
 * Builds the internet café as a 3D model and hands it to placePainter with the light settings.
 * cafePainter adds the room, the desks, the chairs with or without customers and the other
 * furniture, then calls `boss` if there is one, so the two exported pictures differ in a single
 * figure. Desks and wall signs use frames with their origin on the back wall and negative z toward
 * the room. The index of a desk also picks its screen, light colour and small things, so the lists
 * it reads must cover all four desks.
 */
import { cast } from "../people/cast";
import { addDrinksFridge } from "./furniture/drinksFridge";
import { addWallFan } from "./furniture/fans";
import * as pictures from "./internetCafePictures";
import { Model } from "./model/Model";
import { paints, sheet, surface } from "./model/materials";
import { plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import { addNearFigure } from "./people/nearFigure";
import type { Pupil } from "./people/Pupil";
import { addSittingPupil } from "./people/standees";
import type { Time } from "./times";
import { Face, type Point, type Rgb } from "./trace/scene";

const BACK = 4.8;
const LEFT = -4.6;
const RIGHT = 4.3;
const HEIGHT = 2.95;
/**
 * Distance between the centres of neighbouring desks, which puts them at x -2.62, -1.1, 0.42 and
 * 1.94. The chairs have their own fixed positions and do not follow a change here.
 */
const PLACE = 1.52;

/** Chairs as [x, z, rotation, customer]. Some are empty. */
const seats: readonly (readonly [number, number, number, Pupil?])[] = [
  [-2.55, 3.25, 0.35],
  [-1.1, 3.42, -0.06, { hair: "tousled", hairInk: "ink", jacket: "teal" }],
  [0.46, 3.2, 0.2],
  [1.94, 3.42, -0.08, { hair: "curly", hairInk: "brown", jacket: "plum" }],
];

/** Creates the painter of the internet café: four computers, a counter and a fridge. `boss` adds the café's owner. */
const cafePainter = (boss?: (room: Model, eye: Point) => void) =>
  placePainter((time, eye) => {
    const model = new Model();
    addWalls(model, time);
    const screens = pictures.drawScreens();
    for (let i = 0; i < 4; i++) addWorkstation(model.at(-2.62 + i * PLACE, 0, BACK), screens[i], i);
    // Each desk brings the partition on its left, so the last one needs another on its right. It
    // spans x 2.67 to 2.72, about half a place beyond the centre at 1.94.
    model.box([-2.62 + 3.5 * PLACE - 0.03, 0, BACK - 1], [0.05, 1.52, 0.94], "#CF9A6A");
    for (const [x, z, turn, customer] of seats) {
      const chair = model.at(x, 0, z, turn);
      addGamingChair(chair);
      // The pupil sits in the frame of the chair and so turns with it.
      if (customer) addSittingPupil(chair.at(0, 0.14, 0), customer, eye);
    }
    addWallSigns(model.at(0, 0, BACK));
    addDrinksFridge(model.at(LEFT + 0.32, 0, 3.9, -Math.PI / 2), 1.4);
    addCounter(model.at(3.6, 0, 2.75));
    addWallFan(model.at(3.35, 2.25, BACK));
    addShopFront(model.at(LEFT, 0, 0), time);
    // The figure gets the frame of the whole room, not that of the counter.
    boss?.(model, eye);
    // The ambient light is the same at all times of day; just the exposure depends on the night.
    return { model, grade: { ambient: [0.07, 0.056, 0.066], exposure: time.name === "night" ? 1.25 : 1.1 } };
  });

export const internetCafe = cafePainter();
export const bossLeaving = cafePainter((room, eye) =>
  addNearFigure(room.at(2.4, 0, 1.86), cast.sebastian, eye),
);

/**
 * Adds floor, ceiling and three walls. The left side is left to addShopFront, which repeats this
 * plaster colour, so change both together.
 */
function addWalls(model: Model, time: Time): void {
  const wall = plaster("#B09CBC");
  const width = RIGHT - LEFT;
  model.box([LEFT - 0.1, -0.1, -2.6], [width + 0.2, 0.1, BACK + 2.8], tiles("#BBAEB2", "#A89AA0", 0.6, 0.5));
  model.box([LEFT - 0.1, HEIGHT, -2.6], [width + 0.2, 0.1, BACK + 2.8], "#C4B6C4");
  model.box([LEFT - 0.1, 0, BACK], [width + 0.2, HEIGHT, 0.1], wall);
  model.box([RIGHT, 0, -2.6], [0.1, HEIGHT, BACK + 2.7], wall);
  model.box([LEFT - 0.1, 0, -2.6], [width + 0.2, HEIGHT, 0.1], wall);
  model.box([LEFT, 0, BACK - 0.06], [width, 1, 0.06], "#4F8C94");
  model.box([LEFT, 1, BACK - 0.08], [width, 0.05, 0.08], "#F0E2CC");
  // Scales the glowing strip and the lamp in front of it alike, so they stay in step: by day the
  // strip's 2.6, 0.9, 1.9 become 1.3, 0.45, 0.95.
  const line = time.name === "night" ? 1 : 0.5;
  model.box(
    [LEFT, 2.74, BACK - 0.08],
    [width, 0.03, 0.04],
    surface("#FFFFFF", { glow: [2.6 * line, 0.9 * line, 1.9 * line] }),
  );
  model.lamp([0, 2.72, BACK - 0.38], [4, 0, 0], [0, 0, 0.1], [4 * line, 1.8 * line, 2.8 * line]);
  // Each lamp lies at HEIGHT - 0.09, just below the underside of its fitting at HEIGHT - 0.07, so
  // the fitting does not block the light going down.
  for (const x of [-1.75, 1.45]) {
    model.box([x - 0.65, HEIGHT - 0.07, 1.4], [1.3, 0.05, 0.14], surface("#FFFFFF", { glow: [2.4, 2, 1.5] }));
    model.lamp([x, HEIGHT - 0.09, 1.47], [0.65, 0, 0], [0, 0, 0.1], [80, 60, 40]);
  }
}

/**
 * Light colour of each screen, in the order of drawScreens.
 */
const screenLight: readonly Rgb[] = [
  [0.5, 0.9, 1.5],
  [1.1, 1.2, 1.45],
  [1.1, 0.5, 1.7],
  [0.6, 1.1, 1.2],
];

/** Adds a desk with a computer, headphones, and a drink or a cup of instant noodles. */
function addWorkstation(
  at: Model,
  screen: ReturnType<typeof pictures.drawScreens>[number],
  number: number,
): void {
  const [red, green, blue] = screenLight[number];
  at.box([-0.73, 0.72, -0.95], [1.46, 0.05, 0.89], "#B9825A");
  at.box([-0.76, 0, -1], [0.05, 1.52, 0.94], "#CF9A6A");
  at.box([-0.41, 0.97, -0.39], [0.82, 0.52, 0.05], paints.dark);
  // Mixes the screen colour halfway toward white, so the picture keeps its own colours: 0.5, 0.9,
  // 1.5 becomes 0.75, 0.95, 1.25. The lamp below takes the full tint, five times as strong.
  const glow: Rgb = [red * 0.5 + 0.5, green * 0.5 + 0.5, blue * 0.5 + 0.5];
  at.box([-0.39, 0.99, -0.4], [0.78, 0.48, 0.03], sheet(screen, Face.near, { glow, glowFace: Face.near }));
  // The lamp floats 0.04 in front of the display and is slightly smaller, with half sizes of 0.38
  // and 0.23 against 0.39 and 0.24.
  at.lamp([0, 1.23, -0.44], [-0.38, 0, 0], [0, 0.23, 0], [red * 5, green * 5, blue * 5]);
  at.box([-0.06, 0.77, -0.34], [0.12, 0.22, 0.06], paints.dark);
  at.tube([0, 0.77, -0.34], 0.17, 0.02, paints.dark);
  at.box([-0.3, 0.77, -0.78], [0.48, 0.026, 0.17], "#4C475E");
  for (let row = 0; row < 3; row++)
    at.box([-0.28, 0.795, -0.765 + row * 0.05], [0.44, 0.008, 0.036], "#7A7492");
  at.ball([0.27, 0.775, -0.7], [0.036, 0.024, 0.056], "#4C475E");
  at.box([0.44, 0.28, -0.7], [0.2, 0.42, 0.5], paints.dark);
  at.box([0.47, 0.6, -0.705], [0.14, 0.02, 0.01], surface("#88FFEE", { glow: [0.05, 0.22, 0.2] }));
  // Desks count from 0, but their signs from 1.
  at.box([-0.14, 1.66, -0.07], [0.28, 0.28, 0.02], sheet(pictures.drawComputerNumber(number + 1)));
  const cup = at.at(-0.56, 0.77, -0.55);
  // Desks 1 and 3 get noodles, desks 0 and 2 a drink.
  if (number % 2) addInstantNoodles(cup);
  else cup.tube([0, 0, 0], 0.034, 0.13, ["#E8463C", "#3FA66B", "#F2B13C", "#3B78C4"][number]);
  addHeadphones(at.at(0.56, 0.77, -0.5), ["#D8433A", "#2E8F8A", "#E8B03E", "#8A6AA8"][number]);
}

/** Adds a cup of instant noodles with a lid and a fork. */
function addInstantNoodles(cup: Model): void {
  cup.tube([0, 0, 0], 0.042, 0.11, "#F8F2E2", 1.3);
  cup.tube([0, 0.03, 0], 0.047, 0.045, "#D8332E", 1.1);
  cup.tube([0, 0.108, 0], 0.05, 0.006, "#F2C878");
  cup.bar([0.01, 0.1, 0], [0.05, 0.2, 0.02], 0.006, "#FFFFFF");
}

/**
 * The band is half an ellipse made of six bars. Each starts where the one before ended, from
 * (0.09, 0.05) over the top at (0, 0.15) to (-0.09, 0.05), just outside the two ear pieces.
 */
function addHeadphones(on: Model, color: string): void {
  for (const x of [-0.075, 0.075]) on.tube([x, 0.02, 0], 0.042, 0.035, color, 1, { roll: Math.PI / 2 });
  for (let i = 0; i < 6; i++) {
    const [from, to] = [i, i + 1].map((step) => (step * Math.PI) / 6);
    on.bar(
      [Math.cos(from) * 0.09, 0.05 + Math.sin(from) * 0.1, 0],
      [Math.cos(to) * 0.09, 0.05 + Math.sin(to) * 0.1, 0],
      0.011,
      paints.dark,
    );
  }
}

/** Adds a gaming chair that faces +z. */
function addGamingChair(chair: Model): void {
  const [red, pad] = ["#D9534F", "#F4D9B0"];
  chair.box([-0.25, 0.44, -0.25], [0.5, 0.1, 0.5], red);
  chair.box([-0.19, 0.54, -0.17], [0.38, 0.03, 0.4], pad);
  // The backrest has its own tilted frame, so its three parts lean back together.
  const back = chair.at(0, 0.56, -0.25, { tilt: -0.1 });
  back.taper([-0.25, 0, -0.045], [0.5, 0.5, 0.09], [0.82, 0.9], red);
  back.taper([-0.13, 0.06, -0.055], [0.26, 0.36, 0.11], [0.9, 1], pad);
  back.taper([-0.14, 0.49, -0.05], [0.28, 0.1, 0.1], [0.86, 0.9], red);
  for (const x of [-0.33, 0.27]) {
    chair.box([x, 0.68, -0.16], [0.06, 0.045, 0.32], paints.dark);
    chair.box([x + 0.015, 0.48, -0.02], [0.03, 0.2, 0.05], paints.dark);
  }
  chair.tube([0, 0.1, 0], 0.035, 0.36, paints.dark);
  // Five legs at 1.2566 radians, a fifth of a full turn. The wheels have their centres at 0.05 -
  // 0.015 = 0.035, equal to their radius, so they just touch the floor.
  for (let leg = 0; leg < 5; leg++) {
    const foot = chair.at(0, 0.05, 0, leg * 1.2566 + 0.3);
    foot.box([0, 0, -0.03], [0.31, 0.05, 0.06], paints.dark);
    foot.ball([0.29, -0.015, 0], 0.035, paints.dark);
  }
}

function addWallSigns(wall: Model): void {
  const neon = sheet(pictures.drawNeonSign(), Face.near, { glow: [2.6, 2, 1.7], glowFace: Face.near });
  // The spread keeps the other properties of the neon sheet and replaces its colour.
  wall.box([-3.05, 2, -0.1], [2.6, 0.56, 0.05], { ...neon, color: surface("#4A3F66").color });
  wall.lamp([-1.75, 2.3, -0.2], [-1.2, 0, 0], [0, 0.2, 0], [9, 4.2, 2]);
  wall.box([1, 1.96, -0.04], [0.52, 0.7, 0.02], sheet(pictures.drawTournamentPoster()));
  wall.box([1.72, 1.95, -0.04], [0.98, 0.69, 0.02], sheet(pictures.drawPriceSign()));
}

/** Adds the cashier's counter with a screen, a lamp, a manual, sweets and a cup. */
function addCounter(desk: Model): void {
  // The body ends at 1.02 and the top adds 0.06, so the things on the counter stand at 1.08.
  desk.box([-0.65, 0, -1.15], [1.3, 1.02, 2.3], "#B67B4E");
  desk.box([-0.75, 1.02, -1.25], [1.45, 0.06, 2.5], "#E6B581");
  for (let panel = 0; panel < 3; panel++)
    desk.box([-0.665, 0.14, -1.06 + panel * 0.74], [0.02, 0.76, 0.64], "#93603E");
  const lamp = desk.at(-0.25, 1.08, 0.72);
  lamp.tube([0, 0, 0], 0.1, 0.03, paints.dark);
  lamp.tube([0, 0.02, 0], 0.016, 0.4, paints.dark);
  // The shade starts at 0.36, and the light sits just under it at 0.34.
  lamp.tube([0, 0.36, 0], 0.19, 0.18, surface("#FFC27A", { glow: [2, 1.15, 0.5] }), 0.6);
  lamp.lamp([0, 0.34, 0], [0.15, 0, 0], [0, 0, 0.15], [95, 56, 25]);
  const screen = desk.at(0.12, 1.08, -0.1, Math.PI / 2 - 0.2);
  screen.box([-0.27, 0.12, 0], [0.54, 0.36, 0.04], paints.dark);
  const glow: Rgb = [0.8, 0.85, 1];
  screen.box(
    [-0.25, 0.14, -0.01],
    [0.5, 0.32, 0.02],
    sheet(pictures.drawBillingScreen(), Face.near, { glow, glowFace: Face.near }),
  );
  screen.box([-0.03, 0, 0.02], [0.06, 0.14, 0.04], paints.dark);
  screen.tube([0, 0, 0.03], 0.12, 0.015, paints.dark);
  desk.box([-0.56, 1.08, -0.62], [0.2, 0.03, 0.27], sheet(pictures.drawManualCover(), Face.top), {
    turn: 0.25 - Math.PI / 2,
  });
  for (const [z, color] of [
    [0.15, "#E2603F"],
    [0.38, "#F6C04A"],
  ] as const) {
    desk.tube([-0.52, 1.08, z], 0.07, 0.16, color);
    desk.tube([-0.52, 1.24, z], 0.074, 0.03, paints.red);
  }
  desk.tube([-0.5, 1.08, -0.2], 0.04, 0.09, "#FFF6E2", 1.15);
}

/** Adds the wall to the street with a wide window and an open door. */
function addShopFront(wall: Model, time: Time): void {
  const paint = plaster("#B09CBC");
  // Four pieces leave two openings: the door from z -1.6 to 0.6, up to 2.3, and the window from
  // 0.6 to 3.2, between 0.9 and 2.3.
  wall.box([-0.1, 0, -2.6], [0.1, HEIGHT, 1], paint);
  wall.box([-0.1, 2.3, -1.6], [0.1, HEIGHT - 2.3, BACK + 1.6], paint);
  wall.box([-0.1, 0, 0.6], [0.1, 0.9, 2.6], paint);
  wall.box([-0.1, 0, 3.2], [0.1, HEIGHT, BACK - 3.2], paint);
  for (const z of [-1.6, -0.55, 0.55, 1.4, 2.3, 3.16])
    wall.box([-0.09, 0, z], [0.08, 2.3, 0.06], paints.white);
  wall.box([-0.09, 0.9, 0.6], [0.12, 0.05, 2.6], paints.white);
  const { sky } = time;
  // Daylight enters through two lamps that fill the openings exactly. The window lamp has its
  // centre at z 1.9 and half a width of 1.3, so it covers 0.6 to 3.2; the door lamp covers -1.6 to
  // 0.6. If an opening moves, its lamp must move too.
  wall.lamp([-0.02, 1.6, 1.9], [0, 0, 1.3], [0, -0.7, 0], sky);
  wall.lamp([-0.02, 1.15, -0.5], [0, 0, 1.1], [0, -1.15, 0], sky);
}
