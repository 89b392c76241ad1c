import type { Material, Model } from "../model/Model";
import { paints } from "../model/materials";

/** A wooden school chair; whoever sits on it looks along +z. */
export function schoolChair(chair: Model, seat: Material = "#DCA86F"): void {
  for (const x of [-0.18, 0.145]) {
    chair.box([x, 0, 0.13], [0.035, 0.43, 0.035], paints.darkWood);
    chair.box([x, 0, -0.19], [0.035, 0.84, 0.035], paints.darkWood, { tilt: -0.04 });
    chair.box([x + 0.005, 0.2, -0.16], [0.025, 0.03, 0.3], paints.darkWood);
  }
  chair.box([-0.2, 0.43, -0.17], [0.4, 0.028, 0.37], seat);
  chair.box([-0.185, 0.74, -0.225], [0.37, 0.12, 0.022], seat, { tilt: -0.08 });
  chair.box([-0.185, 0.59, -0.212], [0.37, 0.08, 0.022], seat, { tilt: -0.08 });
}

/** A desk for two with a shelf under its top and both its chairs. `moved` turns the chairs a little. */
export function schoolDesk(desk: Model, top: Material, moved = 0): void {
  desk.box([-0.58, 0.7, -0.24], [1.16, 0.035, 0.5], top);
  desk.box([-0.54, 0.56, -0.19], [1.08, 0.02, 0.4], paints.darkWood);
  desk.box([-0.54, 0.58, 0.2], [1.08, 0.12, 0.02], paints.wood);
  for (const x of [-0.54, 0.5]) {
    for (const z of [-0.2, 0.2]) desk.box([x, 0, z], [0.04, 0.7, 0.04], paints.darkWood);
    desk.box([x + 0.005, 0.14, -0.17], [0.03, 0.04, 0.38], paints.darkWood);
  }
  for (const side of [-1, 1]) {
    const gap = 0.05 * Math.abs(moved) * (1 + side * 0.5);
    schoolChair(desk.at(side * 0.28 + moved * 0.03, 0, -0.42 - gap, moved * side * 0.22));
  }
}

/** A stuffed school backpack standing on its own; its pocket looks at the viewer. */
export function backpack(bag: Model, color: string, pocket: string): void {
  bag.ball([0, 0.2, 0], [0.165, 0.21, 0.11], color);
  bag.taper([-0.155, 0.005, -0.085], [0.31, 0.22, 0.17], [0.97, 0.95], color);
  bag.ball([0, 0.13, -0.09], [0.12, 0.09, 0.05], pocket);
  bag.box([-0.1, 0.175, -0.142], [0.2, 0.012, 0.02], "#E8D8B8");
  bag.tube([0, 0.4, 0.01], 0.035, 0.03, pocket, 0.7);
  for (const x of [-0.1, 0.1]) bag.bar([x, 0.34, 0.07], [x * 1.2, 0.06, 0.13], 0.016, pocket);
}

/** A few books lying on one another, not quite straight. */
export function bookPile(pile: Model, covers: readonly string[]): void {
  let y = 0;
  covers.forEach((cover, i) => {
    const height = 0.022 + 0.012 * ((i * 7) % 3);
    const pose = { turn: Math.sin(i * 2.3) * 0.22 };
    pile.box([-0.13, y, -0.095], [0.26, height, 0.19], "#F6EEDC", pose);
    pile.box([-0.135, y + height - 0.006, -0.1], [0.27, 0.007, 0.2], cover, pose);
    pile.box([-0.135, y, -0.1], [0.27, 0.006, 0.2], cover, pose);
    y += height + 0.002;
  });
}

/** Books standing in a row along x, of different height and colour, one leaning at the end. */
export function bookRow(row: Model, length: number, height: number, seed = 1): void {
  const covers = ["#C9544A", "#3F7FB0", "#E8B450", "#5E9A78", "#8A6AA8", "#F0E2CC", "#D98A5A", "#3E5F86"];
  let x = 0;
  for (let i = seed * 5; x < length - 0.05; i++) {
    const width = 0.032 + 0.011 * ((i * 7) % 4);
    const tall = height * (0.72 + 0.07 * ((i * 5) % 5));
    row.box([x, 0, 0], [width - 0.002, tall, 0.15 + 0.008 * (i % 3)], covers[(i * 5 + seed) % covers.length]);
    x += width;
  }
}
