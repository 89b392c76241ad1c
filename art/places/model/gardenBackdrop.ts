/*
 * Paints blurred foliage over a sky gradient that ends at half the picture's height. Three layers
 * of circles go from large and dark to small and bright, and later layers cover earlier ones. They
 * share one random sequence, so changing a count or the order of calls also changes the layers
 * after it.
 */
import { seededRandom } from "../../lib/seededRandom";
import { blur } from "../../lib/svg";
import type { Time } from "../times";
import type { Picture } from "../trace/scene";
import { drawing } from "./drawing";
import { drawSkyGradient, HEIGHT, WIDTH } from "./skyGradient";

/** Draws the view through a window: sky and blurred trees. The horizon is at half the height of the picture. */
export function drawGardenBackdrop(time: Time): Picture {
  const [middle, shade, bright, dark] = time.outside.trees;
  const soft = blur(3.5);
  const random = seededRandom(17);
  const foliage = (count: number, top: number, size: number, colours: readonly string[]) =>
    Array.from({ length: count }, (_, i) => {
      // A random value of 0.5 gives a radius of exactly `size`.
      const place = `cx="${random() * WIDTH}" cy="${top + random() * 200}" r="${size * (0.6 + 0.8 * random())}"`;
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
    `${drawSkyGradient(time, 0.5)}${soft.definition}<g ${soft.use}>${trees.join("")}</g>`,
  );
}
