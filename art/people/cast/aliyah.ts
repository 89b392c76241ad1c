import { ink } from "../../lib/svg";
import { drawButtonEdge, drawCollar, drawTie } from "../clothes";
import { cloths, hairColours, skins } from "../materials";
import type { Person } from "../Person";

/** Aliyah: a lively swimmer who likes to tease. She wears a track jacket over the school uniform, a hand on her hip. */
export const aliyah: Person = {
  skin: skins.tan,
  headTilt: 2,
  lean: 1.4,
  mirrored: true,
  build: { shoulders: 0.9, waist: 0.84, hips: 0.98, arms: 0.88 },
  face: {
    jaw: -2,
    chin: -3,
    eyes: { iris: "#8A5A2E", height: 28, lashes: 4.8, flick: 3, tilt: 2 },
    brows: { thickness: 3.8, inner: 1.5, outer: -1, lower: -2 },
    mouth: "smirk",
    blush: 0.3,
  },
  hair: {
    colour: hairColours.brown,
    tipsAt: 180,
    front: `
      -60,182* -62,108*-5 -52,124*-3 -36,82*5 -16,114*-7 10,50*9 36,102*4 50,72*-4 71,164*6 84,124
      89,70 81,22 58,-9 24,-25 -14,-27 -50,-13 -78,14 -93,56 -100,106 -109,152* -96,146*1 -97,184*-4
      -82,166*1 -78,198*-4 -66,170*3`,
    back: "-70,90 -92,150 -86,190* -70,180*4 -62,208*-5 -38,180*5 44,170* 70,192*-4 82,110 60,60 -50,60",
    shine: `
      -94,66 -68,28 -28,10 16,8 60,24 89,60 80,62* 68,46*2 62,62*-2 46,34*3 36,54*-2 24,30*3 10,44*2
      0,28*-2 -18,56*3 -24,34*-2 -44,66*3 -48,46*-2 -68,88*3 -72,62*-2 -86,98*3`,
    gaps: [
      [-62, 108, 5, 0.4],
      [-36, 82, 9, 0.6],
      [10, 50, -3, 0.8],
      [50, 72, 7, 0.55],
    ],
    strands: [
      "18,-10 -10,30 -22,66 -18,96",
      "24,-6 40,26 44,70",
      "-16,-12 -62,24 -84,90",
      "-80,60 -86,110 -82,150",
      "78,60 78,100 74,140",
    ],
    ornament:
      ink("54,64 70,72", 6, "#F2C14E", { start: 0.9, end: 0.9 }) +
      ink("53,73 69,81", 6, "#F2C14E", { start: 0.9, end: 0.9 }),
  },
  outfit: {
    top: cloths.shirt,
    jacket: {
      base: "#2E9A96",
      shade: "#1F7279",
      line: "#154A52",
      stripes: "#FDF6EA",
      cuffs: "#FDF6EA",
      opening: 14,
    },
    lower: cloths.grey,
    skirt: true,
    chest: true,
    front: drawButtonEdge() + drawTie() + drawCollar(),
  },
  nearArm: { elbow: [-150, 454], wrist: [-112, 554], hand: { pose: "flat", angle: -44 } },
  farArm: { elbow: [120, 480], wrist: [112, 604], hand: { pose: "rest", angle: 6, thumbLeft: true } },
};
