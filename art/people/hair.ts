import { mix } from "../lib/colour";
import { curvePath, toPoints } from "../lib/curves";
import { area, blur, ink, linearGradient, shape } from "../lib/svg";
import type { Hair } from "./Person";

/** Draws the hair behind the neck and the shoulders. */
export function drawHairBack({ back, colour }: Hair): string {
  return shape(back, { fill: colour.shade, line: colour.line, lineWidth: 2 });
}

/** Draws the fringe and the hair on the crown, with shine, shadows and loose strands. */
export function drawHairFront(hair: Hair): string {
  const { colour, front, strands, tipsAt = 134 } = hair;
  const run = linearGradient(
    [
      { at: 0, colour: mix(colour.base, colour.shade, 0.8) },
      { at: 0.5, colour: colour.base },
      { at: 1, colour: mix(colour.base, colour.tips, 0.38) },
    ],
    0,
    -20,
    8,
    tipsAt,
  );
  const inside = drawShine(hair) + drawPartings(hair);
  return [
    run.definition,
    shape(front, { fill: run.paint, line: colour.line, lineWidth: 2, inside }),
    ...strands.map((strand) => ink(strand, 1.4, colour.line)),
    hair.ornament ?? "",
  ].join("");
}

/**
 * Draws the shine on the crown. Its lower edge is jagged and its upper edge soft; otherwise the hair would look like a
 * cap.
 */
function drawShine({ shine, colour }: Hair): string {
  if (!shine) return "";
  const light = linearGradient(
    [
      { at: 0, colour: colour.shine, opacity: 0.2 },
      { at: 0.4, colour: colour.shine, opacity: 0.42 },
      { at: 1, colour: colour.shine, opacity: 0.62 },
    ],
    0,
    0,
    0,
    78,
  );
  const soft = blur(4.5);
  const upperEdge = curvePath(toPoints(shine).slice(0, 6), false);
  const edgeColour = mix(colour.base, colour.shade, 0.35);
  return `${light.definition}${soft.definition}${area(shine, light.paint)}
    <path d="${upperEdge}" fill="none" stroke="${edgeColour}" stroke-width="17" ${soft.use}/>`;
}

function drawPartings({ gaps, crown = [18, -14], colour }: Hair): string {
  const lines = gaps.map(([x, y, bow, reach]) => {
    const end = { x: x + (crown[0] - x) * reach, y: y + (crown[1] - y) * reach };
    const middle = { x: (x + end.x) / 2 + (x < crown[0] ? -bow : bow), y: (y + end.y) / 2 - 2 };
    return [{ x, y }, middle, end];
  });
  const shadows = lines.map((line) => {
    const moved = line.map((point, i) => ({ x: point.x + 2.6, y: point.y - (i ? 0 : 2) }));
    return ink(moved, 7, colour.shade, { start: 0.1, end: 0, peak: 0.3 }, 'opacity=".9"');
  });
  return [
    ...shadows,
    ...lines.map((line) => ink(line, 1.7, colour.line, { start: 1, end: 0, peak: 0.3 })),
  ].join("");
}
