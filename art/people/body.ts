/*
 * Composes the body as one SVG string, in the coordinates of a normal build. `drawBody` makes a
 * fitting function from the person's build and hands it to the helpers for legs, torso and jacket,
 * which pass their outlines through it, so clothes of different layers stay aligned at the same
 * height. The neck, the belt buckle and the ready-made strings of the outfit skip the fitting and
 * keep their fixed places. Later strings cover earlier ones, so the order of the calls decides
 * what lies in front.
 */
import { mix } from "../lib/colour";
import { type CurvePoint, mapPoints, type Points } from "../lib/curves";
import { area, ink, linearGradient, shape } from "../lib/svg";
import { drawArm } from "./arms";
import type { Cloth, Skin } from "./materials";
import type { Build, Jacket, Outfit, Person } from "./Person";

/** Scales the x coordinates of points from a normal build to the build of a person. */
type Fitting = (points: Points) => CurvePoint[];

/**
 * A measure that the build leaves out counts as 1. Shinta has a waist of 0.86 and no `hips`, so at
 * y 600 her factor is 0.86 + 0.14 * 60 / 120 = 0.93, and x 90 becomes 83.7.
 */
function fitToBuild({ shoulders = 1, waist = 1, hips = 1 }: Partial<Build>): Fitting {
  const widthAt = (y: number): number => {
    // The bands meet without a step: the second gives `shoulders` at 340 and reaches `waist` at
    // 540, where the third begins. A change to one limit needs the matching change in its
    // neighbour and in the divisor, or outlines jump there.
    if (y < 340) return shoulders;
    if (y < 540) return shoulders + ((waist - shoulders) * (y - 340)) / 200;
    if (y < 660) return waist + ((hips - waist) * (y - 540)) / 120;
    return hips;
  };
  return (points) => mapPoints(points, (x, y) => [x * widthAt(y), y]);
}

/** Draws the body below the head, with its clothes. */
export function drawBody(person: Person): string {
  const { skin, outfit, build = {} } = person;
  const fitted = fitToBuild(build);
  // Back to front: the torso hides the base of the neck and the upper part of the belt, the jacket
  // lies over the shirt front, and the near arm comes last so that its hand covers the held thing.
  return [
    drawArm(person, "far"),
    drawLegs(outfit, fitted),
    drawNeck(skin),
    drawTorso(outfit, fitted),
    outfit.front,
    outfit.jacket ? drawJacket(outfit.jacket, fitted) : "",
    outfit.over ?? "",
    outfit.held ?? "",
    drawArm(person, "near"),
  ].join("");
}

function drawNeck(skin: Skin): string {
  // The glow repeats the lower edge of the shade 3 units further down and is drawn first, so it
  // shows only as a thin rim below the shadow.
  const shadows = [
    area("-40,150 -38,210 -14,229 18,231 38,208 36,170", skin.glow),
    area("-40,150 -38,207 -14,226 18,228 38,205 36,170", skin.shade),
    ink("-10,252 -4,268 2,282", 1.5, skin.shade),
    ink("24,252 18,268 11,282", 1.5, skin.shade),
  ].join("");
  const outline = "-33,150 -32,206 -44,250* 4,300* 52,250* 34,206 32,170";
  return shape(outline, { fill: skin.base, line: skin.line, lineWidth: 1.7, inside: shadows });
}

function drawTorso({ top, chest }: Outfit, fitted: Fitting): string {
  const outline = fitted(
    "-46,242* -76,257 -100,270 -110,306 -100,372 -94,440 -84,530 -90,590 -84,602* -40,610 14,612 60,609 90,602* 95,588 86,530 94,450 104,380 104,304 92,270 78,257 54,242* 4,300*",
  );
  // The definition of the gradient must go into the output together with the shape that uses its
  // paint.
  const run = linearGradient(
    [
      { at: 0, colour: top.base },
      { at: 1, colour: mix(top.base, top.shade, 0.45) },
    ],
    0,
    250,
    0,
    640,
  );
  // Folds start at the side or the hem, at full width, and thin out towards the middle of the
  // cloth.
  const fold = (points: string, width: number) =>
    ink(fitted(points), width, top.shade, { start: 1, end: 0, peak: 0.1 });
  // The last area, the shadow around the neck, is not fitted, because the neck is not fitted
  // either.
  const inside = [
    ink(
      fitted("-84,300 -80,380 -78,460 -80,560 -84,620"),
      22,
      top.shade,
      { start: 0.2, end: 0.5, peak: 0.4 },
      'opacity=".8"',
    ),
    area(fitted("112,360 94,410 84,470 74,540 76,620 120,620 122,372"), top.shade),
    fold("-102,376 -66,398 -40,390", 12),
    fold("-92,436 -58,446 -34,430", 7),
    fold("-88,606 -76,566 -76,516", 13),
    fold("-50,612 -40,580 -44,546", 10),
    fold("-14,612 -8,590 -10,566", 7),
    fold("48,612 46,570 56,520", 12),
    chest
      ? ink(fitted("-66,388 -36,410 -4,400"), 8, top.shade) +
        ink(fitted("36,400 62,408 90,388"), 8, top.shade)
      : "",
    area("-60,240 -40,280 -14,314 8,318 36,314 58,268 66,240", top.shade),
  ].join("");
  return run.definition + shape(outline, { fill: run.paint, line: top.line, inside });
}

function drawLegs({ lower, skirt, belt = true }: Outfit, fitted: Fitting): string {
  // The factors spread the pleats towards the hem: the one at -58 passes -69.6 at y 700 and ends
  // at -78.3, before fitting.
  const pleats = [-58, -18, 24, 62].map((x) =>
    ink(fitted(`${x},600 ${x * 1.2},700 ${x * 1.35},900`), 9, lower.shade, { start: 0.2, end: 1, peak: 1 }),
  );
  const creases = [
    ink("14,650 10,730 2,900", 12, lower.shade, { end: 1, peak: 1 }),
    ink("20,640 52,652 86,640", 7, lower.shade),
  ];
  const side = area(fitted("78,590 84,700 90,900 130,900 120,590"), lower.shade);
  const cloth = shape(fitted("-86,594* -98,680 -108,900* 112,900* 106,680 92,594*"), {
    fill: lower.base,
    line: lower.line,
    lineWidth: 1.7,
    inside: (skirt ? pleats : creases).join("") + side,
  });
  // Only an explicit `belt: false` leaves the belt out.
  return cloth + (belt ? drawBelt(fitted) : "");
}

function drawBelt(fitted: Fitting): string {
  // The top edge follows the waist of the legs. The buckle is a plain rectangle around x 14, so it
  // keeps its size in a broad build.
  return shape(fitted("-87,594* -40,602 14,604 60,601 92,594* 93,611* 60,618 14,621 -40,619 -88,611*"), {
    fill: "#3B3440",
    line: "#221D28",
    lineWidth: 1.4,
    inside:
      '<rect x="4" y="603" width="20" height="17" rx="3" fill="none" stroke="#D8B66A" stroke-width="3"/>',
  });
}

function drawJacket(jacket: Jacket, fitted: Fitting): string {
  // Half of the extra gap between the two sides. At y 400 the edges are at -12 - o and 46 + o, so
  // an opening of 14 leaves 86 units before fitting. The points at the neck do not depend on it.
  const o = jacket.opening;
  const run = jacketGradient(jacket);
  const fold = (points: string, width: number) =>
    ink(fitted(points), width, jacket.shade, { start: 1, end: 0, peak: 0.1 });
  // Each side of the jacket casts a shadow on the shirt next to it.
  const panel = (points: string, drop: number, inside: string) =>
    area(fitted(points), "#4A3A66", `opacity=".2" transform="translate(${drop} 4)"`) +
    shape(fitted(points), { fill: run.paint, line: jacket.line, inside });
  const near = panel(
    `-50,238* -82,256 -112,273 -126,306 -102,372 -96,440 -90,530 -98,640* -60,650 ${-22 - o},648* ${-14 - o},520 ${-12 - o},400 -28,310 -44,262`,
    9,
    fold("-104,372 -74,400 -50,392", 12) +
      fold("-94,648 -80,590 -86,530", 12) +
      fold(`${-32 - o},655 ${-26 - o},560 ${-24 - o},440`, 12),
  );
  const far = panel(
    `58,238* 84,255 102,272 114,304 106,372 98,450 94,530 104,640* 80,650 ${48 + o},648* ${46 + o},520 ${46 + o},400 48,310 54,262`,
    -8,
    area(fitted("114,362 96,420 88,520 90,660 130,660 130,372"), jacket.shade) +
      fold(`${52 + o},655 ${52 + o},560 ${54 + o},420`, 9),
  );
  // Both sides share one gradient, so its definition appears once.
  return [run.definition, near, far].join("");
}

/**
 * Runs to y 700, below the hem at about 650, so the cloth there has taken on about 0.44 of the
 * shade, not the full 0.5.
 */
const jacketGradient = ({ base, shade }: Cloth) =>
  linearGradient(
    [
      { at: 0, colour: base },
      { at: 1, colour: mix(base, shade, 0.5) },
    ],
    0,
    250,
    0,
    700,
  );
