/*
 * Composes a head in profile from fixed outlines, layered from the skin outward. The features are
 * passed as the inside of the face, so they are clipped at its edge, while the brow is a layer of
 * its own whose place in the order differs between veil and hair. For a person who walks to the
 * left, `addStandingPupil` mirrors the finished drawing.
 */
import { area, ink } from "../../lib/svg";
import { type Hairstyle, hairstyles } from "./hairstyles";
import {
  drawFringeShadow,
  drawHair,
  drawVeil,
  type Head,
  lashColour,
  lipColour,
  skinAndHairInks,
} from "./headParts";
import { drawInked } from "./inks";
import type { Pupil } from "./Pupil";

const outline = `30,20 58,58 60,92 57,108 66,126 77,142* 63,149 67,159* 61,164 65,173* 59,190 42,203 16,198 -14,178
  -26,150 -34,100 -10,20`;
const veil = `60,40 40,4 4,-24 -40,-22 -78,4 -98,48 -100,110 -96,170 -122,232 -130,296* -60,330 20,356* 90,310*
  104,262 60,232 24,206 8,180 14,140 24,90 40,66`;
const veilFolds = ["10,196 -30,180 -60,130", "30,226 -30,240 -90,220"];

/** Draws a head that looks to the right. */
export function drawSideHead(pupil: Pupil): Head {
  const { skin, hair } = skinAndHairInks(pupil);
  const features = [
    area("-40,150 -10,182 16,200 44,206 20,216 -40,200", skin.shade, 'opacity=".55"'),
    `<ellipse cx="30" cy="154" rx="17" ry="10" fill="#E8896A" opacity=".26"/>`,
    drawEye(pupil),
    pupil.mouth === "open"
      ? area("48,168 64,165 60,180 52,180", lipColour)
      : ink("46,172 56,172 64,167", 3.2, lipColour),
  ].join("");
  const brow = ink("30,98 44,92 58,98", 5.6, hair.line, { start: 0.4, end: 0.6 });
  // The veil is drawn after the brow and may cover it. With hair, the brow comes last and stays
  // visible over the fringe.
  if (pupil.hair === "veil") {
    return { fall: "", front: drawInked(outline, skin, features) + brow + drawVeil(veil, veilFolds) };
  }
  const style: Hairstyle = hairstyles[pupil.hair];
  const light = "-94,62 -70,24 -30,8 14,8 50,26 66,48 44,40 10,36 -30,40 -66,60";
  // Hair behind the neck is filled with its shade colour, so it looks darker than the hair in
  // front. The ear comes before `drawHair`, so that the hair can overlap it.
  return {
    fall: style.sideFall ? drawInked(style.sideFall, { ...hair, base: hair.shade }) : "",
    front: [
      drawInked(outline, skin, drawFringeShadow(style.side, skin) + features),
      drawInked("-22,110 -8,104 2,114 0,134 -12,148 -22,140", skin),
      drawHair(style.side, hair, light),
      brow,
    ].join(""),
  };
}

/**
 * Draws the single eye that a profile shows. A lowered gaze leaves just a lash line at y 129 to
 * 134, inside the range of the open eye, 126 ± 12.
 */
function drawEye({ looksDown }: Pupil): string {
  if (looksDown) return ink("34,130 46,134 57,129", 5, lashColour, { start: 0.4, end: 0.4 });
  const lashes = ink("32,120 44,111 58,114", 5.5, lashColour, { start: 0.3, end: 0.6 });
  return `<ellipse cx="48" cy="126" rx="6" ry="12" fill="${lashColour}"/>${lashes}`;
}
