/*
 * Builds a street in one model: road and pavement, a shelter, a sign, and a garden wall with
 * houses behind it. The time of day reaches the scene in several ways: rain makes the ground wet,
 * the lamp level sets the light in the shelter, and night raises the exposure. Lettering and
 * symbols are drawn as SVG and laid on thin boxes. Most things on the pavement stand at y 0.14,
 * its upper edge.
 */
import { text } from "../lib/lettering";
import { addHouse } from "./furniture/house";
import { addStreetLamp } from "./furniture/lamps";
import { addUtilityPole, addWire } from "./furniture/poles";
import { addPottedPlant } from "./furniture/pottedPlant";
import { addHedge, addTree } from "./furniture/tree";
import { drawing } from "./model/drawing";
import { Model } from "./model/Model";
import { glowing, paints, sheet, surface, wet } from "./model/materials";
import { tiles } from "./model/patterns";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";
import { Face } from "./trace/scene";

/** A bus stop with a roof, a bench, a map and a road. */
export const busStop = placePainter((time) => {
  const model = new Model();
  addGround(model, time);
  addShelter(model.at(-0.7, 0.14, 6.2, 0.06), time);
  addStopSign(model.at(2.95, 0.14, 5.4));
  addGardenWall(model, time);
  addUtilityPole(model.at(5.4, 0.14, 8), 7);
  // Each pair is a sideways offset and a height. It yields two wires that meet at the pole, one to
  // the left and one to the right, so there are eight in all.
  for (const [x, y] of [
    [-0.65, 6.6],
    [0.3, 6.6],
    [0.65, 6],
    [-0.3, 6],
  ]) {
    addWire(model, [5.4 + x, y + 0.1, 8], [-16 + x, y, 9.5], 0.9, 0.014);
    addWire(model, [5.4 + x, y + 0.1, 8], [20 + x, y, 7], 0.6, 0.014);
  }
  addStreetLamp(model.at(-4.9, 0.14, 5.6), time, 4.4);
  addTree(model.at(-7.2, 0.1, 11.2), { height: 2.9, crown: 2.3, seed: 171 });
  addTree(model.at(8.6, 0.1, 11.6), { height: 3.2, crown: 2.4, seed: 177 });
  addTree(model.at(1.6, 0, 17), { height: 4.4, crown: 3, seed: 181 });
  return { model, open: true, grade: { exposure: time.exposure * (time.name === "night" ? 1.2 : 0.92) } };
});

function addGround(model: Model, time: Time): void {
  const isWet = time.name === "rain";
  const asphalt = surface("#8C8690");
  const walk = tiles("#D9C6AE", "#B8A48E", 0.5, 0);
  model.box([-60, -0.2, -8], [120, 0.2, 100], isWet ? wet(asphalt, 0.9) : asphalt);
  // The pavement covers z 4.5 to 9.1, where the garden wall begins.
  model.box([-60, 0, 4.5], [120, 0.14, 4.6], isWet ? wet(walk) : walk);
  // Forty kerb stones of length 1 alternate between dark and light from x -20 to 20. They end at
  // 0.146, slightly above the pavement, so the two upper faces do not coincide.
  for (let i = 0; i < 40; i++)
    model.box([-20 + i, 0.001, 4.36], [1, 0.145, 0.16], i % 2 ? "#F6F0E2" : "#4A4650");
  // Dashes of 1.5 at steps of 2.6 leave gaps of 1.1.
  for (let i = 0; i < 12; i++) model.box([-14 + i * 2.6, 0.001, 1.6], [1.5, 0.004, 0.13], "#F3EBDC");
}

/** Adds the shelter: a roof on posts, a glass wall, a bench, and a map of the bus lines in a lit frame. */
function addShelter(stop: Model, time: Time): void {
  const teal = "#2E7F7A";
  for (const x of [-2.3, 0, 2.24]) stop.box([x, 0, 0.9], [0.07, 2.5, 0.07], teal);
  stop.box([-2.6, 2.44, -0.7], [5.2, 0.07, 1.9], teal, { tilt: -0.07 });
  stop.box([-2.6, 2.36, -0.76], [5.2, 0.24, 0.05], "#F6EEDC");
  // The drawing has 100 units for each unit of the board, 520 by 24 for 5.2 by 0.24, so the
  // letters are not stretched.
  const name = drawing(
    520,
    24,
    `<rect width="520" height="24" fill="#F6EEDC"/>${text("HALTE PASAR LAMA", 260, 18.5, 17, "#2E6F6A", { face: "textBold", anchor: 0.5, spacing: 3 })}`,
    3,
  );
  // The sheet's front is 0.015 before the plain board, which would otherwise hide the name.
  stop.box([-2.6, 2.36, -0.775], [5.2, 0.24, 0.02], sheet(name));
  for (const x of [-2.2, 0.08])
    stop.box([x, 0.55, 0.93], [2.15, 1.55, 0.02], surface("#B9D6D6", { gloss: 0.4 }));
  for (const z of [0.3, 0.45, 0.6]) stop.box([-1.9, 0.45, z], [2.9, 0.045, 0.12], paints.wood);
  for (const x of [-1.7, -0.5, 0.75]) stop.box([x, 0, 0.38], [0.07, 0.45, 0.28], paints.iron);
  // Night counts as full light, whatever its lamp level. At other times a level of 0.5 gives a
  // share of 0.3 and a map glow of 0.475.
  const share = time.name === "night" ? 1 : time.lamps * 0.6;
  const glow = 0.25 + 0.75 * share;
  stop.box([1.2, 0.7, 0.86], [0.92, 1.36, 0.05], teal);
  stop.box(
    [1.25, 0.76, 0.84],
    [0.82, 1.24, 0.03],
    sheet(drawLineMap(), Face.near, { glow: [glow * 0.7, glow * 0.7, glow * 0.7], glowFace: Face.near }),
  );
  // Without lamps there is no tube and no light, but the map keeps its lowest glow of 0.25.
  if (share === 0) return;
  stop.box([-1.3, 2.3, 0.1], [2.6, 0.045, 0.1], glowing("#FFF3DC", 4 * share));
  stop.lamp([0, 2.28, 0.15], [1.3, 0, 0], [0, 0, 0.1], [34 * share, 27 * share, 17 * share]);
}

/**
 * The stops are drawn after both lines and therefore cover them. Their coordinates are set by hand
 * to lie on the paths, so a changed path needs changed stops.
 */
const drawLineMap = () =>
  drawing(
    120,
    180,
    `<rect width="120" height="180" fill="#FFFDF4"/><rect width="120" height="26" fill="#D88A2E"/>${text("RUTE ANGKOT", 60, 18, 13, "#fff", { face: "textBold", anchor: 0.5 })}
    <path d="M24 44V84Q24 100 40 100H80Q96 100 96 116V164" stroke="#D8433A" stroke-width="6" fill="none"/><path d="M96 44V70Q96 84 80 84H54Q40 84 40 98V164" stroke="#3F78B0" stroke-width="6" fill="none"/>
    ${[
      [24, 50],
      [24, 76],
      [60, 100],
      [96, 130],
      [96, 160],
      [96, 54],
      [64, 84],
      [40, 126],
      [40, 156],
    ]
      .map(
        ([x, y]) => `<circle cx="${x}" cy="${y}" r="5.5" fill="#fff" stroke="#3A3547" stroke-width="2.5"/>`,
      )
      .join("")}`,
    3,
  );

function addStopSign(post: Model): void {
  const sign = drawing(
    80,
    80,
    `<rect width="80" height="80" rx="9" fill="#3F78B0"/><rect x="5" y="5" width="70" height="70" rx="6" fill="none" stroke="#fff" stroke-width="3"/>
    <rect x="20" y="20" width="40" height="32" rx="5" fill="#fff"/><rect x="24" y="25" width="32" height="13" fill="#3F78B0"/><circle cx="29" cy="54" r="5" fill="#fff"/><circle cx="51" cy="54" r="5" fill="#fff"/>`,
    3,
  );
  post.tube([0, 0, 0], 0.035, 2.7, paints.steel);
  // The sign reaches from 2.1 to 2.7 and ends level with the post. Its front lies before the post,
  // whose radius is 0.035.
  post.box([-0.3, 2.1, -0.05], [0.6, 0.6, 0.03], sheet(sign));
}

/** Adds a garden wall with houses and plants behind it. */
function addGardenWall(model: Model, time: Time): void {
  model.box([-40, 0, 9.1], [80, 1.9, 0.2], "#F0DFC0");
  model.box([-40, 0.14, 9.08], [80, 0.5, 0.04], "#C98A6A");
  // The pillars are higher than the wall and stand out on both sides of it.
  for (let i = 0; i < 30; i++) model.box([-40.1 + i * 2.8, 0, 9.02], [0.34, 2.05, 0.32], "#F6EBD2");
  model.taper([-40, 1.9, 8.95], [80, 0.16, 0.5], [1, 0.2], "#C9694A");
  addHedge(model.at(-14, 1.4, 10.3), 28, 1);
  // The index varies the houses: even ones have two storeys and stand at z 14, odd ones have one
  // storey and stand at 15. A further house needs a further wall colour in the list below.
  for (const [i, x] of [-15, -5.4, 4.2, 13.5].entries()) {
    const wall = ["#CFE0D2", "#F3DFC0", "#E9CFB4", "#F0D2C0"][i];
    addHouse(model.at(x, 0, 14 + (i % 2)), {
      width: 7.6,
      depth: 6,
      storeys: 1 + ((i + 1) % 2),
      wall,
      roof: ["#C9694A", "#9E4A36"],
      time,
      seed: i + 2,
    });
  }
  // The last argument becomes 5 for the left plant and 13 for the right one.
  for (const x of [-4.4, 3.9]) addPottedPlant(model.at(x, 0.14, 8.6), 0.9, "#C46545", Math.round(x + 9));
}
