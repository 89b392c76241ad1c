/*
 * Paints a head as SVG in two strings, because `drawFigure` puts the body between them. Ear, nose
 * and mouth have fixed coordinates, in which y grows downward; `jaw`, `chin` and `cheeks` move
 * only the contour of the face. The outline of the fringe is used twice: for its shadow on the
 * skin, and later for the hair itself.
 */
import { area, ink, radialGradient, shape } from "../lib/svg";
import { drawEyes } from "./eyes";
import { drawHairBack, drawHairFront } from "./hair";
import type { Skin } from "./materials";
import type { Brows, Face, Person } from "./Person";

const lip = "#7B3A34";

/** Draws the head in two layers: the hair behind the neck, and everything in front of the neck. */
export function drawHead({ skin, face, hair }: Person): { behind: string; front: string } {
  // The order of `front` is the order of painting. The face must follow the ear to cover part of
  // its inner edge, and the brows must follow the fringe to stay visible.
  return {
    behind: drawHairBack(hair),
    front: [
      hair.behindEar ?? "",
      drawEar(skin),
      drawFace(face, skin, hair.front),
      drawEyes(face.eyes, skin.detail),
      face.tired ? drawTiredLines(skin) : "",
      drawNose(skin),
      mouths[face.mouth](skin),
      face.marks ?? "",
      drawHairFront(hair),
      drawBrows(face.brows ?? {}, hair.colour.line),
      face.glasses ?? "",
    ].join(""),
  };
}

function faceOutline({ jaw = 0, chin = 0, cheeks = 0 }: Face): string {
  // Runs down the left side, around the chin and up the right side. The left side reacts more to
  // `jaw`: a value of 10 moves the point at y 154 by 10, but the one at y 153 on the right by only
  // 5. `chin` lowers the bottom fully and the points at y 175 by half.
  const points: [number, number][] = [
    [-60, 60],
    [-62 - jaw * 0.3, 100],
    [-59 - jaw * 0.6 - cheeks, 130],
    [-51 - jaw, 154],
    [-36 - jaw * 0.9, 175 + chin * 0.5],
    [-13 - jaw * 0.5, 193 + chin],
    [4, 201 + chin],
    [17, 200.5 + chin],
    [29 + jaw * 0.3, 194 + chin],
    [46 + jaw * 0.7, 175 + chin * 0.5],
    [60 + jaw * 0.5 + cheeks * 0.5, 153],
    [67 + cheeks * 0.5, 134],
    // The dent at the far eye shows that the face is turned.
    [63.5, 115],
    [67, 92],
    [66, 60],
    [40, 20],
    [0, 10],
    [-40, 24],
  ];
  return points.map(([x, y]) => `${x},${y}`).join(" ");
}

function drawEar({ base, shade, line }: Skin): string {
  const fold = ink("-58,116 -70,113 -70,128 -63,136", 5, shade);
  return shape("-56,110 -70,104 -77,118 -71,142 -56,148", { fill: base, line, lineWidth: 1.7, inside: fold });
}

function drawFace(face: Face, skin: Skin, fringe: Person["hair"]["front"]): string {
  const blush = (x: number, y: number, width: number, height: number) => {
    const glow = radialGradient(
      [
        { at: 0, colour: skin.glow },
        { at: 0.55, colour: skin.glow, opacity: 0.6 },
        { at: 1, colour: skin.glow, opacity: 0 },
      ],
      0,
      0,
      1,
    );
    // Stretches a circle of radius 1 into an ellipse together with its gradient. The default blush
    // gives an opacity of 0.2 * 2.4 = 0.48; values above about 0.42 look the same, because SVG
    // limits opacity to 1.
    const place = `transform="translate(${x} ${y}) scale(${width} ${height})" opacity="${(face.blush ?? 0.2) * 2.4}"`;
    return `${glow.definition}<circle r="1" fill="${glow.paint}" ${place}/>`;
  };
  const jawShadow = "-66,112 -55,146 -38,171 -12,189 10,197 30,192 24,210 -30,208 -72,160";
  // The shadow of the fringe lies over a copy in the glow colour that is 1.4 units lower, so a
  // thin warm edge shows below it. Swapping the two would hide that edge.
  return shape(faceOutline(face), {
    fill: skin.base,
    line: skin.line,
    inside: [
      blush(-28, 153, 25, 13),
      blush(54, 149, 17, 12),
      area(fringe, skin.glow, 'transform="translate(2.4 10.4)" opacity=".8"'),
      area(fringe, skin.shade, 'transform="translate(2 9)"'),
      area(jawShadow, skin.shade, 'opacity=".55"'),
    ].join(""),
  });
}

function drawTiredLines({ shade }: Skin): string {
  return ink("-33,143 -20,147 -6,143", 1.6, shade) + ink("40,141 48,144 58,140", 1.4, shade);
}

function drawNose({ line, shade }: Skin): string {
  return [
    ink("34,148 39,157 31,161", 1.7, line),
    area("31,161 39,158 33,165", shade),
    ink("31,150 33,154", 2.4, "#FFFFFF", {}, 'opacity=".5"'),
  ].join("");
}

/**
 * The middle point against the ends makes the expression: it is lower than both in `soft` and
 * higher than both in `sad`. The record type requires an entry for each mouth that `Face` allows.
 */
const mouths: Record<Face["mouth"], (skin: Skin) => string> = {
  calm: ({ detail }) =>
    ink("8,179 20,180 32,177", 2, lip, { start: 0.3, end: 0.1 }) +
    ink("16,186.5 21,187.5 26,186.5", 1.2, detail),
  soft: ({ detail }) =>
    ink("6,176.5 20,180.5 34,174.5", 2.1, lip, { start: 0.3, end: 0.2 }) +
    ink("15,187 21,188 27,187", 1.2, detail),
  smirk: ({ detail }) =>
    ink("8,180 20,181 34,173.5", 2.1, lip, { start: 0.2, end: 0.5, peak: 0.6 }) +
    ink("16,187.5 21,188 26,187", 1.2, detail),
  flat: ({ detail }) =>
    ink("9,179 20,178.5 31,178", 2, lip, { start: 0.4, end: 0.3 }) +
    ink("16,186 21,186.5 26,186", 1.2, detail),
  sad: ({ detail }) =>
    ink("9,181 20,178 31,179.5", 2, lip, { start: 0.4, end: 0.3 }) +
    ink("16,187 21,187.5 26,187", 1.2, detail),
  grin: () =>
    shape("3,173* 18,176 35,170* 32,182 20,188 9,184", {
      fill: "#FFFAF5",
      line: lip,
      lineWidth: 1.7,
      inside: area("0,182 20,186 40,178 40,196 0,196", "#C9605A"),
    }),
};

function drawBrows({ thickness = 4.6, inner = 0, outer = 0, lower = 0 }: Brows, colour: string): string {
  // Positive values move down. An `inner` of 4 lowers the ends at the nose from 101 to 105 and
  // from 100 to 104, while the middles stay. This brow runs toward the nose and the far one away
  // from it, so their `start` and `end` are swapped too.
  const near = `-46,${104 + lower + outer} -24,${96 + lower} 0,${101 + lower + inner}`;
  const far = `37,${100 + lower + inner} 50,${94.5 + lower} 64,${101 + lower + outer}`;
  const strokes =
    ink(near, thickness, colour, { start: 0.3, end: 0.7, peak: 0.7 }) +
    ink(far, thickness * 0.92, colour, { start: 0.7, end: 0.2, peak: 0.3 });
  // The brows are visible through the hair, because they show the person's mood.
  return `<g opacity=".72">${strokes}</g>`;
}
