import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { paints, sheet, surface } from "../model/materials";
import { Face, type Picture } from "../trace/scene";

/** Adds a standing fan, about 1.3 metres high. */
export function addStandingFan(fan: Model, color = "#7FC8D8"): void {
  fan.tube([0, 0, 0], 0.2, 0.05, paints.white, 0.8);
  fan.tube([0, 0.05, 0], 0.02, 0.95, paints.white);
  const head = fan.at(0, 1.08, -0.05, { tilt: 0.1 });
  head.tube([0, -0.07, 0.05], 0.07, 0.14, color, 0.8, { tilt: Math.PI / 2 });
  addFanHead(head.at(0, 0, -0.06), 0.24, color);
}

export function addWallFan(fan: Model): void {
  fan.box([-0.05, -0.1, -0.12], [0.1, 0.2, 0.12], paints.white);
  const head = fan.at(0, 0, -0.24, { turn: 0.5, tilt: 0.15 });
  head.tube([0, -0.05, 0], 0.06, 0.12, paints.white, 1, { tilt: Math.PI / 2 });
  addFanHead(head.at(0, 0, -0.06), 0.27, "#7FC8D8");
}

/**
 * Adds the round cage of a fan with its blades. Cage and blades are a drawing, because wires of a realistic thickness
 * would be invisible.
 */
function addFanHead(head: Model, radius: number, color: string): void {
  const cage = { ...sheet(drawCage(color), Face.bottom), color: surface("#E9EDEE").color };
  head.tube([0, -0.05, 0], radius, 0.1, cage, 1, { tilt: Math.PI / 2 });
}

function drawCage(color: string): Picture {
  const blade = (turn: number) =>
    `<path d="M50 50C40 38 36 18 48 12C64 8 72 26 60 44z" fill="${color}" stroke="#3F6A78" stroke-width="1.6" transform="rotate(${turn} 50 50)"/>`;
  const wires = Array.from(
    { length: 12 },
    (_, i) => `<path d="M50 50V5" transform="rotate(${i * 30} 50 50)"/>`,
  );
  return drawing(
    100,
    100,
    `<circle cx="50" cy="50" r="50" fill="#F4F6F4"/><circle cx="50" cy="50" r="45" fill="#5C7C8A"/>
    ${[0, 120, 240].map(blade).join("")}<g fill="none" stroke="#F4F6F4" stroke-width="1.7">${wires.join("")}<circle cx="50" cy="50" r="31"/></g>
    <circle cx="50" cy="50" r="10" fill="#F4F6F4" stroke="#3F6A78" stroke-width="1.6"/>`,
    3,
  );
}

/** Adds a fan that hangs from a ceiling at `height`. `turned` is the rotation of its blades, in radians. */
export function addCeilingFan(fan: Model, height: number, turned: number): void {
  fan.tube([0, height - 0.45, 0], 0.018, 0.45, paints.white);
  fan.tube([0, height - 0.04, 0], 0.05, 0.04, paints.white);
  fan.tube([0, height - 0.53, 0], 0.1, 0.09, paints.white, 0.8);
  for (let i = 0; i < 3; i++) {
    const angle = turned + (i * 2 * Math.PI) / 3;
    const blade = fan.at(0, height - 0.49, 0, angle);
    blade.box([0.1, 0, -0.065], [0.56, 0.012, 0.13], "#E5D5BC", { tilt: 0.16 });
  }
}
