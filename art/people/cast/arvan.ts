import { drawButtonEdge, drawCollar } from "../clothes";
import { cloths, hairColours, skins } from "../materials";
import type { Person } from "../Person";
import { drawBook } from "../things";

/** Arvan: a quiet boy who always has a book with him. */
export const arvan: Person = {
  skin: skins.light,
  headTilt: -1,
  mirrored: true,
  build: { shoulders: 0.98, waist: 0.94, hips: 0.96 },
  face: {
    jaw: -2,
    chin: 2,
    eyes: { iris: "#5B6472", height: 21, lid: 0.34, lashes: 4.8, tilt: 1 },
    brows: { thickness: 4.2, inner: 2, outer: -1, lower: 3 },
    mouth: "flat",
    blush: 0.08,
  },
  hair: {
    colour: hairColours.black,
    crown: [-16, -14],
    tipsAt: 160,
    front: `
      -62,160* -64,110*-3 -52,138*-3 -44,84*6 -32,104*-3 -22,66*5 -2,98*-4 8,58*4 30,118*6 38,96*-2
      52,142*5 58,104*-2 72,152*5 84,112 88,64 80,20 58,-9 24,-25 -14,-27 -50,-14 -78,14 -92,54
      -96,100 -104,138* -92,132*1 -92,168*-4 -78,150*1 -74,180*-4 -66,156*3`,
    back: "-70,90 -88,140 -82,180* -68,168*3 -60,198*-5 -38,172*5 44,164* 70,178*-4 82,110 60,60 -50,60",
    shine: `
      -92,62 -66,26 -28,10 16,8 58,24 88,58 78,58* 66,44*2 62,58*-2 46,34*3 38,50*-2 24,30*3 12,42*2
      2,28*-2 -14,52*3 -22,32*-2 -40,62*3 -46,44*-2 -64,80*3 -68,60*-2 -82,90*3`,
    gaps: [
      [-64, 110, 4, 0.4],
      [-44, 84, 6, 0.5],
      [-22, 66, 3, 0.6],
      [8, 58, 6, 0.7],
      [38, 96, 12, 0.6],
      [58, 104, 14, 0.55],
    ],
    strands: ["-12,-12 30,20 44,70 42,108", "-8,-14 50,14 64,70 62,120", "-22,-12 -60,20 -78,90"],
  },
  outfit: {
    top: cloths.shirt,
    jacket: { base: "#4A4668", shade: "#343050", line: "#221F38", opening: 12 },
    lower: cloths.grey,
    front: drawButtonEdge() + drawCollar(),
    held: drawBook(),
  },
  nearArm: { elbow: [-136, 490], wrist: [-60, 452], hand: { pose: "flat", angle: -108 } },
  farArm: { elbow: [122, 480], wrist: [114, 610], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};
