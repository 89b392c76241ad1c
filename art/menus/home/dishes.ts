import { area, ink, shape } from "../../lib/svg";

const line = "#5E3826";
const china = { base: "#FFFBF2", shade: "#E3CDB8", rim: "#C98A5C" };

/** The horizon of the room. The lower a thing stands in the picture, the more one looks down on it. */
const horizon = 170;
const viewingDistance = 1215;
const depth = (y: number): number => (y - horizon) / viewingDistance;

const disc = (x: number, y: number, radius: number, look: string): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="${radius * depth(y)}" ${look}/>`;

const shadow = (x: number, y: number, radius: number): string =>
  disc(x + radius * 0.06, y + radius * 0.1, radius * 1.08, 'fill="#4A2416" opacity=".3"');

export function plate(x: number, y: number, radius: number): string {
  const well = radius * 0.68;
  return [
    shadow(x, y, radius),
    disc(x, y + radius * 0.05, radius, `fill="${china.rim}" stroke="${line}" stroke-width="1.6"`),
    disc(x, y, radius, `fill="${china.base}" stroke="${line}" stroke-width="1.6"`),
    disc(x, y, radius * 0.93, `fill="none" stroke="#C9544A" stroke-width="${radius * 0.02}"`),
    disc(x, y + radius * 0.02, well, `fill="${china.shade}"`),
    disc(x, y + radius * 0.05, well * 0.97, `fill="${china.base}"`),
  ].join("");
}

/** Rice, fried catfish, a leaf and some sambal. */
export function meal(x: number, y: number): string {
  const rice = shape(
    `${x - 36},${y + 4} ${x - 30},${y - 12} ${x - 14},${y - 20} ${x + 2},${y - 12} ${x + 6},${y + 5} ${x - 14},${y + 10}`,
    {
      fill: "#FFFFFF",
      line: "#B9A08C",
      lineWidth: 1.2,
      inside: area(
        `${x - 6},${y - 22} ${x + 12},${y - 8} ${x + 10},${y + 14} ${x - 22},${y + 14} ${x - 4},${y}`,
        "#EBDCCB",
      ),
    },
  );
  return [
    area(`${x + 4},${y - 6} ${x + 26},${y - 12} ${x + 44},${y - 2} ${x + 30},${y + 4}`, "#6FA84F"),
    rice,
    fish(x + 20, y + 3, 0.42),
    disc(x - 30, y + 7, 8, 'fill="#C9341F"'),
  ].join("");
}

/** A catfish fried whole, with its whiskers. */
export function fish(x: number, y: number, size: number): string {
  const drawing = [
    ink("-50,2 -66,-10 -76,-8", 2.4, line, { start: 1 }),
    ink("-50,6 -66,12 -74,20", 2.4, line, { start: 1 }),
    shape("-56,4 -42,-14 -10,-17 28,-9 56,-2 78,-16* 72,2 80,16* 54,7 24,12 -14,16 -42,15", {
      fill: "#B5652B",
      line,
      lineWidth: 2,
      inside: [
        area("-60,6 -20,6 30,3 80,8 70,30 -60,30", "#8A4720"),
        ...[-22, -4, 14, 32].map((at) => ink(`${at},-12 ${at + 7},0 ${at + 3},11`, 3.2, "#6E3517", {})),
        ink("-44,-9 -10,-13 24,-6", 3.4, "#E9A45A", {}, 'opacity=".8"'),
      ].join(""),
    }),
    `<circle cx="-42" cy="-2" r="3" fill="#3A1E12"/>`,
  ];
  return `<g transform="translate(${x} ${y}) scale(${size})">${drawing.join("")}</g>`;
}

/** A bowl that is heaped with something. */
export function bowl(x: number, y: number, radius: number, colour: string, heap: string): string {
  const height = radius * 0.62;
  const side = shape(
    `${x - radius},${y}* ${x - radius * 0.86},${y + height * 0.62} ${x - radius * 0.5},${y + height} ${x + radius * 0.5},${y + height} ${x + radius * 0.86},${y + height * 0.62} ${x + radius},${y}*`,
    {
      fill: colour,
      line,
      inside: area(
        `${x + radius * 0.3},${y - 20} ${x + radius * 1.2},${y - 10} ${x + radius},${y + height * 1.2} ${x},${y + height * 1.2}`,
        "#5E3826",
        'opacity=".22"',
      ),
    },
  );
  const inner = disc(x, y, radius, `fill="${colour}" stroke="${line}" stroke-width="1.8"`);
  return shadow(x, y + height, radius * 0.8) + side + inner + heap;
}

/** A glass of sweet tea. */
export function tea(x: number, y: number, size: number): string {
  const drawing = [
    '<ellipse cx="3" cy="3" rx="24" ry="8" fill="#4A2416" opacity=".3"/>',
    shape("-19,-58* -15,0* 0,5 15,0* 19,-58*", {
      fill: "#F6E3C4",
      line,
      inside:
        area("-19,-44 0,-40 19,-44 17,10 -17,10", "#C9742E") +
        area("6,-60 22,-60 18,10 4,10", "#8A4720", 'opacity=".35"'),
    }),
    `<ellipse cx="0" cy="-58" rx="19" ry="6" fill="#FFF6E4" fill-opacity=".7" stroke="${line}" stroke-width="1.6"/>`,
    ink("-12,-50 -10,-28 -9,-8", 3.4, "#FFFFFF", {}, 'opacity=".75"'),
  ];
  return `<g transform="translate(${x} ${y}) scale(${size})">${drawing.join("")}</g>`;
}

/** Spoon and fork beside a plate that nobody has touched. */
export function cutlery(x: number, y: number, isSpoon: boolean): string {
  const metal = { fill: "#E9E4E8", line: "#6B5A66", lineWidth: 1.6 };
  const handle = shape("-4,0* 4,0* 6,70 3,92 -3,92 -6,70", metal);
  const head = isSpoon
    ? shape("0,4 -12,-6 -14,-26 0,-42 14,-26 12,-6", {
        ...metal,
        inside: area("0,0 -8,-8 -9,-24 0,-34 4,-20", "#C9C0CA"),
      })
    : shape(
        "-4,4* -12,-8 -12,-42* -8,-42* -7,-20 -4,-20 -3,-42* 3,-42* 4,-20 7,-20 8,-42* 12,-42* 12,-8 4,4*",
        metal,
      );
  return `<g transform="translate(${x} ${y}) scale(1 .62)">${handle}${head}</g>`;
}
