/*
 * Builds the furnishings of an eating place out of simple solids that are added to the Model
 * passed in, with y upward and fronts toward -z. Flat detail such as lettering, bottles and prices
 * is first composed as SVG, turned into a picture by drawing and laid on boxes through sheet.
 * foodStall is the largest piece: it sets glassCase and crackerTin on its counter through at,
 * which gives them an origin of their own, and puts priceList on a board behind. The fridge takes
 * its brightness as a factor, while the stall derives it from time.lamps.
 */
import { text } from "../../lib/lettering";
import type { Material, Model } from "../model/Model";
import { glowing, paints, sheet, surface } from "../model/materials";
import { drawing } from "../model/pictures";
import type { Time } from "../times";
import { Face, type Picture } from "../trace/scene";

/** A long table for six. */
export function longTable(table: Model, top: Material, length = 2.1): void {
  table.box([-length / 2, 0.7, -0.36], [length, 0.04, 0.72], top);
  table.box([-length / 2 + 0.1, 0.62, -0.3], [length - 0.2, 0.08, 0.6], paints.darkWood);
  // With the default length the legs start at x -0.95 and 0.89. The second offset is larger by the
  // leg's width of 0.06, so both ends keep 0.1 free.
  for (const x of [-length / 2 + 0.1, length / 2 - 0.16]) {
    for (const z of [-0.3, 0.24]) table.box([x, 0, z], [0.06, 0.64, 0.06], paints.darkWood);
  }
}

/** A stackable plastic stool, as in every eating place. */
export function plasticStool(stool: Model, color: string): void {
  stool.taper([-0.17, 0.04, -0.17], [0.34, 0.38, 0.34], [0.76, 0.76], color);
  // At its foot the dark wedge is 0.352 deep against 0.34 for the stool, so it stands out 6 mm at
  // front and back and looks like a gap between legs.
  stool.taper([-0.15, 0, -0.176], [0.3, 0.26, 0.352], [0.5, 0.8], "#3A3038");
  stool.box([-0.15, 0.41, -0.15], [0.3, 0.025, 0.3], color);
}

/** A plate of rice with a fried egg, sambal and a slice of cucumber. */
export function riceWithEgg(plate: Model): void {
  plate.tube([0, 0, 0], 0.08, 0.018, "#F8F6F0", 1.45);
  plate.ball([-0.02, 0.02, 0], [0.068, 0.045, 0.068], "#FFFDF4");
  plate.ball([0.012, 0.058, 0], [0.055, 0.01, 0.05], "#FFF9E8");
  plate.ball([0.012, 0.066, 0], [0.021, 0.012, 0.021], "#F5A623");
  plate.ball([0.07, 0.022, 0.04], [0.022, 0.012, 0.022], "#C93A26");
  plate.tube([0.05, 0.02, -0.055], 0.024, 0.008, "#A9CF7A");
}

/** A glass of iced tea with its straw. */
export function icedTea(glass: Model, drink = "#C9752E"): void {
  glass.tube([0, 0, 0], 0.032, 0.12, surface(drink, { gloss: 0.5 }), 1.2);
  glass.tube([0, 0.118, 0], 0.036, 0.012, "#F3DCC0");
  glass.bar([0, 0.06, 0], [0.03, 0.2, 0.01], 0.005, paints.red);
}

/** Soy sauce, sambal, a spoon holder and a tissue box: what stands in the middle of a table. */
export function condiments(table: Model): void {
  table.tube([0, 0, 0], 0.03, 0.15, "#3A2420");
  table.tube([0, 0.15, 0], 0.012, 0.05, paints.red);
  table.tube([0.09, 0, 0.02], 0.03, 0.14, "#D8432E");
  table.tube([0.09, 0.14, 0.02], 0.012, 0.05, "#4F9A50");
  table.tube([-0.11, 0, 0.02], 0.042, 0.1, "#3F8FA8");
  // The factor 1.15 moves the outer handle further than the inner one, from -0.13 to -0.1495 and
  // from -0.09 to -0.1035, so the handles fan out.
  for (const x of [-0.13, -0.11, -0.09])
    table.bar([x, 0.05, 0.02], [x * 1.15, 0.2, 0.03], 0.006, paints.steel);
  table.box([0.2, 0, -0.05], [0.2, 0.08, 0.11], "#F2B13C");
  table.box([0.26, 0.08, -0.02], [0.08, 0.03, 0.05], "#FFFFFF");
}

/** The tall square tin with a window in which crackers wait. */
export function crackerTin(tin: Model, color: string): void {
  const front = drawing(
    60,
    70,
    `<rect width="60" height="70" fill="${color}"/><rect x="7" y="22" width="46" height="40" rx="4" fill="#F8E8C8"/>
    ${[0, 1, 2, 3, 4, 5].map((i) => `<circle cx="${16 + (i % 3) * 14}" cy="${34 + Math.floor(i / 3) * 15}" r="8.5" fill="#EBC88E" stroke="#C99A5A" stroke-width="1.5"/>`).join("")}
    ${text("KERUPUK", 30, 16, 11, "#FFFFFF", { face: "textBold", anchor: 0.5 })}`,
    3,
  );
  tin.box([-0.15, 0, -0.15], [0.3, 0.36, 0.3], { ...sheet(front), color: surface(color).color });
  tin.tube([0, 0.36, 0], 0.11, 0.04, paints.steel);
}

const bottles = (row: number, y: number) =>
  Array.from({ length: 6 }, (_, i) => {
    // Steps of two through six entries give a row three entries, each twice: row 0 takes 0, 2, 4,
    // 0, 2, 4 and row 1 takes 5, 1, 3, 5, 1, 3.
    const color = ["#D8332E", "#F2B13C", "#3FA66B", "#5A2A20", "#E77FB0", "#5A2A20"][(i * 2 + row * 5) % 6];
    const x = 6 + i * 12;
    return `<rect x="${x}" y="${y + 9}" width="9" height="19" rx="3" fill="${color}"/><rect x="${x + 2.5}" y="${y + 3}" width="4" height="8" fill="${color}"/>
      <rect x="${x}" y="${y + 16}" width="9" height="6" fill="#fff" opacity=".75"/>`;
  }).join("");

/**
 * Rows are 33 units apart. A bottle ends 28 units below the top of its row, exactly where the
 * shelf strip starts, so both numbers must change together.
 */
const fridgeFront = () =>
  drawing(
    84,
    170,
    `<rect width="84" height="170" fill="#DDF6FF"/>${[0, 1, 2, 3, 4].map((row) => `${bottles(row, row * 33)}<rect y="${28 + row * 33}" width="84" height="3" fill="#86AAB8"/>`).join("")}
    <rect x="1.5" y="1.5" width="81" height="167" fill="none" stroke="#9AA9B4" stroke-width="3"/>`,
    3,
  );

/** A drinks fridge with a glass door that shines toward the viewer. `light` is what it gives to the room. */
export function drinksFridge(fridge: Model, light = 1): void {
  const sign = drawing(
    84,
    22,
    `<rect width="84" height="22" fill="#D8332E"/>${text("DINGIN & SEGAR", 42, 15, 9.5, "#fff", { face: "textBold", anchor: 0.5 })}`,
    4,
  );
  const glass = {
    ...sheet(fridgeFront()),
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
  // The lamp sits at z -0.08, in front of the handle at -0.06, so that no part of the fridge
  // stands between it and the room.
  fridge.lamp([0, 0.95, -0.08], [-0.34, 0, 0], [0, 0.7, 0], [1.6 * light, 1.9 * light, 2.1 * light]);
}

interface Stall {
  name: string;
  color: string;
  menu: readonly (readonly [string, string])[];
  time: Time;
}

/** A food stall three metres wide: counter with a glass case, striped awning, name and prices. */
export function foodStall(stall: Model, { name, color, menu, time }: Stall): void {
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
  // Ten stripes of 0.29 make up the 2.9 width of the counter top; changing one number alone leaves
  // a gap or an overhang.
  for (let stripe = 0; stripe < 10; stripe++) {
    const cloth = stripe % 2 ? "#FFF6E2" : color;
    stall.box([-1.45 + stripe * 0.29, 1.97, -0.66], [0.29, 0.025, 0.62], cloth, { tilt: -0.42 });
    stall.box([-1.45 + stripe * 0.29, 1.74, -0.645], [0.29, 0.13, 0.015], cloth);
  }
  glassCase(stall.at(-0.72, 0.94, 0.2));
  stall.box([0.52, 1.2, 0.55], [0.86, 0.78, 0.03], sheet(priceList(menu, color)));
  crackerTin(stall.at(0.3, 0.94, 0.2), "#3F7FB0");
  for (let i = 0; i < 4; i++)
    stall.tube([0.68 + i * 0.13, 0.94, 0.16], 0.035, 0.15, ["#D8432E", "#3A2420", "#F2B13C", "#4F9A50"][i]);
  for (let i = 0; i < 9; i++) {
    const sachet = ["#E8463C", "#F2B13C", "#3FA66B", "#E77FB0"][i % 4];
    stall.box([-1.3 + i * 0.1, 1.6 - 0.02 * (i % 3), 0.5], [0.085, 0.36, 0.01], sachet);
  }
  // The offset keeps the bulb lit when time.lamps is 0: the lamp then gives half of 16, 12 and
  // 7.5.
  const share = 0.5 + time.lamps;
  stall.ball([0, 1.92, 0.25], 0.06, glowing("#FFE7B4", 3 * share));
  stall.lamp([0, 1.86, 0.2], [0.3, 0, 0], [0, 0, 0.12], [16 * share, 12 * share, 7.5 * share]);
}

/** Shelves behind glass with fried food on plates. */
function glassCase(box: Model): void {
  for (const x of [-0.62, 0.6])
    for (const z of [-0.2, 0.18]) box.box([x, 0, z], [0.025, 0.56, 0.025], paints.steel);
  // The boards end flush with the posts: -0.62 + 1.245 is 0.625, the outer edge of a post that
  // starts at 0.6 and is 0.025 wide.
  for (const y of [0, 0.27, 0.54])
    box.box([-0.62, y, -0.2], [1.245, 0.018, 0.405], y > 0.5 ? paints.steel : "#E4EEF0");
  const food = ["#C98A3E", "#E0A850", "#A8642E", "#D8733A", "#8FA85A", "#E8C070"];
  for (let shelf = 0; shelf < 2; shelf++) {
    for (let dish = 0; dish < 3; dish++) {
      const plate = box.at(-0.42 + dish * 0.41, 0.02 + shelf * 0.27, -0.02);
      plate.tube([0, 0, 0], 0.11, 0.02, "#F8F6F0", 1.4);
      for (let i = 0; i < 7; i++) {
        // A turn of 2.4 radians is close to the golden angle, so the pieces spread without lining
        // up. Piece 0 lies in the middle and highest, at about 0.09; piece 6 lies about 0.1 out,
        // at 0.047, which makes a heap.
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

function priceList(menu: Stall["menu"], color: string): Picture {
  const lines = menu.map(([dish, price], i) => {
    // The first line stands at 50, below the title bar of 30. Steps of 21 put a fifth line at 134
    // of 136, so the board has room for five dishes.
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
