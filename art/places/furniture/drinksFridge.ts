/*
 * Builds an upright fridge whose front looks toward -z. drawBottles returns the SVG of one row,
 * drawFridgeFront stacks five such rows with their shelves into one picture, and addDrinksFridge
 * lays it on a thin glowing box before the cabinet and adds a lamp that lights the surroundings.
 */
import { text } from "../../lib/lettering";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { paints, sheet } from "../model/materials";
import { Face } from "../trace/scene";

const drawBottles = (row: number, y: number) =>
  Array.from({ length: 6 }, (_, i) => {
    const color = ["#D8332E", "#F2B13C", "#3FA66B", "#5A2A20", "#E77FB0", "#5A2A20"][(i * 2 + row * 5) % 6];
    // Six bottles in steps of 12 end at 66 + 9 = 75, inside the width of 84.
    const x = 6 + i * 12;
    return `<rect x="${x}" y="${y + 9}" width="9" height="19" rx="3" fill="${color}"/><rect x="${x + 2.5}" y="${y + 3}" width="4" height="8" fill="${color}"/>
      <rect x="${x}" y="${y + 16}" width="9" height="6" fill="#fff" opacity=".75"/>`;
  }).join("");

const drawFridgeFront = () =>
  drawing(
    84,
    170,
    `<rect width="84" height="170" fill="#DDF6FF"/>${[0, 1, 2, 3, 4].map((row) => `${drawBottles(row, row * 33)}<rect y="${28 + row * 33}" width="84" height="3" fill="#86AAB8"/>`).join("")}
    <rect x="1.5" y="1.5" width="81" height="167" fill="none" stroke="#9AA9B4" stroke-width="3"/>`,
    3,
  );

/** Adds a lit drinks fridge with a glass door. `light` is a factor for its brightness. */
export function addDrinksFridge(fridge: Model, light = 1): void {
  const sign = drawing(
    84,
    22,
    `<rect width="84" height="22" fill="#D8332E"/>${text("DINGIN & SEGAR", 42, 15, 9.5, "#fff", { face: "textBold", anchor: 0.5 })}`,
    4,
  );
  // The glass, the sign and the lamp below share the factor light, so their balance stays the same
  // when it changes; 0 puts out all three.
  const glass = {
    ...sheet(drawFridgeFront()),
    glow: [0.5 * light, 0.56 * light, 0.6 * light] as const,
    glowFace: Face.near,
  };
  fridge.box([-0.42, 0, 0], [0.84, 1.98, 0.62], "#C93A32");
  fridge.box([-0.36, 0.2, -0.02], [0.72, 1.46, 0.03], glass);
  fridge.box([-0.4, 1.7, -0.02], [0.8, 0.22, 0.03], {
    ...sheet(sign),
    glow: [0.4 * light, 0.4 * light, 0.4 * light],
  });
  fridge.box([0.29, 0.75, -0.06], [0.025, 0.4, 0.035], paints.steel);
  fridge.lamp([0, 0.95, -0.08], [-0.34, 0, 0], [0, 0.7, 0], [1.6 * light, 1.9 * light, 2.1 * light]);
}
