import { drawSchoolShirt } from "../clothes";
import { cloths, hairColours, skins } from "../materials";
import type { Person } from "../Person";

/** Julius: he wants applause for his jokes. He grins and raises a finger. */
export const julius: Person = {
  skin: skins.light,
  headTilt: -3,
  lean: 1.2,
  face: {
    jaw: 3,
    chin: 2,
    eyes: { iris: "#7A5A36", height: 24 },
    brows: { thickness: 5.4, inner: 1, outer: 1, lower: -5 },
    mouth: "grin",
    blush: 0.24,
  },
  hair: {
    colour: hairColours.auburn,
    crown: [6, -6],
    front: `
      -64,136* -63,92*-2 -57,70*-2 -48,62*2 -40,68*2 -26,48*3 -14,58*3 4,40*3 18,54*3 34,44*2 48,60*2
      56,56*2 62,80*-2 71,122*3 79,92 84,54 82,28* 106,0*4 62,-14*-7 80,-44*5 28,-30*-9 38,-62*5
      -14,-34*-10 -12,-58*4 -54,-18*-8 -68,-34*3 -82,16*-6 -91,56 -86,96 -80,122* -72,110*2`,
    back: "-70,90 -84,138 -78,170* -64,156*3 -56,182*-5 -38,160*5 40,150* 66,156*-4 76,110 60,60 -50,60",
    shine: `
      -90,44 -70,10 -30,-10 16,-14 58,0 84,34 72,36* 60,20*2 50,38*-2 38,8*3 26,30*-2 12,4*3 -4,30*2
      -16,6*-2 -32,38*3 -40,14*-2 -58,52*3 -66,30*-2 -80,66*3`,
    gaps: [
      [-48, 62, 6, 0.5],
      [-26, 48, 5, 0.6],
      [4, 40, -4, 0.6],
      [34, 44, 6, 0.5],
    ],
    strands: [
      "62,-14 44,4 36,26",
      "28,-30 18,-6 14,18",
      "-14,-34 -18,-8 -16,22",
      "-54,-18 -48,6 -44,34",
      "82,28 72,34 64,50",
    ],
  },
  outfit: { top: cloths.shirt, lower: cloths.grey, front: drawSchoolShirt() },
  nearArm: { elbow: [-156, 454], wrist: [-168, 338], hand: { pose: "point", angle: 174, thumbLeft: true } },
  farArm: { elbow: [124, 480], wrist: [116, 626], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};
