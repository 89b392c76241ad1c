/*
 * Describes one person as plain data, together with two things that only she has: a blouse and a
 * ponytail. The blouse colours serve both the torso and the round neck, so the two match. The
 * ponytail is drawn once, while the module loads, and kept as a string in the hair data, apart
 * from the outlines of the other hair.
 */
import { area, ink, shape } from "../../lib/svg";
import { drawRoundNeck } from "../clothes";
import { hairColours, skins } from "../materials";
import type { Person } from "../Person";
import { drawMeasuringTape } from "../things";

/**
 * Must stay above `shinta`, whose initialiser reads it during loading.
 */
const blouse = { base: "#FBF0DF", shade: "#E3CDB8", line: "#8A6B5C" };

/** Draws the ponytail that hangs over her shoulder. */
function drawPonytail(): string {
  // The same colours as in her hair data below; change both together, or the ponytail no longer
  // matches her head.
  const { base, shade, line, shine } = hairColours.brown;
  // The shade lies along the right side and the shine along the left, in keeping with light from
  // the upper left.
  const hair = shape("-40,180 -66,200 -82,244 -84,300 -66,352 -44,392* -40,340 -36,290 -38,240 -26,200", {
    fill: base,
    line,
    lineWidth: 1.9,
    inside:
      area("-46,190 -52,250 -54,320 -42,400 -20,300 -20,190", shade) +
      ink("-62,214 -72,270 -66,330", 6, shine, {}, 'opacity=".5"'),
  });
  // The hair tie is added after the hair so that it lies across it. Its colour repeats the base of
  // her jacket as a separate literal, so a new jacket colour does not reach it.
  return hair + ink("-60,220 -48,226 -34,222", 9, "#C98A86", { start: 0.9, end: 0.9 });
}

/** Shinta, the mother of Steven and Alvin: she sews at home and wears a measuring tape around her neck. */
export const shinta: Person = {
  skin: skins.light,
  headTilt: 3,
  mirrored: true,
  build: { shoulders: 0.88, waist: 0.86, arms: 0.88 },
  face: {
    jaw: -1,
    chin: 3,
    eyes: { iris: "#6A4636", height: 22, lid: 0.38, lashes: 4.4, flick: 2, tilt: -1.5 },
    brows: { thickness: 3.2, inner: -4, outer: 2 },
    mouth: "sad",
    blush: 0.14,
    tired: true,
  },
  hair: {
    colour: hairColours.brown,
    crown: [14, -16],
    tipsAt: 150,
    front: `
      -64,134* -58,96*1 16,14*-15 58,92*-12 70,132*-1 80,100 86,62 79,22 58,-7 26,-22 -14,-24 -50,-11
      -78,16 -91,58 -88,104 -76,130`,
    back: "-60,60 -90,110 -88,160 -66,196 -30,206 40,170 66,140 76,100 50,60",
    shine: `
      -92,66 -68,26 -30,8 14,4 58,20 88,56 80,62* 62,44*2 52,58*-2 36,32*3 22,20* 6,20* -10,44*2
      -18,28*-2 -38,62*3 -44,42*-2 -62,80*3 -68,56*-2 -84,94*3`,
    gaps: [[16, 14, -2, 0.8]],
    strands: [
      "12,-4 -24,28 -50,76 -60,112",
      "6,-12 -44,16 -72,66 -74,116",
      "20,0 48,28 64,76",
      "24,-10 62,20 76,70",
      "-58,96 -50,112 -56,150 -50,172",
    ],
    behindEar: drawPonytail(),
  },
  outfit: {
    top: blouse,
    jacket: { base: "#C98A86", shade: "#A4656A", line: "#6B3C46", opening: 16 },
    lower: { base: "#6E5A66", shade: "#54434F", line: "#3A2C38" },
    skirt: true,
    belt: false,
    chest: true,
    front: drawRoundNeck(blouse),
    over: drawMeasuringTape(),
  },
  nearArm: { elbow: [-136, 494], wrist: [-46, 452], hand: { pose: "flat", angle: -134 } },
  farArm: { elbow: [114, 482], wrist: [106, 606], hand: { pose: "rest", angle: 6, thumbLeft: true } },
};
