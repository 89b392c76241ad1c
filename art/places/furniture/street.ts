/*
 * Builds the things that stand in a street: poles and wires, lamps, vehicles, a food cart, houses
 * and water tanks. Each builder adds solids to the model it is given, relative to that model's
 * origin, and returns nothing. Builders that depend on the hour look at the name of `time`, often
 * through `isDark`, to choose between plain and glowing materials; the street lamp and the cart
 * can also add a light source. The only state kept between calls is the map of roof materials,
 * which houses share.
 */
import { text } from "../../lib/lettering";
import type { Material, Model } from "../model/Model";
import { glowing, paints, roofTiles, sheet, surface } from "../model/materials";
import { drawing } from "../model/pictures";
import type { Time } from "../times";
import type { Point } from "../trace/scene";

/** Light bulbs and windows shine only when it gets dark. */
export const isDark = (time: Time): boolean => time.name === "night";

/** A concrete pole with two cross-arms, where all the wires of a street meet. */
export function utilityPole(pole: Model, height = 7): void {
  pole.tube([0, 0, 0], 0.13, height, "#A9A29A", 0.7);
  // The arms are measured from the top, so a taller pole only gets a longer shaft. At the default
  // height of 7 they are at y = 6.5 and 5.9.
  for (const y of [height - 0.5, height - 1.1]) {
    pole.box([-0.75, y, -0.05], [1.5, 0.1, 0.1], "#6E625A");
    for (const x of [-0.65, -0.3, 0.3, 0.65]) pole.tube([x, y + 0.1, 0], 0.035, 0.12, "#E8E2D6");
  }
  pole.tube([0.22, height - 2.3, 0], 0.17, 0.5, "#8A9298");
}

/** A slack wire between two points. */
export function wire(model: Model, from: Point, to: Point, slack: number, radius = 0.012): void {
  const steps = 10;
  const at = (step: number): Point => {
    const t = step / steps;
    // A parabola that is 0 at both ends and equals `slack` in the middle: 4 * slack * 0.5 * 0.5.
    // The wire therefore meets `from` and `to` exactly, whatever the slack.
    const drop = 4 * slack * t * (1 - t);
    return [
      from[0] + (to[0] - from[0]) * t,
      from[1] + (to[1] - from[1]) * t - drop,
      from[2] + (to[2] - from[2]) * t,
    ];
  };
  for (let step = 0; step < steps; step++) model.bar(at(step), at(step + 1), radius, "#3A3440");
}

/** A lamp on a curved arm; it lights the ground only at night. */
export function streetLamp(lamp: Model, time: Time, height = 4.6, power = 1): void {
  lamp.tube([0, 0, 0], 0.07, height, paints.iron, 0.7);
  lamp.bar([0, height, 0], [0.7, height + 0.22, 0], 0.035, paints.iron);
  // Rain switches the lamp on as well, at 35% of its power. At other times it gets a plain color,
  // and the return below skips the light source.
  const shines = isDark(time) || time.name === "rain";
  const share = isDark(time) ? power : 0.35 * power;
  lamp.ball([0.78, height + 0.17, 0], [0.19, 0.09, 0.12], shines ? glowing("#FFDFA6", 6 * share) : "#F2EBD8");
  if (!shines) return;
  lamp.lamp([0.78, height + 0.05, 0], [0.25, 0, 0], [0, 0, 0.25], [700 * share, 460 * share, 230 * share]);
}

/** A small motorbike on its stand, its front toward +x. */
export function motorbike(bike: Model, color: string): void {
  for (const x of [-0.6, 0.6]) {
    bike.tube([x, 0.24, 0], 0.28, 0.09, paints.dark, 1, { tilt: Math.PI / 2 });
    // Slightly longer than the dark tube around it (0.1 against 0.09), so that the hub isn't
    // hidden inside the tyre.
    bike.tube([x, 0.24, 0], 0.17, 0.1, paints.steel, 1, { tilt: Math.PI / 2 });
  }
  bike.ball([-0.45, 0.62, 0], [0.36, 0.14, 0.12], color, { roll: 0.12 });
  bike.ball([-0.25, 0.78, 0], [0.42, 0.07, 0.13], "#3A3440");
  bike.ball([0.05, 0.42, 0], [0.36, 0.09, 0.11], color);
  bike.taper([0.26, 0.38, -0.15], [0.16, 0.56, 0.3], [0.9, 0.7], color, { roll: 0.3 });
  bike.bar([0.6, 0.28, 0], [0.32, 0.98, 0], 0.04, paints.steel);
  bike.bar([0.3, 1.02, -0.32], [0.3, 1.02, 0.32], 0.02, paints.dark);
  bike.ball([0.42, 0.9, 0], [0.1, 0.09, 0.1], "#FFF3D6");
  for (const z of [-0.2, 0.2]) {
    bike.bar([0.32, 1.02, z], [0.28, 1.22, z * 1.4], 0.008, paints.dark);
    bike.ball([0.28, 1.25, z * 1.4], [0.02, 0.05, 0.065], "#BFD6E0");
  }
}

/** A food cart with two big wheels, a glass case and its dish in large letters on both sides. */
export function foodCart(cart: Model, time: Time, dish: string, color: string): void {
  const front = drawing(
    200,
    60,
    `<rect width="200" height="60" fill="${color}"/><rect x="4" y="4" width="192" height="52" fill="none" stroke="#FFF6E2" stroke-width="3"/>
    ${text(dish, 100, 43, 36, "#FFF6E2", { face: "textBold", anchor: 0.5 })}`,
    2,
  );
  // The color must come after the spread: it replaces the color that the sheet brings along, while
  // the sheet's other properties stay.
  cart.box([-0.8, 0.42, -0.35], [1.6, 0.52, 0.7], { ...sheet(front), color: surface(color).color });
  cart.box([-0.86, 0.94, -0.4], [1.72, 0.04, 0.8], paints.lightWood);
  // The posts start on the counter, at 0.94 + 0.04 = 0.98, and end at 0.98 + 0.86 = 1.84, exactly
  // where the roof begins. Change these heights together.
  for (const x of [-0.8, 0.76])
    for (const z of [-0.35, 0.31]) cart.box([x, 0.98, z], [0.04, 0.86, 0.04], paints.white);
  cart.taper([-1, 1.84, -0.6], [2, 0.28, 1.2], [0.5, 0.2], color);
  cart.box([-1, 1.72, -0.61], [2, 0.13, 0.02], "#FFF6E2");
  for (const x of [-0.45, 0.45]) {
    cart.tube([x, 0.02, -0.4], 0.28, 0.06, paints.dark, 1, { tilt: Math.PI / 2 });
    cart.tube([x, 0.02, -0.41], 0.2, 0.06, "#C94F3C", 1, { tilt: Math.PI / 2 });
  }
  cart.tube([-0.42, 0.98, 0], 0.2, 0.26, paints.steel);
  // The loop count must match the number of colors, because an index past the end of the list
  // gives undefined.
  for (let i = 0; i < 4; i++)
    cart.tube([0.05 + i * 0.14, 0.98, -0.1], 0.05, 0.16, ["#D8432E", "#3A2420", "#F2B13C", "#E8E2D6"][i]);
  // The bulb glows faintly by day too, at 5 * 0.2 = 1, but it lights its surroundings only at
  // night.
  const share = isDark(time) ? 1 : 0.2;
  cart.ball([0, 1.7, 0], 0.06, glowing("#FFE9BE", 5 * share));
  if (isDark(time)) cart.lamp([0, 1.64, 0], [0.3, 0, 0], [0, 0, 0.2], [46, 32, 17]);
}

/** A public minibus, its front toward +x, with an open door on the near side. */
export function minibus(bus: Model, color: string, time: Time): void {
  const glass = surface("#7FA2B0", { gloss: 0.5 });
  bus.box([-1.75, 0.36, -0.78], [3.3, 0.72, 1.56], color);
  bus.taper([-1.75, 1.08, -0.78], [3.1, 0.82, 1.56], [0.92, 0.88], color);
  bus.taper([1.3, 0.36, -0.76], [0.62, 0.64, 1.52], [0.6, 0.96], color);
  // The tilt follows the upper body, whose sides lean inward: its depth of 1.56 shrinks by 12%,
  // about 0.09 on each side over a height of 0.82. The gap between the second and third window,
  // from x = -0.1 to 0.84, is for the door.
  for (const [x, width] of [
    [-1.55, 0.72],
    [-0.72, 0.62],
    [0.84, 0.5],
  ])
    bus.box([x, 1.14, -0.765], [width, 0.54, 0.06], glass, { tilt: 0.1 });
  bus.box([-0.04, 0.4, -0.785], [0.8, 1.34, 0.04], "#4A3F52", { tilt: 0.02 });
  bus.box([-1.75, 0.92, -0.79], [3.3, 0.1, 0.03], "#FFF6E2");
  for (const x of [-1.1, 1.1]) {
    bus.tube([x, 0.2, -0.72], 0.31, 0.2, paints.dark, 1, { tilt: Math.PI / 2 });
    bus.tube([x, 0.2, -0.75], 0.17, 0.18, paints.steel, 1, { tilt: Math.PI / 2 });
  }
  const light = isDark(time) ? glowing("#FFE9BE", 5) : "#FFF6E2";
  for (const z of [-0.62, 0.46]) bus.box([1.86, 0.62, z], [0.06, 0.15, 0.18], light);
}

interface House {
  width: number;
  depth: number;
  storeys?: number;
  wall: Material;
  roof: readonly [string, string];
  time: Time;
  /** Decides which windows are lit. */
  seed?: number;
}

/**
 * Lives as long as the module, so houses with the same roof color share one material.
 */
const roofs = new Map<string, Material>();
const roofOf = ([color, shade]: readonly [string, string]): Material => {
  // The color alone is the key; the shade counts only when a color is first asked for. This line
  // also guarantees the entry that the `!` below relies on.
  if (!roofs.has(color)) roofs.set(color, roofTiles(color, shade));
  return roofs.get(color)!;
};

/** A small house of the quarter under a hipped tile roof, its front to the viewer. */
export function house(model: Model, { width, depth, storeys = 1, wall, roof, time, seed = 0 }: House): void {
  const height = storeys * 3;
  model.box([0, 0, 0], [width, height, depth], wall);
  // One window for each full 2.3 of width, so a house narrower than that has none. With a width of
  // 7 there are 3, starting at x = 0.7, 2.63 and 4.57.
  const windows = Math.floor(width / 2.3);
  for (let storey = 0; storey < storeys; storey++) {
    for (let i = 0; i < windows; i++) {
      // Fixed arithmetic instead of chance, so a house looks the same each time it is built. With
      // seed 0, the first three windows of the ground floor give 0, 2 and 1: dark, lit, lit. Whole
      // seeds that differ by 3 give the same pattern.
      const isLit = (i * 5 + storey * 4 + seed * 7) % 3 > 0;
      const glass =
        isLit && time.name !== "morning" && time.name !== "noon"
          ? glowing("#FFD68A", isDark(time) ? 2.6 : 1.2)
          : "#6F8794";
      const x = 0.7 + (i * (width - 1.2)) / windows;
      // Frame, glass and middle bar each start 2 cm further toward the viewer than the one before,
      // so that none is covered.
      model.box([x - 0.07, storey * 3 + 1, -0.06], [1.24, 1.24, 0.06], paints.white);
      model.box([x, storey * 3 + 1.07, -0.08], [1.1, 1.1, 0.06], glass);
      model.box([x + 0.52, storey * 3 + 1.07, -0.1], [0.06, 1.1, 0.05], paints.white);
    }
  }
  const rise = Math.min(width, depth) * 0.36;
  // Length of the ridge as a share of the roof's length. A house of 8 by 5 gets (8 - 4) / 9.6 =
  // 0.42. For one much deeper than wide the result would be negative, hence the minimum of 0.05.
  const ridge = Math.max(0.05, (width - depth * 0.8) / (width + 1.6));
  model.box([-0.65, height - 0.1, -0.65], [width + 1.3, 0.14, depth + 1.3], "#E9D8BC");
  model.taper([-0.8, height, -0.8], [width + 1.6, rise, depth + 1.6], [ridge, 0.02], roofOf(roof));
}

/** An orange water tank on a little tower, the landmark of every roof. */
export function waterTank(model: Model, color = "#E08A45"): void {
  for (const x of [-0.5, 0.4]) for (const z of [-0.5, 0.4]) model.box([x, 0, z], [0.1, 1.6, 0.1], "#B9A79A");
  model.box([-0.6, 1.6, -0.6], [1.2, 0.1, 1.2], "#B9A79A");
  model.tube([0, 1.7, 0], 0.56, 1.1, color);
  model.tube([0, 2.8, 0], 0.56, 0.22, color, 0.35);
}
