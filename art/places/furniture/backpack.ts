import type { Model } from "../model/Model";

/** A stuffed school backpack standing on its own; its pocket looks at the viewer. */
export function backpack(bag: Model, color: string, pocket: string): void {
  bag.ball([0, 0.2, 0], [0.165, 0.21, 0.11], color);
  bag.taper([-0.155, 0.005, -0.085], [0.31, 0.22, 0.17], [0.97, 0.95], color);
  bag.ball([0, 0.13, -0.09], [0.12, 0.09, 0.05], pocket);
  bag.box([-0.1, 0.175, -0.142], [0.2, 0.012, 0.02], "#E8D8B8");
  bag.tube([0, 0.4, 0.01], 0.035, 0.03, pocket, 0.7);
  for (const x of [-0.1, 0.1]) bag.bar([x, 0.34, 0.07], [x * 1.2, 0.06, 0.13], 0.016, pocket);
}
