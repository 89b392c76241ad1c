/*
 * Builds a food stall from boxes, tubes and balls, with `addFoodStall` placing the parts that the
 * other functions model or draw. The stall stands on y = 0, is centred on x = 0 and turns its
 * awning and name towards -z. Lettering is first drawn as a flat picture and then laid on a box
 * through `sheet`. The glass case and the cracker tin each get a shifted model from `stall.at`, so
 * their coordinates count from their own origin.
 */
import { text } from "../../lib/lettering";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { glowing, paints, sheet, surface } from "../model/materials";
import type { Pupil } from "../people/Pupil";
import { addStandingPupil } from "../people/standees";
import type { Time } from "../times";
import type { Picture, Point } from "../trace/scene";

/** Adds a tall, square tin of crackers. The crackers are visible through a window in the tin. */
function addCrackerTin(tin: Model, color: string): void {
  const front = drawing(
    60,
    70,
    `<rect width="60" height="70" fill="${color}"/><rect x="7" y="22" width="46" height="40" rx="4" fill="#F8E8C8"/>
    ${[0, 1, 2, 3, 4, 5].map((i) => `<circle cx="${16 + (i % 3) * 14}" cy="${34 + Math.floor(i / 3) * 15}" r="8.5" fill="#EBC88E" stroke="#C99A5A" stroke-width="1.5"/>`).join("")}
    ${text("KERUPUK", 30, 16, 11, "#FFFFFF", { face: "textBold", anchor: 0.5 })}`,
    3,
  );
  // The spread comes first, so the tin's own colour wins over any colour in the sheet while the
  // picture stays.
  tin.box([-0.15, 0, -0.15], [0.3, 0.36, 0.3], { ...sheet(front), color: surface(color).color });
  tin.tube([0, 0.36, 0], 0.11, 0.04, paints.steel);
}

interface Stall {
  name: string;
  color: string;
  menu: readonly (readonly [string, string])[];
  time: Time;
  /** The seller, who is drawn as seen from the camera at `eye`. */
  keeper?: Pupil;
  eye: Point;
}

/** Adds a food stall, three metres wide: a counter with a glass case, an awning, a name and a price list. */
export function addFoodStall(stall: Model, { name, color, menu, time, keeper, eye }: Stall): void {
  const front = drawing(
    300,
    46,
    `<rect width="300" height="46" fill="${color}"/>${text(name, 150, 32, 25, "#FFF6E2", { face: "textBold", anchor: 0.5, spacing: 1 })}`,
    2,
  );
  stall.box([-1.4, 0, 0], [2.8, 0.9, 0.6], color);
  stall.box([-1.34, 0.08, -0.015], [2.68, 0.72, 0.02], "#F3E7D0");
  stall.box([-1.45, 0.9, -0.08], [2.9, 0.04, 0.74], paints.lightWood);
  stall.box([-1.45, 2.12, -0.1], [2.9, 0.44, 0.05], sheet(front));
  // Ten stripes of 0.29 m fill exactly the 2.9 m of the name board, from -1.45 to 1.45. Changing
  // the count or the width alone breaks that fit.
  for (let stripe = 0; stripe < 10; stripe++) {
    const cloth = stripe % 2 ? "#FFF6E2" : color;
    stall.box([-1.45 + stripe * 0.29, 1.97, -0.66], [0.29, 0.025, 0.62], cloth, { tilt: -0.42 });
    stall.box([-1.45 + stripe * 0.29, 1.74, -0.645], [0.29, 0.13, 0.015], cloth);
  }
  // The counter top ends at 0.9 + 0.04 = 0.94, so the things standing on it start at that height.
  addGlassCase(stall.at(-0.78, 0.94, 0.2));
  stall.box([0.52, 1.02, 0.55], [0.86, 0.78, 0.03], sheet(drawPriceList(menu, color)));
  addCrackerTin(stall.at(-1.2, 0.94, 0.06), "#3F7FB0");
  for (let i = 0; i < 4; i++)
    stall.tube([0.68 + i * 0.13, 0.94, 0.16], 0.03, 0.11, ["#D8432E", "#3A2420", "#F2B13C", "#4F9A50"][i]);
  for (let i = 0; i < 9; i++) {
    const sachet = ["#E8463C", "#F2B13C", "#3FA66B", "#E77FB0"][i % 4];
    stall.box([-1.3 + i * 0.1, 1.6 - 0.02 * (i % 3), 0.5], [0.085, 0.36, 0.01], sachet);
  }
  // The seller stands behind the counter, which ends at z = 0.6, in the gap between the glass case
  // and the price list.
  if (keeper) addStandingPupil(stall.at(0.16, 0, 0.7, Math.PI), keeper, eye);
  // The stall keeps some light even when `time.lamps` is 0: the red part of the lamp is then 16 *
  // 0.5 = 8, against 24 when `lamps` is 1.
  const share = 0.5 + time.lamps;
  stall.ball([0, 1.92, 0.25], 0.06, glowing("#FFE7B4", 3 * share));
  stall.lamp([0, 1.86, 0.2], [0.3, 0, 0], [0, 0, 0.12], [16 * share, 12 * share, 7.5 * share]);
}

/** Adds a showcase with plates of fried food. */
function addGlassCase(box: Model): void {
  for (const x of [-0.62, 0.6])
    for (const z of [-0.2, 0.18]) box.box([x, 0, z], [0.025, 0.56, 0.025], paints.steel);
  for (const y of [0, 0.27, 0.54])
    box.box([-0.62, y, -0.2], [1.245, 0.018, 0.405], y > 0.5 ? paints.steel : "#E4EEF0");
  const food = ["#C98A3E", "#E0A850", "#A8642E", "#D8733A", "#8FA85A", "#E8C070"];
  for (let shelf = 0; shelf < 2; shelf++) {
    for (let dish = 0; dish < 3; dish++) {
      const plate = box.at(-0.42 + dish * 0.41, 0.02 + shelf * 0.27, -0.02);
      plate.tube([0, 0, 0], 0.11, 0.02, "#F8F6F0", 1.4);
      for (let i = 0; i < 7; i++) {
        // Steps of 2.4 radians, close to the golden angle, keep the pieces from lining up. As `i`
        // goes from 0 to 6 they move out from 0 to about 0.1 and sink from 0.09 to 0.047, which
        // makes a heap within the plate's radius of 0.11.
        const angle = i * 2.4;
        const out = 0.02 * i ** 0.9;
        plate.ball(
          [Math.cos(angle) * out, 0.04 + 0.012 * (7 - i) * 0.6, Math.sin(angle) * out],
          [0.04, 0.028, 0.04],
          food[shelf * 3 + dish],
        );
      }
    }
  }
}

function drawPriceList(menu: Stall["menu"], color: string): Picture {
  const lines = menu.map(([dish, price], i) => {
    // Rows start at 50 and lie 21 units apart, so the fourth is at 113 and a fifth at 134, just
    // above the lower edge at 136.
    const y = 50 + i * 21;
    return (
      text(dish, 10, y, 14, "#3A2A38", { face: "textMedium" }) +
      text(price, 140, y, 14, "#B0402E", { face: "textBold", anchor: 1 })
    );
  });
  const title = text("MENU", 75, 22, 18, "#fff", { face: "textBold", anchor: 0.5 });
  return drawing(
    150,
    136,
    `<rect width="150" height="136" fill="#FFF6E2"/><rect width="150" height="30" fill="${color}"/>${title}${lines.join("")}`,
    3,
  );
}
