/*
 * Models household things, each by one independent function that adds its shapes to the model it
 * is given. Nothing is returned or remembered, so the functions can be called in any order.
 * Coordinates are metres from the origin of that model, with y = 0 as the surface the thing stands
 * on; only the hanging lamp takes its heights as arguments. Parts that rest on one another repeat
 * the sum of the heights below them as plain numbers, so a change to one part has to be carried on
 * to those above it.
 */
import type { Material, Model } from "../model/Model";
import { paints, surface } from "../model/materials";

/** A sofa for three along x, its back to +z, with two cushions and perhaps a blanket over its arm. */
export function sofa(seat: Model, cloth: string, cushions: readonly Material[]): void {
  seat.box([-1, 0.1, -0.4], [2, 0.26, 0.8], cloth);
  // Seat and back cushions are 0.64 wide but 0.66 apart, which leaves a 2 cm seam between
  // neighbours.
  for (const x of [-0.98, -0.32, 0.34]) seat.box([x, 0.34, -0.42], [0.64, 0.13, 0.66], cloth);
  for (const x of [-0.98, -0.32, 0.34]) seat.box([x, 0.44, 0.2], [0.64, 0.46, 0.16], cloth, { tilt: 0.14 });
  seat.box([-1.02, 0.1, 0.32], [2.04, 0.72, 0.12], cloth);
  for (const x of [-1.16, 0.98]) {
    seat.box([x, 0.08, -0.42], [0.18, 0.5, 0.84], cloth);
    // The quarter turn lays the tube along z as a rounded armrest. Its start plus half its length,
    // 0.18 + 0.41 = 0.59, matches the arm's top at 0.58, so a new length needs a new start height.
    seat.tube([x + 0.09, 0.18, 0], 0.1, 0.82, cloth, 1, { tilt: Math.PI / 2 });
  }
  // Even cushions go to the left end and odd ones to the right. There are only these two places,
  // so a third cushion would sit inside the first.
  cushions.forEach((cushion, i) => {
    const pose = { turn: i % 2 ? 0.3 : -0.35, tilt: 0.3 };
    seat.ball([i % 2 ? 0.68 : -0.7, 0.66, 0.08], [0.21, 0.2, 0.08], cushion, pose);
  });
  for (const x of [-0.9, 0.82]) seat.box([x, 0, -0.34], [0.07, 0.1, 0.07], paints.darkWood);
}

/** A plain dining chair; whoever sits on it looks along +z. */
export function diningChair(chair: Model, seat: Material = "#C98A86"): void {
  for (const x of [-0.19, 0.155]) {
    chair.box([x, 0, 0.15], [0.035, 0.44, 0.035], paints.darkWood);
    // The rear legs run on upwards as posts of the back, and the slats below share their tilt of
    // -0.05 so that they stay in line with them.
    chair.box([x, 0, -0.21], [0.035, 0.95, 0.035], paints.darkWood, { tilt: -0.05 });
  }
  chair.box([-0.2, 0.42, -0.19], [0.4, 0.03, 0.38], paints.darkWood);
  chair.box([-0.18, 0.45, -0.17], [0.36, 0.035, 0.34], seat);
  for (const y of [0.62, 0.74, 0.86])
    chair.box([-0.17, y, -0.235], [0.34, 0.06, 0.02], paints.wood, { tilt: -0.05 });
}

/** An old black sewing machine on its iron table, a pink cloth under the needle. */
export function sewingMachine(table: Model): void {
  table.box([-0.5, 0.72, -0.24], [1, 0.04, 0.48], paints.wood);
  for (const x of [-0.44, 0.4]) {
    // The two bars of each side lean in opposite directions and cross below the table top.
    table.bar([x, 0.02, -0.18], [x, 0.72, 0.05], 0.018, paints.iron);
    table.bar([x, 0.02, 0.18], [x, 0.72, -0.05], 0.018, paints.iron);
  }
  table.box([-0.3, 0.1, -0.14], [0.6, 0.03, 0.28], paints.iron);
  const black = surface("#3A3547", { gloss: 0.4 });
  table.box([-0.24, 0.76, -0.09], [0.46, 0.035, 0.18], black);
  table.taper([0.1, 0.79, -0.06], [0.11, 0.26, 0.12], [0.8, 0.8], black);
  table.box([-0.2, 0.97, -0.045], [0.4, 0.085, 0.09], black);
  table.box([-0.21, 0.86, -0.04], [0.07, 0.17, 0.08], black);
  table.tube([0.22, 0.93, 0], 0.08, 0.03, paints.steel, 1, { roll: Math.PI / 2 });
  table.tube([0, 1.055, 0], 0.02, 0.06, "#D8433A");
  // The strip starts 2 mm in front of the machine's arm, at -0.047 against -0.045. Level with it
  // or further back, its face would not stand out.
  table.box([-0.12, 1.0, -0.047], [0.2, 0.02, 0.005], paints.brass);
  const cloth = "#E9A3B0";
  // The machine's base ends at 0.76 + 0.035 = 0.795, so the cloth lies 1 mm above it. The second
  // piece hangs down just beyond the table's edge at z = -0.24.
  table.box([-0.42, 0.796, -0.2], [0.42, 0.012, 0.34], cloth, { turn: 0.1 });
  table.box([-0.4, 0.4, -0.255], [0.36, 0.4, 0.014], cloth, { tilt: 0.06 });
}

/** A lamp on a long cord with a woven shade; its light falls on the table and, weaker, on the ceiling. */
export function pendantLamp(lamp: Model, ceiling: number, height: number, power: number): void {
  const shade =
    power > 0 ? surface("#E8B070", { glow: [1.5 * power, 0.82 * power, 0.34 * power] }) : "#D9A86A";
  // The cord fills what is left up to the ceiling: with a ceiling of 3 and a height of 1.8 it is 1
  // m long. The ceiling must therefore be more than 0.2 above `height`.
  lamp.tube([0, height + 0.2, 0], 0.008, ceiling - height - 0.2, paints.dark);
  lamp.tube([0, height, 0], 0.26, 0.22, shade, 0.35);
  if (power === 0) return;
  lamp.ball([0, height + 0.02, 0], 0.06, surface("#FFF0CC", { glow: [5 * power, 3.8 * power, 2.4 * power] }));
  lamp.lamp([0, height - 0.03, 0], [0.18, 0, 0], [0, 0, 0.18], [150 * power, 98 * power, 52 * power]);
  // The two edge vectors are swapped compared with the lamp above, which turns the light upwards.
  // It sits at 0.25, clear of the shade that ends at 0.22.
  lamp.lamp([0, height + 0.25, 0], [0, 0, 0.16], [0.16, 0, 0], [60 * power, 37 * power, 18 * power]);
}

/** An empty plate with fork and spoon. */
export function tableSetting(plate: Model): void {
  plate.tube([0, 0, 0], 0.07, 0.014, "#FBFAF4", 1.65);
  // This disc ends at 0.015, 1 mm above the plate's rim, so it shows as the inner surface.
  plate.tube([0, 0.013, 0], 0.08, 0.002, "#DDE6EC");
  for (const x of [-0.15, 0.15]) plate.box([x - 0.009, 0, -0.08], [0.018, 0.005, 0.17], paints.steel);
}

/** A pair of men's sandals side by side, their tips toward +z. */
export function sandals(pair: Model): void {
  for (const x of [-0.07, 0.07]) {
    pair.ball([x, 0.015, 0.04], [0.052, 0.015, 0.09], "#6A4632");
    pair.ball([x, 0.015, -0.07], [0.044, 0.015, 0.07], "#6A4632");
    pair.bar([x - 0.045, 0.02, 0.0], [x, 0.06, 0.05], 0.011, "#3F3040");
    pair.bar([x + 0.045, 0.02, 0.0], [x, 0.06, 0.05], 0.011, "#3F3040");
  }
}

/** A standing fan, about a metre high. */
export function standingFan(fan: Model, color = "#7FC8D8"): void {
  fan.tube([0, 0, 0], 0.2, 0.05, paints.white, 0.8);
  fan.tube([0, 0.05, 0], 0.02, 0.95, paints.white);
  const head = fan.at(0, 1.08, -0.05, { tilt: 0.1 });
  head.tube([0, -0.07, 0.05], 0.07, 0.14, color, 0.8, { tilt: Math.PI / 2 });
  for (let blade = 0; blade < 3; blade++)
    head.at(0, 0, -0.06, { roll: blade * 2.094 }).box([-0.05, 0.02, 0], [0.1, 0.17, 0.01], color);
  for (let spoke = 0; spoke < 18; spoke++) {
    // Eighteen steps of 20 degrees close the circle. Each pass adds one piece of the rim from `a`
    // to `b` and one wire from the hub to `a`; the hub lies 3 cm further forward, so the guard
    // bulges.
    const [a, b] = [spoke, spoke + 1].map((step) => (step * Math.PI) / 9);
    head.bar(
      [Math.cos(a) * 0.23, Math.sin(a) * 0.23, -0.08],
      [Math.cos(b) * 0.23, Math.sin(b) * 0.23, -0.08],
      0.009,
      paints.white,
    );
    head.bar([0, 0, -0.11], [Math.cos(a) * 0.23, Math.sin(a) * 0.23, -0.08], 0.004, paints.white);
  }
}
