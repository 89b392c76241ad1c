/*
 * Composes a standing figure from two drawings: an upper body in the style of the main cast and
 * the legs of a background pupil. The legs are painted first, so the upper body covers their top
 * edge.
 */
import { shape, uniqueId } from "../../lib/svg";
import { drawArm } from "../../people/arms";
import { alvin } from "../../people/cast/alvin";
import { drawFigure } from "../../people/figure";
import type { Person } from "../../people/Person";
import { drawLegs } from "./standing";

const strapLook = { fill: "#36A09B", line: "#17504F" };

/** Draws Alvin, who stands with his school bag and waves. His legs are shorter than those of other pupils. */
export function drawAlvinWaving(): string {
  const straps =
    shape("-68,250* -44,240* -44,330 -58,410 -90,466* -104,440* -82,396 -68,330", strapLook) +
    shape("72,250* 50,242* 50,330 62,410 92,466* 106,440* 86,396 72,330", strapLook);
  const waiting: Person = {
    ...alvin,
    face: { ...alvin.face, brows: { thickness: 4, lower: -2 }, mouth: "soft" },
    outfit: { ...alvin.outfit, over: straps },
    nearArm: { elbow: [-160, 388], wrist: [-140, 270], hand: { pose: "flat", angle: 176 } },
    farArm: { elbow: [136, 458], wrist: [96, 426], hand: { pose: "hold", angle: 142, thumbLeft: true } },
  };
  // The far arm is passed as the `held` item of the outfit. It is drawn from `waiting`, so its
  // joints must be set before this line.
  const upper = drawFigure({ ...waiting, outfit: { ...waiting.outfit, held: drawArm(waiting, "far") } });
  const legs = drawLegs({ hair: "neat", lower: "navy" }, { spread: 26, lifted: 0 });
  const waist = uniqueId();
  // The clip ends at y 595 of the figure, which is 595 + 153 = 748 after the shift. Only the legs
  // are squeezed, to 78% of their height.
  return `<g transform="translate(0 284) scale(.88 .78)">${legs}</g>
    <clipPath id="${waist}"><rect x="-300" y="-100" width="600" height="695"/></clipPath>
    <g transform="translate(0 153)"><g clip-path="url(#${waist})">${upper}</g></g>`;
}
