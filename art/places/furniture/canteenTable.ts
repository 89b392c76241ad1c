import { drawing } from "../model/drawing";
import type { Material, Model } from "../model/Model";
import { paints, surface } from "../model/materials";

/** Adds a long table, by default for six people. */
export function addLongTable(table: Model, top: Material, length = 2.1): void {
  table.box([-length / 2, 0.7, -0.36], [length, 0.04, 0.72], top);
  table.box([-length / 2 + 0.1, 0.62, -0.3], [length - 0.2, 0.08, 0.6], paints.darkWood);
  for (const x of [-length / 2 + 0.1, length / 2 - 0.16]) {
    for (const z of [-0.3, 0.24]) table.box([x, 0, z], [0.06, 0.64, 0.06], paints.darkWood);
  }
}

/** Picture for the sides of a stool: an arch between the legs, and grooves above the arch. */
const stoolSide = drawing(
  100,
  100,
  `<path d="M22 100V70Q50 46 78 70V100z" fill="#2A2030" opacity=".62"/>
  <path d="M36 20V42M50 20V38M64 20V42" stroke="#2A2030" stroke-width="3" opacity=".28"/>`,
);

export function addPlasticStool(stool: Model, color: string): void {
  stool.taper([-0.17, 0, -0.17], [0.34, 0.42, 0.34], [0.76, 0.76], surface(color, { picture: stoolSide }));
  stool.box([-0.15, 0.41, -0.15], [0.3, 0.025, 0.3], color);
}

/** Adds a plate of rice with a fried egg, sambal and a slice of cucumber. */
export function addRiceWithEgg(plate: Model): void {
  plate.tube([0, 0, 0], 0.08, 0.018, "#F8F6F0", 1.45);
  plate.ball([-0.02, 0.02, 0], [0.068, 0.045, 0.068], "#FFFDF4");
  plate.ball([0.012, 0.058, 0], [0.055, 0.01, 0.05], "#FFF9E8");
  plate.ball([0.012, 0.066, 0], [0.021, 0.012, 0.021], "#F5A623");
  plate.ball([0.07, 0.022, 0.04], [0.022, 0.012, 0.022], "#C93A26");
  plate.tube([0.05, 0.02, -0.055], 0.024, 0.008, "#A9CF7A");
}

/** Adds a glass of iced tea with a straw. */
export function addIcedTea(glass: Model, drink = "#C9752E"): void {
  glass.tube([0, 0, 0], 0.032, 0.12, surface(drink, { gloss: 0.5 }), 1.2);
  glass.tube([0, 0.118, 0], 0.036, 0.012, "#F3DCC0");
  glass.bar([0, 0.06, 0], [0.03, 0.2, 0.01], 0.005, paints.red);
}

/** Adds soy sauce, sambal, a spoon holder and a tissue box for the centre of a table. */
export function addCondiments(table: Model): void {
  table.tube([0, 0, 0], 0.03, 0.15, "#3A2420");
  table.tube([0, 0.15, 0], 0.012, 0.05, paints.red);
  table.tube([0.09, 0, 0.02], 0.03, 0.14, "#D8432E");
  table.tube([0.09, 0.14, 0.02], 0.012, 0.05, "#4F9A50");
  table.tube([-0.11, 0, 0.02], 0.042, 0.1, "#3F8FA8");
  for (const x of [-0.13, -0.11, -0.09])
    table.bar([x, 0.05, 0.02], [x * 1.15, 0.2, 0.03], 0.006, paints.steel);
  table.box([0.2, 0, -0.05], [0.2, 0.08, 0.11], "#F2B13C");
  table.box([0.26, 0.08, -0.02], [0.08, 0.03, 0.05], "#FFFFFF");
}
