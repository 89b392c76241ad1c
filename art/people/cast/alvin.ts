import { drawSchoolShirt } from "../clothes";
import { cloths, hairColours, skins } from "../materials";
import type { Person } from "../Person";
import { drawPlaster } from "../things";

/** Alvin, Steven's brother, 13 years old: a plaster on his cheek and a hand at his tie. */
export const alvin: Person = {
  skin: skins.light,
  headTilt: 4,
  size: 0.88,
  shortNeck: 9,
  build: { shoulders: 0.86, waist: 0.9, hips: 0.92, arms: 0.9 },
  face: {
    jaw: 1,
    chin: -6,
    cheeks: 2,
    eyes: { iris: "#70492F", height: 27 },
    brows: { thickness: 4, inner: -4, outer: 1 },
    mouth: "sad",
    marks: drawPlaster(),
  },
  hair: {
    colour: hairColours.ink,
    front: `
      -66,140* -62,100*-2 -54,116*-3 -44,84*4 -30,108*-4 -18,74*5 -4,106*-4 6,72*4 20,104*-3 30,70*4
      44,102*-2 54,78*3 71,130*2 81,100 87,62 80,22 58,-8 26,-24 14,-40* 0,-26*-4 -40,-18 -74,10
      -90,50 -92,90 -84,122* -76,108*-2`,
    back: "-70,90 -84,138 -78,170* -64,156*3 -56,182*-5 -38,160*5 40,150* 66,156*-4 76,110 60,60 -50,60",
    shine: `
      -92,62 -66,26 -28,10 16,8 58,24 88,58 78,58* 66,44*2 62,58*-2 46,34*3 38,50*-2 24,30*3 12,42*2
      2,28*-2 -14,52*3 -22,32*-2 -40,62*3 -46,44*-2 -64,80*3 -68,60*-2 -82,90*3`,
    gaps: [
      [-44, 84, 6, 0.5],
      [-18, 74, 6, 0.6],
      [6, 72, 2, 0.7],
      [30, 70, 4, 0.5],
      [54, 78, 7, 0.5],
    ],
    strands: [],
  },
  outfit: {
    top: cloths.shirt,
    lower: cloths.navy,
    front: drawSchoolShirt({ tieCloth: cloths.navy }),
  },
  nearArm: { elbow: [-132, 482], wrist: [-34, 430], hand: { pose: "hold", angle: -122 } },
  farArm: { elbow: [108, 478], wrist: [102, 616], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};
