/*
 * Composes the sky of an open place as one SVG string and renders it once at the end. The time of
 * day selects rain clouds or fair clouds and adds stars at night, and its outside colours tint the
 * clouds and the volcano. Positions are in backdrop pixels with y pointing down, so heights are
 * subtracted from a base line. Fixed seeds determine the random shapes.
 */
import { mix } from "../../lib/colour";
import { seededRandom } from "../../lib/seededRandom";
import { blur, linearGradient } from "../../lib/svg";
import type { Time } from "../times";
import type { Picture } from "../trace/scene";
import { drawing } from "./drawing";
import { drawSkyGradient, HEIGHT, WIDTH } from "./skyGradient";

/** Draws a cloud from round puffs. It is bright above, shaded below and flat at the bottom. */
function drawCloud(
  x: number,
  y: number,
  width: number,
  height: number,
  light: string,
  shade: string,
  seed: number,
): string {
  const random = seededRandom(seed);
  const puffs: { x: number; y: number; radius: number }[] = [];
  for (let across = -0.96; across <= 0.96; across += 0.06) {
    // This is 1 in the middle of the cloud and about 0.06 at its ends. `across` must stay within
    // -1 and 1, because a negative value would make the fractional power below NaN.
    const middle = 1 - Math.abs(across) ** 1.6;
    const top = height * middle ** 0.75 * (0.5 + 0.5 * random());
    const radius = height * (0.07 + 0.17 * middle) * (0.85 + 0.4 * random());
    // Steps of three quarters of a radius make the puffs of a column overlap. `height` must be
    // above 0; otherwise the radius is 0 and the loop does not end.
    for (let up = 0; up <= top; up += radius * 0.75) {
      const place = { x: x + (across * width) / 2, y: y - up };
      puffs.push({ ...place, radius: radius * (0.9 + 0.25 * random()) * (1 - (0.25 * up) / height) });
    }
  }
  // Draw the lower puffs last, because they are in front of the upper ones.
  puffs.sort((one, other) => one.y - other.y);
  const heap = puffs
    .map(({ x: cx, y: cy, radius }) => {
      // The share of light is 0.25 at the base and reaches its limit of 1 at about 58% of the
      // height, so a cloud 110 pixels high is fully bright from some 63 pixels up.
      const color = mix(shade, light, Math.min(1, 0.25 + (1.3 * (y - cy)) / height));
      return `<circle cx="${cx}" cy="${cy}" r="${radius}" fill="${color}"/>`;
    })
    .join("");
  // In the mask, white keeps the cloud and black hides it. The fade ends 0.12 of the height below
  // the base line, which cuts off the round undersides of the lowest puffs.
  const fade = linearGradient(
    [
      { at: 0, colour: "#FFFFFF" },
      { at: 1, colour: "#000000" },
    ],
    0,
    y - height * 0.32,
    0,
    y + height * 0.12,
  );
  const soft = blur(2.2);
  // All clouds share one SVG document, so each needs its own seed to keep this id unique.
  const mask = `cloud${seed}`;
  return `${fade.definition}${soft.definition}<mask id="${mask}" maskUnits="userSpaceOnUse" x="0" y="0"
    width="${WIDTH}" height="${HEIGHT}"><rect width="${WIDTH}" height="${HEIGHT}" fill="${fade.paint}"/></mask>
    <g mask="url(#${mask})"><g ${soft.use}>${heap}</g></g>`;
}

/** Draws a distant volcano. `x`, `foot` and `height` are in pixels of the backdrop. */
export function drawVolcano({ outside }: Time, x: number, foot: number, height: number): string {
  // The summit leans towards the high sky colour, while the foot takes the low one, which is also
  // the sky's colour at the horizon. The mountain therefore fades into the haze below.
  const near = mix(outside.low, outside.high, 0.75);
  const { paint, definition } = linearGradient(
    [
      { at: 0, colour: near },
      { at: 1, colour: outside.low },
    ],
    0,
    foot - height,
    0,
    foot,
  );
  const h = height;
  const slope = `M${x - h * 3.4} ${foot}Q${x - h * 1.3} ${foot - h * 0.16} ${x - h * 0.42} ${foot - h * 0.82}L${x - h * 0.22} ${foot - h}
    L${x - h * 0.05} ${foot - h * 0.95}L${x + h * 0.16} ${foot - h * 0.99}L${x + h * 0.4} ${foot - h * 0.76}Q${x + h * 1.2} ${foot - h * 0.2} ${x + h * 3} ${foot}z`;
  const light = `M${x - h * 0.22} ${foot - h}L${x - h * 0.05} ${foot - h * 0.95}L${x - h * 0.2} ${foot - h * 0.6}L${x - h * 0.5} ${foot - h * 0.3}L${x - h * 0.9} ${foot - h * 0.2}
    Q${x - h * 0.6} ${foot - h * 0.6} ${x - h * 0.22} ${foot - h}z`;
  return `${definition}<path d="${slope}" fill="${paint}"/><path d="${light}" fill="${outside.cloud}" opacity=".16"/>`;
}

/** Draws the clouds of fine weather. */
function drawFairClouds({ outside }: Time, horizon: number): string {
  const { high, low, cloud: white } = outside;
  const shade = mix(white, mix(high, low, 0.45), 0.5);
  const far = mix(white, low, 0.4);
  const farShade = mix(far, low, 0.6);
  // The pale far clouds come first, so that the nearer ones can cover them. Their distance from
  // the horizon is fixed in pixels, whereas the near clouds move in proportion to it.
  return [
    drawCloud(180, horizon - 82, 430, 74, far, farShade, 11),
    drawCloud(690, horizon - 52, 520, 60, far, farShade, 12),
    drawCloud(1130, horizon - 82, 400, 80, far, farShade, 13),
    drawCloud(310, horizon * 0.45, 460, 110, white, shade, 14),
    drawCloud(980, horizon * 0.34, 540, 104, white, shade, 15),
    drawCloud(640, horizon * 0.16, 250, 44, white, shade, 16),
  ].join("");
}

/** Draws a grey sky of rain clouds. */
function drawRainClouds({ outside }: Time, horizon: number): string {
  const random = seededRandom(63);
  const soft = blur(13);
  const rolls = Array.from({ length: 46 }, (_, i) => {
    const y = horizon * 0.92 * random();
    const color = mix(outside.cloud, i % 3 ? outside.high : "#5E6E80", 0.25 + 0.5 * random());
    // The last factor falls from 1.2 at the top to 0.28 at the lowest position, so clouds near the
    // horizon look flatter. Both values are used as radii.
    const [width, height] = [90 + 190 * random(), 14 + 26 * random() * (1.2 - y / horizon)];
    return `<ellipse cx="${WIDTH * random()}" cy="${y}" rx="${width}" ry="${height}" fill="${color}" opacity=".6"/>`;
  });
  return `${soft.definition}<g ${soft.use}>${rolls.join("")}</g>`;
}

function drawStars(): string {
  const random = seededRandom(5);
  const star = () => {
    const place = `cx="${random() * WIDTH}" cy="${random() * 330}" r="${0.5 + random()}"`;
    return `<circle ${place} fill="#E8ECFF" opacity="${0.3 + random() * 0.6}"/>`;
  };
  return Array.from({ length: 110 }, star).join("");
}

/**
 * Draws the sky behind an open place. `horizon` is a share of the picture's height. `behind` is the SVG of things
 * between the place and the clouds, such as a volcano.
 */
export function drawSkyBackdrop(time: Time, horizon = 0.53, behind = ""): Picture {
  const height = horizon * HEIGHT;
  const clouds = time.name === "rain" ? drawRainClouds(time, height) : drawFairClouds(time, height);
  const lights = time.name === "night" ? drawStars() : "";
  // Later parts cover earlier ones: clouds hide stars, and `behind` stands in front of the clouds.
  return drawing(WIDTH, HEIGHT, drawSkyGradient(time, horizon) + lights + clouds + behind);
}
