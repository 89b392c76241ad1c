/*
 * Builds a street along the z axis, with a row of shops on either side and houses that close the
 * far end. The shop code works in a frame whose front faces -z, and the painter turns that frame
 * so that both rows face the road. The time of day decides whether surfaces are wet, whether shops
 * are lit and who walks by. Besides the model, the painter returns its own sun direction and
 * exposure for this place.
 */
import { text } from "../lib/lettering";
import { addFoodCart } from "./furniture/foodCart";
import { addHouse } from "./furniture/house";
import { addStreetLamp } from "./furniture/lamps";
import { addMotorbike, bikePaints } from "./furniture/motorbike";
import { addUtilityPole, addWire } from "./furniture/poles";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addTree } from "./furniture/tree";
import { addMinibus } from "./furniture/vehicles";
import { drawing } from "./model/drawing";
import { type Material, Model } from "./model/Model";
import { glowing, paints, sheet, surface, wet } from "./model/materials";
import { plaster, tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import { drawAlvinWaving } from "./people/alvin";
import { createPupil } from "./people/crowd";
import { addStandingFigure, addStandingPupil } from "./people/standees";
import type { Time } from "./times";
import { Face, type Point } from "./trace/scene";

/**
 * The x positions of the shop fronts. The pavements reach 1.9 inward from them, which leaves a
 * roadway from -2.7 to 2.9.
 */
const LEFT = -4.6;
const RIGHT = 4.8;

interface Shop {
  name: string;
  color: string;
  wall: string;
  awning: string;
  storeys: number;
}

const leftShops: Shop[] = [
  { name: "TOKO KELONTONG", color: "#C4503A", wall: "#F3DFC0", awning: "#D8584A", storeys: 2 },
  { name: "FOTOKOPI", color: "#2E6F8A", wall: "#CFE0D2", awning: "#3F8FB0", storeys: 1 },
  { name: "APOTEK", color: "#3F8F5E", wall: "#F0E2CC", awning: "#5E9E78", storeys: 2 },
  { name: "CUKUR RAPI", color: "#8A4A78", wall: "#E9CFB4", awning: "#A86A98", storeys: 1 },
];
const rightShops: Shop[] = [
  { name: "WARUNG MAKAN", color: "#2E8F8A", wall: "#F0D2C0", awning: "#2E8F8A", storeys: 1 },
  { name: "PULSA & TOKEN", color: "#D88A2E", wall: "#F6E6C6", awning: "#F2B13C", storeys: 2 },
  { name: "PENJAHIT", color: "#8A3F5A", wall: "#D6E2EA", awning: "#C98A86", storeys: 1 },
  { name: "BENGKEL", color: "#3A4A6E", wall: "#EADCC0", awning: "#5E76A0", storeys: 2 },
];

/** The street between school and home: shops, a food cart, power lines and a minibus. */
export const street = placePainter((time, eye) => {
  const model = new Model();
  addRoad(model, time);
  // Shops are 6 wide and 6.2 apart. With these turns, `Face.left` here and `Face.right` in the
  // other row both look toward -z, so all signs are read by someone who looks along +z.
  for (const [i, shop] of leftShops.entries()) {
    addShop(model.at(LEFT, 0, 4.4 + i * 6.2, -Math.PI / 2), shop, Face.left, time);
  }
  for (const [i, shop] of rightShops.entries()) {
    addShop(model.at(RIGHT, 0, 8.4 + i * 6.2, Math.PI / 2), shop, Face.right, time);
  }
  addEndOfStreet(model, time);
  addFoodCart(model.at(3.85, 0, 5.8, Math.PI / 2 - 0.35), time, "BAKSO", "#3F78B0");
  addMotorbike(model.at(-3.5, 0.12, 8.9, 0.16), bikePaints.red);
  addMotorbike(model.at(-3.45, 0.12, 10.1, 0.12), bikePaints.blue);
  addMinibus(model.at(1.6, 0, 17, -Math.PI / 2), "#3F9A8A", time);
  addPottedPlant(model.at(4.2, 0.12, 13.8), 0.9, "#F0E2CC", 4);
  for (const [x, z] of [
    [-3.1, -4],
    [3.4, 12.8],
    [-3.1, 21],
  ])
    addPolesAndWires(model, x, z);
  addStreetLamp(model.at(-3.1, 0, 11.6), time, 4.8);
  addStreetLamp(model.at(3.4, 0, 19, Math.PI), time, 4.8);
  if (time.name !== "night" && time.name !== "rain") addPassersBy(model, eye, time);
  // Sunset is tested before `time.sun` because it has a sun too. The exposure becomes 1.05 * 1.3 =
  // 1.365 at sunset, 1.12 * 0.95 = 1.064 in the morning and 1.15 * 1.15 = 1.3225 at night.
  return {
    model,
    open: true,
    sunToward: sunDirection(time),
    grade: { exposure: time.exposure * (time.name === "sunset" ? 1.3 : time.sun ? 0.95 : 1.15) },
  };
});

/**
 * This constant is initialised after `street`, so the painter's callback must not run while the
 * module is still loading. Both directions have a negative z, unlike those in `times`, and so
 * point to the side that the painted sign faces look at.
 */
const sunDirection = (time: Time) =>
  time.name === "sunset" ? ([-0.66, 0.46, -0.5] as const) : ([-0.45, 0.8, -0.35] as const);

function addRoad(model: Model, time: Time): void {
  const isWet = time.name === "rain";
  const asphalt = surface("#8C8690");
  const walk = tiles("#D9C6AE", "#B8A48E", 0.5, 0);
  model.box([-60, -0.2, -6], [120, 0.2, 140], isWet ? wet(asphalt, 0.8) : asphalt);
  // The top of the pavement is at 0.12, which is why people, motorbikes and crates on it are
  // placed at that height.
  model.box([LEFT, 0, -6], [1.9, 0.12, 60], isWet ? wet(walk) : walk);
  model.box([RIGHT - 1.9, 0, -6], [1.9, 0.12, 60], isWet ? wet(walk) : walk);
  // The paint ends a few millimetres above the asphalt, so that rays meet it first.
  for (let z = 1; z < 40; z += 3) model.box([-0.06, 0.002, z], [0.12, 0.004, 1.5], "#F3EBDC");
  for (let i = 0; i < 6; i++) model.box([-2.3 + i * 0.86, 0.003, 12.2], [0.44, 0.004, 1.6], "#F3EBDC");
}

/**
 * Adds a shop whose front faces -z: goods, an awning, and a sign that stands out from the wall. `readFrom` is the face
 * of the sign on which the text is painted.
 */
function addShop(
  shop: Model,
  { name, color, wall, awning, storeys }: Shop,
  readFrom: Face,
  time: Time,
): void {
  const width = 6;
  // Moves the origin from the middle of the front to its corner, so that the parts below run from
  // x 0 to `width`.
  const at = shop.at(-width / 2, 0, 0);
  const roof = storeys === 2 ? (["#C9694A", "#9E4A36"] as const) : (["#B0584A", "#86403A"] as const);
  addHouse(at, { width, depth: 6, storeys, wall: plaster(wall), roof, time, seed: name.length });
  at.box([0.25, 0, -0.09], [width - 0.5, 2.45, 0.08], "#5A4650");
  const sign = drawing(
    300,
    44,
    `<rect width="300" height="44" fill="${color}"/>${text(name, 150, 33, 25, "#FFF6E2", { face: "textBold", anchor: 0.5, spacing: 1 })}`,
    2,
  );
  const light = time.name === "night" ? { glow: [1.6, 1.5, 1.3] as const } : {};
  // Without `glowFace`, `Hit.isOn` would accept all faces of the board, and a face without the
  // picture would glow in the plain light colour instead of the colours of the sign.
  const board = { ...sheet(sign, readFrom, light), glowFace: readFrom };
  at.box([width - 0.58, 2.62, -2], [0.08, 0.36, 1.95], board);
  at.box([0.3, 2.6, -0.16], [width - 0.6, 0.5, 0.08], color);
  // Twelve stripes of 0.467 cover 5.6, which leaves 0.2 free at both ends of the front.
  for (let stripe = 0; stripe < 12; stripe++) {
    const cloth = stripe % 2 ? "#FFF6E2" : awning;
    at.box([0.2 + stripe * 0.467, 2.36, -1.3], [0.467, 0.03, 1.3], cloth, { tilt: -0.2 });
    at.box([0.2 + stripe * 0.467, 2.04, -1.3], [0.467, 0.2, 0.02], cloth);
  }
  addShopGoods(at, color);
  // Morning, noon and sunset end here, so parts that are needed at all times belong above this
  // line. Rain goes on with a share of 0.35, not with its `lamps` value of 0.45.
  if (time.lamps === 0) return;
  const share = time.name === "night" ? 1 : 0.35;
  at.box([width / 2 - 0.6, 2.2, -0.5], [1.2, 0.05, 0.07], glowing("#FFF3D6", 4 * share));
  // `DirectLight` samples only lamps, so the glowing box above does not count as a source there.
  // The lamp lies 0.05 below that box, which therefore does not block the rays going down.
  at.lamp([width / 2, 2.15, -0.46], [1.4, 0, 0], [0, 0, 0.15], [80 * share, 58 * share, 32 * share]);
}

/** Adds shelves with tins and packets, and crates and a gas bottle on the pavement. */
function addShopGoods(at: Model, color: string): void {
  const goods = ["#E8463C", "#F2B13C", "#3FA66B", "#E77FB0", "#5E93C0", "#FFF6E2"];
  for (let shelf = 0; shelf < 3; shelf++) {
    at.box([0.5, 0.55 + shelf * 0.55, -0.32], [3.2, 0.03, 0.24], paints.lightWood);
    for (let i = 0; i < 13; i++) {
      // Steps of 5 modulo 6 pass through all six colours before one repeats: 0, 5, 4, 3, 2, 1 on
      // the lowest shelf. This `color` hides the parameter, which the gas bottle uses.
      const color = goods[(i * 5 + shelf * 2) % 6];
      const [x, y] = [0.62 + i * 0.24, 0.58 + shelf * 0.55];
      // Heights range from 0.13 to 0.28, well below the next shelf, which is 0.52 above.
      const height = 0.13 + 0.05 * ((i * 3 + shelf) % 4);
      if ((i + shelf) % 3 === 0) at.tube([x + 0.09, y, -0.2], 0.08, height, color);
      else at.box([x, y, -0.3], [0.2, height, 0.17], color);
    }
  }
  at.box([4.2, 0.12, -0.7], [0.8, 0.3, 0.5], "#D8584A");
  at.box([4.25, 0.42, -0.68], [0.7, 0.28, 0.46], "#3F78B0");
  at.tube([5.35, 0.12, -0.5], 0.17, 0.44, color, 0.9);
}

function addPolesAndWires(model: Model, x: number, z: number): void {
  addUtilityPole(model.at(x, 0, z), 6.6);
  for (const offset of [-0.65, -0.3, 0.3, 0.65]) {
    // The two lines of poles, at x -3.1 and 3.4, are 6.5 apart. The sign of `x` sends these wires
    // across the road to the other line, while the lower ones run along the street.
    addWire(model, [x + offset, 6.3, z], [x + offset * 1.2 + (x > 0 ? -6.5 : 6.5), 6.3, z + 9.2], 0.7, 0.014);
    addWire(model, [x + offset, 5.7, z], [x + offset, 5.7, z + 18], 0.9, 0.014);
  }
}

function addEndOfStreet(model: Model, time: Time): void {
  const wall: Material = "#E9CFB4";
  // Reaches from x -6 to 3 and so spans the whole roadway, which closes the view.
  addHouse(model.at(-6, 0, 40), {
    width: 9,
    depth: 7,
    storeys: 2,
    wall,
    roof: ["#C9694A", "#9E4A36"],
    time,
    seed: 3,
  });
  addHouse(model.at(5, 0, 42), {
    width: 8,
    depth: 6,
    storeys: 1,
    wall: "#CFE0D2",
    roof: ["#B0584A", "#86403A"],
    time,
    seed: 5,
  });
  addTree(model.at(-2.5, 0, 33), { height: 4, crown: 2.6, seed: 91 });
  addTree(model.at(5.5, 0, 35), { height: 3.6, crown: 2.8, seed: 92 });
  // Stands near the start of the street, behind the line of shop fronts and before the first shop
  // on the right, which begins at z 5.4.
  addTree(model.at(RIGHT + 2.4, 0, 3.2), { height: 3, crown: 2.3, seed: 95 });
}

function addPassersBy(model: Model, eye: Point, time: Time): void {
  // In the morning Alvin waits on the pavement for his brother.
  if (time.name === "morning") {
    addStandingFigure(model.at(3.05, 0.12, 8.2), drawAlvinWaving(), eye, 1.12, 0.4);
  }
  addStandingPupil(model.at(-3.8, 0.12, 24, 0.1), createPupil(0), eye);
  // `jacket` must follow the spread, or the pupil's own value would replace it.
  addStandingPupil(model.at(3.4, 0.12, 15.2, 3), { ...createPupil(3), jacket: "plum" }, eye);
}
