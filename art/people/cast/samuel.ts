import { drawSchoolShirt } from "../clothes";
import { cloths, hairColours, skins } from "../materials";
import type { Person } from "../Person";
import { drawGlasses, drawHeadphones } from "../things";

/** Samuel: a broad, gentle boy with headphones around his neck. */
export const samuel: Person = {
  skin: skins.deep,
  headTilt: 2,
  mirrored: true,
  build: { shoulders: 1.12, waist: 1.2, hips: 1.14, arms: 1.14 },
  face: {
    jaw: 8,
    chin: -1,
    cheeks: 5,
    eyes: { iris: "#4E3626", height: 22 },
    brows: { thickness: 5.4, lower: -3 },
    mouth: "soft",
    glasses: drawGlasses(126),
  },
  hair: {
    colour: hairColours.black,
    front: `
      -64,126* -62,94*-2 -56,70*-3 -36,62*-6 -14,56*-6 8,54*-6 30,58*-6 50,68*-5 62,86*-4 70,118*-2
      84,92*-6 90,64*-7 86,34*-8 72,8*-8 50,-14*-8 22,-26*-8 -10,-28*-8 -40,-20*-8 -66,-2*-8 -84,24*-8
      -92,54*-8 -90,84*-7 -78,112*-7`,
    back: "-70,90 -84,130 -70,152 -40,150 40,150 66,142 78,110 60,60 -50,60",
    gaps: [],
    strands: [
      "-67,39 -58,29 -49,37",
      "-39,15 -30,5 -21,13",
      "-7,9 2,-1 11,7",
      "25,15 34,5 43,13",
      "51,41 60,31 69,39",
      "-53,57 -44,47 -35,55",
      "-23,39 -14,29 -5,37",
      "9,37 18,27 27,35",
      "35,55 44,45 53,53",
      "-79,75 -70,65 -61,73",
    ],
  },
  outfit: {
    top: cloths.shirt,
    lower: cloths.grey,
    front: drawSchoolShirt({ mirrored: true }),
    over: drawHeadphones(),
  },
  nearArm: { elbow: [-144, 484], wrist: [-134, 630], hand: { pose: "rest", angle: -4 } },
  farArm: { elbow: [134, 480], wrist: [126, 626], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};
