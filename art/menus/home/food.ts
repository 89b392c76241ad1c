/*
 * Holds the food as SVG drawn around 0,0, so that the table can put the same drawing in several
 * places and sizes. The fish, for example, lies whole on a serving plate and appears again at 0.42
 * of its size within each meal. Within a drawing, later parts cover earlier ones.
 */
import { area, blur, ink, shape } from "../../lib/svg";
import { dishLine, moveTo } from "./dishes";

/**
 * Shared by the heap in the bowl and the portions on the plates, so that both look like the same
 * rice.
 */
const riceLook = { fill: "#FFFFFF", line: "#B9A08C" };

/** Heap of rice for the large bowl. */
export const rice = shape("-62,4 -44,-26 0,-42 44,-26 62,4 0,17", {
  ...riceLook,
  inside: area("10,-44 70,-20 66,20 -10,20 36,0", "#EBDCCB"),
});

/** A catfish fried whole, with its whiskers. */
export const fish = [
  ink("-50,2 -66,-10 -76,-8", 2.4, dishLine, { start: 1 }),
  ink("-50,6 -66,12 -74,20", 2.4, dishLine, { start: 1 }),
  shape("-56,4 -42,-14 -10,-17 28,-9 56,-2 78,-16* 72,2 80,16* 54,7 24,12 -14,16 -42,15", {
    fill: "#B5652B",
    line: dishLine,
    lineWidth: 2,
    inside: [
      area("-60,6 -20,6 30,3 80,8 70,30 -60,30", "#8A4720"),
      ...[-22, -4, 14, 32].map((x) => ink(`${x},-12 ${x + 7},0 ${x + 3},11`, 3.2, "#6E3517")),
      ink("-44,-9 -10,-13 24,-6", 3.4, "#E9A45A", {}, 'opacity=".8"'),
    ].join(""),
  }),
  '<circle cx="-42" cy="-2" r="3" fill="#3A1E12"/>',
].join("");

/** Rice, fried catfish, a leaf and some sambal. */
export const meal = [
  area("4,-6 26,-12 44,-2 30,4", "#6FA84F"),
  shape("-36,4 -30,-12 -14,-20 2,-12 6,5 -14,10", {
    ...riceLook,
    lineWidth: 1.2,
    inside: area("-6,-22 12,-8 10,14 -22,14 -4,0", "#EBDCCB"),
  }),
  moveTo(20, 3, fish, 0.42),
  '<ellipse cx="-30" cy="7" rx="8" ry="2.6" fill="#C9341F"/>',
].join("");

const drawLeaf = (x: number, turn: number, colour: string): string => {
  const green = shape("-13,4 -19,-12 -10,-30 2,-34 15,-26 18,-8 11,5", {
    fill: colour,
    line: "#3A5E30",
    lineWidth: 1.5,
    inside: ink("0,6 1,-14 0,-30", 2.4, "#DDEBB8", { start: 1 }),
  });
  // SVG applies the rotation first and the shift second, so a leaf turns around its own foot at
  // 0,0 and then moves sideways. In the other order it would swing around the middle of the bowl.
  // A negative turn leans to the left, a positive one to the right.
  return `<g transform="translate(${x} 0) rotate(${turn})">${green}</g>`;
};

const drawCucumber = (x: number): string =>
  `<ellipse cx="${x}" cy="-3" rx="15" ry="9" fill="#DDEBB8" stroke="#4F8A50" stroke-width="3"/>`;

/**
 * The leaves fan out from -34 to 38 degrees. The cucumber slices come last, so they lie in front.
 */
export const greens = [
  drawLeaf(-34, -34, "#6FA84F"),
  drawLeaf(-10, -8, "#93C56E"),
  drawLeaf(16, 14, "#5F9E55"),
  drawLeaf(38, 38, "#86BC62"),
  drawCucumber(-16),
  drawCucumber(14),
].join("");

export function drawSteam(): string {
  const soft = blur(3.5);
  // Both wisps start near y 0 and rise to -88 and -98, so the point given to moveTo is the foot of
  // the steam.
  const ways = ["-20,0 -34,-26 -16,-54 -30,-88", "16,0 28,-30 10,-60 22,-98"];
  const wisps = ways.map((way) => ink(way, 13, "#FFFFFF", {}, 'opacity=".42"'));
  return `${soft.definition}<g ${soft.use}>${wisps.join("")}</g>`;
}
