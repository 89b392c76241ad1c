import { dice } from "../../lib/dice";
import { blur } from "../../lib/svg";
import type { Time } from "../times";
import type { Picture } from "../trace/scene";
import { drawing } from "./drawing";
import { HEIGHT, skyGradient, WIDTH } from "./skyGradient";

/** What one sees through a window: sky, and trees out of focus. The horizon is in the middle. */
export function gardenBackdrop(time: Time): Picture {
  const [middle, shade, bright, dark] = time.outside.trees;
  const soft = blur(3.5);
  const roll = dice(17);
  const foliage = (count: number, top: number, size: number, colours: readonly string[]) =>
    Array.from({ length: count }, (_, i) => {
      const place = `cx="${roll() * WIDTH}" cy="${top + roll() * 200}" r="${size * (0.6 + 0.8 * roll())}"`;
      return `<circle ${place} fill="${colours[i % colours.length]}"/>`;
    }).join("");
  const trees = [
    foliage(60, 285, 48, [dark, shade]),
    foliage(190, 262, 22, [shade, middle]),
    foliage(300, 250, 9, [bright, middle, bright]),
  ];
  return drawing(
    WIDTH,
    HEIGHT,
    `${skyGradient(time, 0.5)}${soft.definition}<g ${soft.use}>${trees.join("")}</g>`,
  );
}
