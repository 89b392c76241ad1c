import { area, ink, shape } from "../../lib/svg";

export const dishLine = "#5E3826";
const china = { base: "#FFFBF2", shade: "#E3CDB8", rim: "#C98A5C" };

/**
 * Height of the horizon. Dishes further below the horizon are seen from a steeper angle, so their circles are less
 * flat.
 */
const horizon = 170;
const viewingDistance = 1215;

/** Moves a drawing from 0,0 to a position and scales it. */
export const moveTo = (x: number, y: number, drawing: string, size = 1): string =>
  `<g transform="translate(${x} ${y}) scale(${size})">${drawing}</g>`;

const drawDisc = (x: number, y: number, radius: number, look: string): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="${(radius * (y - horizon)) / viewingDistance}" ${look}/>`;

const drawShadow = (x: number, y: number, radius: number): string =>
  drawDisc(x + radius * 0.06, y + radius * 0.1, radius * 1.08, 'fill="#4A2416" opacity=".3"');

export function drawPlate(x: number, y: number, radius: number): string {
  const well = radius * 0.68;
  return [
    drawShadow(x, y, radius),
    drawDisc(x, y + radius * 0.05, radius, `fill="${china.rim}" stroke="${dishLine}" stroke-width="1.6"`),
    drawDisc(x, y, radius, `fill="${china.base}" stroke="${dishLine}" stroke-width="1.6"`),
    drawDisc(x, y, radius * 0.93, `fill="none" stroke="#C9544A" stroke-width="${radius * 0.02}"`),
    drawDisc(x, y + radius * 0.02, well, `fill="${china.shade}"`),
    drawDisc(x, y + radius * 0.05, well * 0.97, `fill="${china.base}"`),
  ].join("");
}

/** Draws a bowl. `x` and `y` are the centre of its opening, and `heap` is the SVG of its content. */
export function drawBowl(x: number, y: number, radius: number, colour: string, heap: string): string {
  const height = radius * 0.62;
  const side = shape(
    [
      { x: -radius, y: 0, corner: true },
      { x: -radius * 0.86, y: height * 0.62 },
      { x: -radius * 0.5, y: height },
      { x: radius * 0.5, y: height },
      { x: radius * 0.86, y: height * 0.62 },
      { x: radius, y: 0, corner: true },
    ],
    { fill: colour, line: dishLine, inside: area("20,-20 80,-10 70,50 0,50", dishLine, 'opacity=".22"') },
  );
  return [
    drawShadow(x, y + height, radius * 0.8),
    moveTo(x, y, side),
    drawDisc(x, y, radius, `fill="${colour}" stroke="${dishLine}" stroke-width="1.8"`),
    moveTo(x, y, heap),
  ].join("");
}

/** A glass of sweet tea. */
export const tea = [
  shape("-19,-58* -15,0* 0,5 15,0* 19,-58*", {
    fill: "#F6E3C4",
    line: dishLine,
    inside:
      area("-19,-44 0,-40 19,-44 17,10 -17,10", "#C9742E") +
      area("6,-60 22,-60 18,10 4,10", "#8A4720", 'opacity=".35"'),
  }),
  `<ellipse cx="0" cy="-58" rx="19" ry="6" fill="#FFF6E4" fill-opacity=".7" stroke="${dishLine}" stroke-width="1.6"/>`,
  ink("-12,-50 -10,-28 -9,-8", 3.4, "#FFFFFF", {}, 'opacity=".75"'),
].join("");

export const teaOnTable = `<ellipse cx="3" cy="3" rx="24" ry="8" fill="#4A2416" opacity=".3"/>${tea}`;

const metal = { fill: "#E9E4E8", line: "#6B5A66", lineWidth: 1.6 };
const handle = shape("-4,0* 4,0* 6,44 3,57 -3,57 -6,44", metal);

export const spoon =
  handle +
  shape("0,2 -12,-4 -14,-16 0,-26 14,-16 12,-4", {
    ...metal,
    inside: area("0,0 -8,-5 -9,-15 0,-21 4,-12", "#C9C0CA"),
  });

/** A spoon in the position in which a hand holds it, between thumb and forefinger. */
export const heldSpoon =
  shape("12,96* 15,50 28,-22 33,-27 37,-21 22,52 17,96*", metal) +
  shape("14,92 5,98 2,112 10,123 20,116 22,101", {
    ...metal,
    inside: area("14,95 8,101 6,112 11,119 15,108", "#C9C0CA"),
  });

export const fork =
  handle +
  shape(
    "-4,2* -12,-5 -12,-26* -8,-26* -7,-12 -4,-12 -3,-26* 3,-26* 4,-12 7,-12 8,-26* 12,-26* 12,-5 4,2*",
    metal,
  );
