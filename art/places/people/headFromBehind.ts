/*
 * Stacks the back of a head from SVG layers: ears first, then the hair over their inner edges,
 * then a tail with its tie if the hairstyle has one. `fall` stays empty because from behind the
 * hair hangs in front of the shirt, so `drawStanding` puts the whole head on top of the body.
 */
import { ink, union } from "../../lib/svg";
import { type Hairstyle, hairstyles } from "./hairstyles";
import { drawHair, drawVeil, type Head, skinAndHairInks } from "./headParts";
import { drawInked, LINE } from "./inks";
import type { Pupil } from "./Pupil";

const ears = ["-72,108 -88,106 -90,128 -76,148 -66,140", "72,108 88,106 90,128 76,148 66,140"];
const veil = `-82,20 -52,-12 -12,-26 26,-25 60,-8 84,24 94,80 90,140 96,196 128,240 134,300* 70,346 0,392* -70,346
  -134,300* -128,240 -96,196 -90,140 -94,80`;
const veilFolds = ["-70,170 0,206 70,170", "-84,214 -30,280 -4,370", "84,214 40,280 6,360"];

export function drawHeadFromBehind(pupil: Pupil): Head {
  // Returning here leaves out the ears and the hair, and keeps "veil" away from the lookup in
  // `hairstyles` below.
  if (pupil.hair === "veil") return { fall: "", front: drawVeil(veil, veilFolds) };
  const { skin, hair } = skinAndHairInks(pupil);
  const style: Hairstyle = hairstyles[pupil.hair];
  const light = "-84,56 -60,22 -20,8 24,8 64,24 84,58 60,46 20,38 -20,38 -58,46";
  const layers = [
    union(ears, { fill: skin.base, line: skin.line, lineWidth: LINE / 2 }),
    drawHair(style.behind, hair, light),
  ];
  if (style.tail) {
    layers.push(
      drawInked(style.tail, hair, ink("4,70 12,160 4,290", 9, hair.shade)),
      drawInked("-17,58 0,52 17,58 18,72 0,78 -18,72", { ...hair, base: "#D98A8A" }),
    );
  }
  return { fall: "", front: layers.join("") };
}
