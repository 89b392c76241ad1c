import { area, blur, ink, linearGradient, radialGradient, shape } from "../../lib/svg";
import { kawung } from "../paper";
import { bowl, cutlery, fish, meal, plate, tea } from "./dishes";

const farEdge = 512;

function drawWood(): string {
  const wood = linearGradient(
    [
      { at: 0, colour: "#D99A5C" },
      { at: 1, colour: "#9A5A34" },
    ],
    0,
    farEdge,
    0,
    720,
  );
  const boards = [-1180, -760, -400, -100, 180, 480, 840, 1260].map((x) =>
    ink(`${640 + x * 0.62},${farEdge} ${640 + x},730`, 2, "#7A4426", { start: 0.6, end: 1 }, 'opacity=".5"'),
  );
  return [
    wood.definition,
    `<rect x="-10" y="${farEdge}" width="1300" height="220" fill="${wood.paint}"/>`,
    ...boards,
    `<path d="M0 ${farEdge}H1280" stroke="#5E3826" stroke-width="2.4"/><path d="M0 ${farEdge + 4}H1280" stroke="#FFD9A0" stroke-width="3" opacity=".7"/>`,
  ].join("");
}

/** A batik runner from one end of the table to the other. */
function drawRunner(): string {
  const petals = kawung(64, "#F2D2A0", 0.5);
  const place = 'x="-400" y="0" width="2080" height="192"';
  return `${petals.definition}<g transform="translate(0 562) scale(1 .42)">
    <rect ${place} fill="#8A3F3A"/><rect ${place} fill="${petals.paint}"/>
    <path d="M-400 6H1680M-400 186H1680" stroke="#F2D2A0" stroke-width="6"/></g>`;
}

const rice = (x: number, y: number): string =>
  shape(
    `${x - 62},${y + 4} ${x - 44},${y - 26} ${x},${y - 42} ${x + 44},${y - 26} ${x + 62},${y + 4} ${x},${y + 17}`,
    {
      fill: "#FFFFFF",
      line: "#B9A08C",
      inside: area(
        `${x + 10},${y - 44} ${x + 70},${y - 20} ${x + 66},${y + 20} ${x - 10},${y + 20} ${x + 36},${y}`,
        "#EBDCCB",
      ),
    },
  );

/** Lettuce and slices of cucumber. */
function greens(x: number, y: number): string {
  const leaf = (dx: number, turn: number, colour: string): string =>
    `<g transform="translate(${x + dx} ${y}) rotate(${turn})">${shape(
      "-13,4 -19,-12 -10,-30 2,-34 15,-26 18,-8 11,5",
      {
        fill: colour,
        line: "#3A5E30",
        lineWidth: 1.5,
        inside: ink("0,6 1,-14 0,-30", 2.4, "#DDEBB8", { start: 1 }),
      },
    )}</g>`;
  const slice = (dx: number): string =>
    `<ellipse cx="${x + dx}" cy="${y - 3}" rx="15" ry="9" fill="#DDEBB8" stroke="#4F8A50" stroke-width="3"/>`;
  return (
    leaf(-34, -34, "#6FA84F") +
    leaf(-10, -8, "#93C56E") +
    leaf(16, 14, "#5F9E55") +
    leaf(38, 38, "#86BC62") +
    slice(-16) +
    slice(14)
  );
}

function drawSteam(x: number, y: number): string {
  const soft = blur(3.5);
  const ways = [
    `${x - 20},${y} ${x - 34},${y - 26} ${x - 16},${y - 54} ${x - 30},${y - 88}`,
    `${x + 16},${y} ${x + 28},${y - 30} ${x + 10},${y - 60} ${x + 22},${y - 98}`,
  ];
  return `${soft.definition}<g ${soft.use}>${ways.map((way) => ink(way, 13, "#FFFFFF", {}, 'opacity=".42"')).join("")}</g>`;
}

/** The light of the lamp on the wood, and the dark at the ends of the table. */
function drawLamplight(): string {
  const pool = radialGradient(
    [
      { at: 0, colour: "#FFE2A0", opacity: 0.5 },
      { at: 0.5, colour: "#FFC070", opacity: 0.16 },
      { at: 1, colour: "#3A1830", opacity: 0.5 },
    ],
    0,
    0,
    1,
  );
  return `${pool.definition}<g transform="translate(640 600) scale(780 330)"><rect x="-1" y="-.28" width="2" height="1" fill="${pool.paint}"/></g>`;
}

/** Five plates: four with a meal, and the one in front that waits for whoever looks. */
export function drawTable(): string {
  const guests = [266, 502, 752, 1000];
  return [
    drawWood(),
    drawRunner(),
    drawLamplight(),
    ...guests.map((x) => plate(x, 550, 60) + meal(x, 546)),
    tea(384, 548, 0.8),
    tea(874, 548, 0.8),
    bowl(628, 586, 66, "#D9A878", rice(628, 582)),
    drawSteam(628, 546),
    plate(912, 634, 104),
    fish(890, 618, 0.86),
    fish(930, 636, 0.9),
    bowl(358, 616, 62, "#6FA8B8", greens(358, 612)),
    plate(640, 694, 156),
    cutlery(446, 678, false),
    cutlery(836, 690, true),
    tea(250, 706, 1.2),
  ].join("");
}
