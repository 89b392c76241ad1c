import { drawButtonEdge, drawCollar, drawTie } from "../clothes";
import { cloths, hairColours, skins } from "../materials";
import type { Person } from "../Person";
import { drawFolder } from "../things";

/** Keira: long hair, a cardigan, and a folder against her chest. */
export const keira: Person = {
  skin: skins.light,
  headTilt: -3,
  build: { shoulders: 0.87, waist: 0.82, hips: 0.98, arms: 0.86 },
  face: {
    jaw: -3,
    chin: -4,
    eyes: { iris: "#5E6F52", height: 29, lashes: 4.6, flick: 2.4, tilt: 0.5 },
    brows: { thickness: 3.2, inner: -1, lower: -3 },
    mouth: "soft",
    blush: 0.32,
  },
  hair: {
    colour: hairColours.auburn,
    tipsAt: 240,
    front: `
      -64,250* -66,170 -61,104* -50,120*-3 -40,86*4 -24,110*-4 -10,78*4 6,108*-4 18,76*4 32,106*-3
      44,78*4 56,104*-2 62,96*2 74,180 68,240* 84,180 92,110 88,62 80,20 58,-9 24,-25 -14,-27 -50,-13
      -78,14 -93,56 -100,120 -104,190 -98,270* -86,250*2 -78,282*-5`,
    back: `
      -60,60 -100,140 -108,220 -100,322* -84,304*3 -70,340*-5 -48,300*5 52,290* 84,316*-6 96,200
      84,100 60,60`,
    shine: `
      -92,62 -66,26 -28,10 16,8 58,24 88,58 78,58* 66,44*2 62,58*-2 46,34*3 38,50*-2 24,30*3 12,42*2
      2,28*-2 -14,52*3 -22,32*-2 -40,62*3 -46,44*-2 -64,80*3 -68,60*-2 -82,90*3`,
    gaps: [
      [-61, 104, 5, 0.4],
      [-40, 86, 7, 0.55],
      [-10, 78, 4, 0.6],
      [18, 76, -2, 0.65],
      [44, 78, 6, 0.55],
    ],
    strands: ["-82,60 -92,130 -90,220", "-74,80 -80,150 -76,230", "80,60 84,120 78,190"],
  },
  outfit: {
    top: cloths.shirt,
    jacket: { base: "#8C83BE", shade: "#665D98", line: "#403A66", opening: 16 },
    lower: cloths.grey,
    skirt: true,
    chest: true,
    front: drawButtonEdge() + drawTie() + drawCollar(),
    held: drawFolder(),
  },
  nearArm: { elbow: [-130, 500], wrist: [-40, 456], hand: { pose: "flat", angle: -96 } },
  farArm: { elbow: [114, 482], wrist: [108, 604], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};
