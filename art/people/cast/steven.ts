import { drawBag, drawBagStrap, drawSchoolShirt } from "../clothes";
import { cloths, hairColours, skins } from "../materials";
import type { Person } from "../Person";
import { drawPhone } from "../things";

/** Steven, the hero of the story, 15 years old: tired eyes, and a phone in his hand. */
export const steven: Person = {
  skin: skins.light,
  headTilt: 1,
  face: { eyes: { iris: "#70492F" }, brows: { thickness: 4.8, inner: -2 }, mouth: "flat", tired: true },
  hair: {
    colour: hairColours.ink,
    front: `
      -66,150* -62,104*-3 -55,130*-4 -44,84*6 -34,120*-6 -22,74*7 -2,118*-8 14,48*10 24,100*4 33,68*-3
      47,108*5 55,76*-4 73,138*5 83,104 88,62 81,24 60,-9 30,-27 4,-33* 1,-28*1 -30,-26 -63,-13*
      -65,-7*1 -84,22 -94,56 -108,92* -94,90*1 -104,130*-4 -88,122*1 -88,156*-4 -72,128*3`,
    back: "-70,90 -84,138 -78,176* -64,160*3 -56,188*-5 -38,160*5 40,150* 66,160*-4 76,110 60,60 -50,60",
    shine: `
      -92,62 -66,26 -28,10 16,8 58,24 88,58 78,58* 66,44*2 62,58*-2 46,34*3 38,50*-2 24,30*3 12,42*2
      2,28*-2 -14,52*3 -22,32*-2 -40,62*3 -46,44*-2 -64,80*3 -68,60*-2 -82,90*3`,
    gaps: [
      [-62, 104, 4, 0.4],
      [-44, 84, 8, 0.55],
      [-22, 74, 10, 0.6],
      [14, 48, -3, 0.8],
      [33, 68, 5, 0.5],
      [55, 76, 7, 0.5],
    ],
    strands: [
      "20,-8 -4,30 -10,64 2,92",
      "26,-4 44,22 46,60",
      "-20,-10 -62,20 -78,74",
      "0,-12 -40,16 -60,58",
      "-84,40 -92,70 -96,100",
    ],
  },
  outfit: { top: cloths.shirt, lower: cloths.grey, front: drawSchoolShirt(), held: drawPhone() },
  nearArm: { elbow: [-142, 478], wrist: [-54, 420], hand: { pose: "hold", angle: -118 } },
  farArm: { elbow: [124, 480], wrist: [116, 626], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};

/** Steven on his way to school, with a hand on the strap of his bag. */
export const stevenWithBag: Person = {
  ...steven,
  outfit: { ...steven.outfit, over: drawBagStrap() + drawBag(), held: "" },
};
