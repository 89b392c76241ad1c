/*
 * Draws a head seen from the front as two layers: `fall`, the hair that hangs behind the body, and
 * `front`, everything painted over it. The facial features are built first and put inside the
 * contour of the skin. A veil replaces the hair and takes its own path, while other heads look up
 * their outlines in `hairstyles`. Coordinates are fixed, so features, hair and veil only fit each
 * other as long as they share this face.
 */
import { area, ink, shape } from "../../lib/svg";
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
import { clothInks, drawInked, skins } from "./inks";
import type { Pupil } from "./Pupil";

const outline = `-60,60 -62,100 -59,130 -51,154 -36,175 -13,193 4,201 17,200 29,194 46,175 60,153 67,134 63,115
  67,92 66,60 40,20 0,10 -40,24`;
const veil = `-82,20 -52,-12 -12,-26 26,-25 60,-8 84,24 92,80 86,140 92,190 126,236 130,290* 70,322 4,372*
  -60,330 -132,296* -122,236 -90,194 -88,140 -94,80`;
const veilFolds = ["-30,196 10,214 60,186", "-76,210 -20,262 4,352", "88,206 50,262 12,340"];
/**
 * Computed once when the module loads, since these strands are the same for each adult.
 */
const greyHairs = ["-76,106 -78,76 -66,44", "-54,60 -46,30 -26,8", "73,94 75,66 62,34"]
  .map((hair) => ink(hair, 6, "#A29DAA"))
  .join("");
/** Outline of the opening in a veil. */
const veilWindow = `-56,72 -60,110 -56,142 -40,172 -12,194 10,200 30,194 50,170 63,140 64,100 56,62 26,42 -26,44`;

/** Draws a head from the front. The face is turned slightly to the right. */
export function drawFaceHead(pupil: Pupil): Head {
  const { skin, hair } = skinAndHairInks(pupil);
  const features = [
    area("-66,112 -55,146 -38,171 -12,189 10,197 30,192 24,210 -30,208 -72,160", skin.shade, 'opacity=".5"'),
    `<g fill="#E8896A" opacity=".26"><ellipse cx="-30" cy="154" rx="20" ry="10"/><ellipse cx="50" cy="150" rx="13" ry="9"/></g>`,
    drawEyes(pupil),
    ink("34,148 40,157 31,161", 3, skin.line),
    drawMouth(pupil),
  ].join("");
  const brows =
    ink("-44,103 -24,95 0,100", 6, hair.line, { start: 0.4, end: 0.7 }) +
    ink("36,99 50,94 62,100", 5.4, hair.line, { start: 0.7, end: 0.3 });
  if (pupil.hair === "veil") {
    // The veil has no real hole. The face is painted on top of it in the shape of the opening, so
    // it must come after the veil.
    const face = drawInked(veilWindow, { ...skin, line: clothInks.shirt.line }, features);
    return { fall: "", front: drawVeil(veil, veilFolds) + face + brows };
  }
  // The return above also narrows the type: "veil" is no key of `hairstyles`, so this lookup has
  // to stay below it.
  const style: Hairstyle = hairstyles[pupil.hair];
  const light = "-90,64 -66,26 -28,10 16,8 58,24 86,58 70,44 40,34 10,38 -24,40 -60,62";
  // In `front`, the ear comes before the face, which covers its inner edge. The brows come last
  // and are slightly transparent, so a fringe shows through them.
  return {
    fall: style.fall ? drawInked(style.fall, { ...hair, base: hair.shade }) : "",
    front: [
      drawInked("-56,110 -70,104 -77,118 -71,142 -56,148", skin),
      drawInked(outline, skin, drawFringeShadow(style.face, skin) + features),
      drawHair(style.face, hair, light),
      pupil.grown ? greyHairs + ink("-10,176 6,169 20,169 34,168 48,174", 9, hair.line) : "",
      `<g opacity=".7">${brows}</g>`,
    ].join(""),
  };
}

function drawEyes({ looksDown, skin = "tan" }: Pupil): string {
  if (looksDown) {
    return (
      ink("-40,128 -20,137 -2,130", 6, lashColour, { start: 0.5, end: 0.3 }) +
      ink("36,129 50,135 62,127", 5.4, lashColour, { start: 0.3, end: 0.5 })
    );
  }
  // The iris is 56% as wide as the eye, so 8.96 for the width 16 and 6.72 for the narrower far
  // eye. It is taller than the white, and the upper lashes must be drawn afterwards to cover its
  // top.
  const eye = (x: number, y: number, width: number) => `
    <ellipse cx="${x}" cy="${y + 1}" rx="${width}" ry="11" fill="#FDF6EE"/>
    <ellipse cx="${x + 1}" cy="${y}" rx="${width * 0.56}" ry="12.5" fill="#4E342E"/>
    <circle cx="${x - 3}" cy="${y - 5}" r="3.2" fill="#FFFFFF"/>`;
  return [
    eye(-20, 127, 16),
    eye(48, 126, 12),
    ink("-40,125 -24,113 -2,118", 6.6, lashColour, { start: 0.4, end: 0.3 }),
    ink("35,117 50,112 64,122", 6, lashColour, { start: 0.3, end: 0.5 }),
    ink("-30,141 -18,143 -8,140", 2, skins[skin].shade),
  ].join("");
}

function drawMouth({ mouth = "calm" }: Pupil): string {
  if (mouth === "open") {
    const tongue = area("8,184 20,181 34,181 30,196 12,196", "#C9645C");
    const look = { fill: "#FFF8F1", line: lipColour, lineWidth: 2.6, inside: tongue };
    return shape("6,174* 20,177 35,172* 31,187 20,191 11,186", look);
  }
  // y points down, so corners with smaller values curve the mouth upward. A smile lifts them 7 to
  // 8 units above the middle, a calm mouth only 3 to 4.
  const line = mouth === "smile" ? "7,173 20,180 33,172" : "7,177 20,180 33,176";
  return ink(line, 3.4, lipColour, { start: 0.3, end: 0.3 });
}
