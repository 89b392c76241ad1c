/*
 * Draws one SVG picture per material and turns it into a surface that repeats over a larger area.
 * `repeat` is the area in metres that one copy covers, so its proportions against the drawing
 * decide whether shapes are stretched. Random details start from fixed seeds, and the order of the
 * `random` calls is part of the look.
 */
import { seededRandom } from "../../lib/seededRandom";
import { blur } from "../../lib/svg";
import { Face, type Surface } from "../trace/scene";
import { drawing } from "./drawing";
import { surface } from "./materials";

/** Creates a floor of square, slightly reflecting tiles with joints. `size` is in metres. */
export function tiles(color: string, joint: string, size: number, gloss = 0.3): Surface {
  const random = seededRandom(9);
  const shades = Array.from({ length: 9 }, (_, i) => {
    // Each tile is inset by 0.8 in its cell of 60, which leaves a joint of 1.6 between neighbours,
    // also across the edge where the picture repeats. With a `size` of 0.5 that is about 1.3 cm.
    const place = `x="${(i % 3) * 60 + 0.8}" y="${Math.floor(i / 3) * 60 + 0.8}" width="58.4" height="58.4"`;
    return `<rect ${place} fill="${color}"/><rect ${place} fill="#5A3A20" opacity="${random() * 0.07}"/>`;
  });
  const picture = drawing(180, 180, `<rect width="180" height="180" fill="${joint}"/>${shades.join("")}`);
  return surface(color, {
    picture,
    pictureFace: Face.top,
    repeat: [size * 3, size * 3],
    gloss,
    glossFace: Face.top,
    roughness: 0.1,
  });
}

/** Creates a painted wall with large, faint patches, some lighter and some darker than `color`. */
export function plaster(color: string): Surface {
  const random = seededRandom(41);
  const soft = blur(16);
  const clouds = Array.from({ length: 26 }, (_, i) => {
    const fill = i % 2 ? "#FFFFFF" : "#7A5A50";
    const [x, y, r] = [40 + random() * 220, 40 + random() * 120, 12 + random() * 26];
    return `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" opacity="${i % 2 ? 0.13 : 0.05}"/>`;
  });
  const content = `${soft.definition}<rect width="300" height="200" fill="${color}"/><g ${soft.use}>${clouds.join("")}</g>`;
  // Both directions use 0.014 m per unit, so the round patches are not stretched.
  return surface(color, { picture: drawing(300, 200, content), repeat: [4.2, 2.8] });
}

/** Creates a surface of wooden boards. */
export function planks(
  color: string,
  grain: string,
  repeat: readonly [number, number] = [1.6, 0.4],
): Surface {
  const random = seededRandom(23);
  const lines = Array.from({ length: 26 }, () => {
    const y = random() * 100;
    const bow = (random() - 0.5) * 10;
    // The line starts and ends at the same height and with the same slope, so the grain continues
    // smoothly into the next copy of the picture.
    const path = `M0 ${y}C100 ${y + bow} 200 ${y - bow} 300 ${y}`;
    return `<path d="${path}" stroke="${grain}" stroke-width="${0.6 + random() * 2.4}" fill="none" opacity="${0.15 + random() * 0.35}"/>`;
  });
  // The lines at the upper and lower edges meet in neighbouring copies and form one joint, so each
  // copy is one board, 0.4 m wide by default.
  const joint = `<path d="M0 1H300M0 99H300" stroke="${grain}" stroke-width="2.4"/>`;
  return surface(color, {
    picture: drawing(300, 100, `<rect width="300" height="100" fill="${color}"/>${lines.join("")}${joint}`),
    repeat,
  });
}

/** Creates a roof with rows of curved tiles. */
export function roofTiles(color: string, shade: string): Surface {
  const random = seededRandom(3);
  let content = `<rect width="160" height="120" fill="${shade}"/>`;
  for (let row = 0; row < 3; row++) {
    for (let column = 0; column < 5; column++) {
      // The middle row is shifted by half a tile. It needs the fifth column to fill the right
      // edge, while in the other rows that column falls outside the picture.
      const x = column * 40 + (row % 2 ? -20 : 0);
      const y = row * 40;
      content += `<path d="M${x + 1.5} ${y}h37v31q-18 11 -37 0z" fill="${color}"/>`;
      content += `<path d="M${x + 1.5} ${y}h37v31q-18 11 -37 0z" fill="${random() < 0.5 ? "#FFD0A0" : "#5A2030"}" opacity="${random() * 0.16}"/>`;
    }
  }
  return surface(color, { picture: drawing(160, 120, content), repeat: [1.2, 0.8] });
}

/** Creates striped cloth. A wide and a narrow stripe repeat every `size` metres. */
export function stripes(ground: string, wide: string, narrow: string, size = 0.3): Surface {
  // Neither stripe touches the left or right edge, so copies join within the ground colour. At the
  // default size the stripes are about 11 cm and 3 cm wide.
  const content = `<rect width="100" height="100" fill="${ground}"/>
    <path d="M10 0h36v100H10z" fill="${wide}"/><path d="M68 0h10v100H68z" fill="${narrow}"/>`;
  return surface(ground, { picture: drawing(100, 100, content), repeat: [size, size] });
}

/** Creates batik cloth with a pattern of four petals, called kawung. */
export function batik(ground: string, petals: string, size = 0.16): Surface {
  // The petal's inner tip is 4 units from the centre, where it meets the edge of the dot. The
  // rotations turn the petals towards the four corners.
  const petal = (angle: number) =>
    `<ellipse cx="50" cy="22" rx="13" ry="24" fill="${petals}" transform="rotate(${angle} 50 50)"/>`;
  const content = `<rect width="100" height="100" fill="${ground}"/>${[45, 135, 225, 315].map(petal).join("")}<circle cx="50" cy="50" r="4" fill="${petals}"/>`;
  return surface(ground, { picture: drawing(100, 100, content), repeat: [size, size] });
}
