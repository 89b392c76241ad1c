/*
 * Builds a cart from solids with its front toward -z: a body that carries the dish name, a
 * counter, four posts and a roof, then wheels and jars. The time matters only for the light: the
 * bulb glows more strongly at night, and only then is a lamp added.
 */
import { text } from "../../lib/lettering";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { glowing, paints, sheet, surface } from "../model/materials";
import type { Time } from "../times";

/** Adds a food cart with two big wheels. `dish` is the text on its front. */
export function addFoodCart(cart: Model, time: Time, dish: string, color: string): void {
  const front = drawing(
    200,
    60,
    `<rect width="200" height="60" fill="${color}"/><rect x="4" y="4" width="192" height="52" fill="none" stroke="#FFF6E2" stroke-width="3"/>
    ${text(dish, 100, 43, 36, "#FFF6E2", { face: "textBold", anchor: 0.5 })}`,
    2,
  );
  // The colour comes after the spread so that it wins over one from sheet.
  cart.box([-0.8, 0.42, -0.35], [1.6, 0.52, 0.7], { ...sheet(front), color: surface(color).color });
  cart.box([-0.86, 0.94, -0.4], [1.72, 0.04, 0.8], paints.lightWood);
  for (const x of [-0.8, 0.76])
    for (const z of [-0.35, 0.31]) cart.box([x, 0.98, z], [0.04, 0.86, 0.04], paints.white);
  cart.taper([-1, 1.84, -0.6], [2, 0.28, 1.2], [0.5, 0.2], color);
  cart.box([-1, 1.72, -0.61], [2, 0.13, 0.02], "#FFF6E2");
  for (const x of [-0.45, 0.45]) {
    cart.tube([x, 0.25, -0.4], 0.28, 0.06, paints.dark, 1, { tilt: Math.PI / 2 });
    cart.tube([x, 0.25, -0.41], 0.2, 0.06, "#C94F3C", 1, { tilt: Math.PI / 2 });
  }
  cart.tube([-0.42, 0.98, 0], 0.2, 0.26, paints.steel);
  for (let i = 0; i < 4; i++)
    cart.tube([0.05 + i * 0.14, 0.98, -0.1], 0.05, 0.16, ["#D8432E", "#3A2420", "#F2B13C", "#E8E2D6"][i]);
  // Outside the night the bulb keeps a faint glow of 5 * 0.2 = 1; at night it has the full 5.
  const share = time.name === "night" ? 1 : 0.2;
  cart.ball([0, 1.7, 0], 0.06, glowing("#FFE9BE", 5 * share));
  if (time.name === "night") cart.lamp([0, 1.64, 0], [0.3, 0, 0], [0, 0, 0.2], [46, 32, 17]);
}
