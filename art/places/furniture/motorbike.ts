/*
 * Draws a motorbike as a flat SVG picture and puts it on an upright board, instead of modelling it
 * in three dimensions. `addMotorbike` takes a set of three colours, `drawMotorbike` joins the
 * parts into one string, and `drawWheel` supplies both wheels. The constants for size and colour
 * are shared by these functions, so the drawing and the board keep the same proportions.
 */
import { area, ink, shape } from "../../lib/svg";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";

/** Main colour, shadow and contour of the painted parts. */
type Paint = readonly [string, string, string];

/**
 * `satisfies` checks that each entry has three colours but keeps the names `red` and `blue` known
 * to the type checker.
 */
export const bikePaints = {
  red: ["#D0503E", "#A03A30", "#5C231F"],
  blue: ["#3F7FB0", "#2E5E88", "#1E3A56"],
} satisfies Record<string, Paint>;

/** Units of the drawing per metre. */
const METRE = 400;
const WIDTH = 820;
/**
 * The wheels reach down to 386 + 96 + 17 = 499, so they touch the ground at the lower edge of the
 * board.
 */
const HEIGHT = 500;
const line = "#2A2530";
const dark = { fill: "#3E3A48", line, lineWidth: 5 };
const steel = { fill: "#B9C1C8", line: "#4A4A58", lineWidth: 5 };

/** Adds a parked motorbike, seen from its right side. Its front points to +x. */
export function addMotorbike(bike: Model, paint: Paint): void {
  const picture = drawing(WIDTH, HEIGHT, drawMotorbike(paint), 0.6);
  // Dividing by `METRE` makes the board 820 / 400 = 2.05 m long and 500 / 400 = 1.25 m high.
  bike.board([0, 0, 0], [WIDTH / METRE, HEIGHT / METRE], surface("#FFFFFF", { picture, crisp: true }));
}

function drawMotorbike([base, shade, contour]: Paint): string {
  const painted = (points: string, inside = "") =>
    shape(points, { fill: base, line: contour, lineWidth: 5, inside });
  // The order is the order of painting, and later parts cover earlier ones. The wheels must come
  // before the mudguard, exhaust and frame, and the mirror stems before the headlight housing that
  // hides their lower ends. The fork is drawn twice, first wide and dark, then narrower and light,
  // which leaves a dark edge.
  return [
    // Mirrors, both wheels, fork and front mudguard.
    ink("566,136 548,96 526,74", 7, line, { start: 1, end: 1 }),
    ink("592,138 600,98 596,78", 7, line, { start: 1, end: 1 }),
    shape("496,70 516,50 542,54 548,70 530,82 504,82", { fill: "#CFE2EA", line, lineWidth: 6 }),
    shape("576,72 586,56 612,56 622,70 608,82 584,82", { fill: "#CFE2EA", line, lineWidth: 6 }),
    drawWheel(168, 386),
    drawWheel(660, 386),
    ink("588,190 618,286 658,386", 22, "#4A4A58", { start: 1, end: 1 }),
    ink("586,190 615,286 655,386", 13, "#D5DBE0", { start: 1, end: 1 }),
    painted("560,300 604,262 664,258 722,282 764,332* 726,316 664,290 606,298* 574,330"),
    // Engine, stand and exhaust.
    shape("330,340 440,330 520,352 530,396 450,420 350,418 316,384", dark),
    ...[362, 386, 410, 434].map((x) => ink(`${x},352 ${x + 4},400`, 7, "#77758A", { start: 1, end: 1 })),
    ink("396,410 372,452 352,486", 13, line, { start: 1, end: 0.8 }),
    shape("40,380 66,366 240,384 400,404 398,424 240,420 62,410 40,398", steel),
    area("70,372 230,388 228,396 70,382", "#F4F7F8"),
    // Tail, seat, the low step-through frame, and the leg shield.
    painted(
      "52,222 120,226 260,256 400,262 470,306 520,330 516,372* 440,356 370,344 300,346 230,316 130,282 66,256",
      area("60,262 150,276 240,306 300,334 380,330 530,362 520,400 200,380 60,300", shade),
    ),
    ink("150,250 262,280 380,288", 9, "#FFF6E2", { start: 0.2, end: 0.6 }),
    shape("40,222* 74,214 76,250 52,252*", { fill: "#E8463C", line: contour, lineWidth: 5 }),
    shape("76,208 150,186 230,196 300,206 372,206 420,228 416,262* 330,258 240,252 130,232 80,226", {
      ...dark,
      inside: ink("96,208 160,196 236,206 400,228", 12, "#6A6578"),
    }),
    painted(
      "536,172 580,160 612,182 606,240 580,316 548,386 516,392* 500,372 528,310 542,240",
      area("536,172 556,168 560,240 540,320 516,392 490,392 490,300 520,180", shade),
    ),
    // Headlight, grip and turn signal.
    painted("528,132 570,112 622,124 650,152 640,182 600,194 548,184 530,160"),
    shape("626,138 650,150 650,176 632,184 618,162", { fill: "#FFF6D8", line: contour, lineWidth: 4 }),
    ink("470,146 500,140 540,146", 22, line, { start: 0.9, end: 1 }),
    shape("606,194 626,190 632,204 614,210", { fill: "#F2A541", line: contour, lineWidth: 4 }),
  ].join("");
}

/** Tyre, rim and spokes. */
function drawWheel(x: number, y: number): string {
  // Each line runs through the hub from rim to rim, so nine lines, 20 degrees apart over half a
  // turn, give eighteen spokes.
  const spokes = Array.from({ length: 9 }, (_, i) => {
    const angle = (i * Math.PI) / 9;
    const [across, up] = [Math.cos(angle) * 78, Math.sin(angle) * 78];
    return `M${x - across} ${y - up}L${x + across} ${y + up}`;
  });
  // The circles are painted from the tyre inwards. The tyre covers radii 79 to 113 and the disc
  // ends at 78; the light rim, from 71.5 to 80.5, is drawn after the spokes and hides both that
  // gap and the spoke ends.
  return `<circle cx="${x}" cy="${y}" r="96" fill="none" stroke="${line}" stroke-width="34"/>
    <circle cx="${x}" cy="${y}" r="96" fill="none" stroke="#4C4858" stroke-width="16"/>
    <circle cx="${x}" cy="${y}" r="78" fill="#8A8494"/>
    <path d="${spokes.join("")}" stroke="#D5DBE0" stroke-width="5"/>
    <circle cx="${x}" cy="${y}" r="76" fill="none" stroke="#D5DBE0" stroke-width="9"/>
    <circle cx="${x}" cy="${y}" r="22" fill="#B9C1C8" stroke="#4A4A58" stroke-width="5"/>`;
}
