/*
 * Describes one person as plain data, with a polo shirt made just for him. The drawing functions
 * run once, while the module loads, so the shirt front, mug, stubble and glasses are stored as
 * finished SVG strings. `drawBody` later places the front on the torso, which takes its colours
 * from the same `polo`.
 */
import { ink } from "../../lib/svg";
import { drawCollar } from "../clothes";
import { hairColours, skins } from "../materials";
import type { Person } from "../Person";
import { drawGlasses, drawMug, drawStubble } from "../things";

/**
 * Must stay above `sebastian`, whose initialiser calls `drawPoloFront` and so reads these colours
 * during loading.
 */
const polo = { base: "#C9803C", shade: "#9E5A2E", line: "#5E3118" };

function drawPoloFront(): string {
  // The left rim of the lower button is at 14 - 2.6 = 11.4, just right of the edge line at about x
  // 10. These positions are not fitted to his broad build.
  const buttons =
    '<circle cx="13" cy="330" r="2.6" fill="#F4D9A8"/><circle cx="14" cy="362" r="2.6" fill="#F4D9A8"/>';
  const edge = ink("5,296 10,360 10,392", 2, polo.line, { start: 1, end: 1 });
  // The collar comes last, so it covers the edge line wherever the two meet.
  return edge + buttons + drawCollar({ base: "#8A4F28", shade: "#6E3C20", line: "#4A2814" });
}

/** Sebastian, the owner of the internet café: stubble, glasses in his hair, and a mug of coffee. */
export const sebastian: Person = {
  skin: skins.tan,
  mirrored: true,
  build: { shoulders: 1.16, waist: 1.24, hips: 1.14, arms: 1.16 },
  face: {
    jaw: 9,
    chin: 13,
    cheeks: 3,
    eyes: { iris: "#5A4030", height: 18, lid: 0.34, width: 0.94 },
    brows: { thickness: 7, inner: 4, outer: 1, lower: 3 },
    mouth: "flat",
    blush: 0.05,
    tired: true,
    marks: drawStubble(),
    glasses: drawGlasses(22),
  },
  hair: {
    colour: hairColours.grey,
    front: `
      -66,130* -67,92*-2 -59,72*2 -61,52*-3 -36,42*3 -8,50*-5 20,36*4 46,46*-3 60,60*3 62,86*-2 69,118*
      78,86 85,54 81,20 66,-8 50,-20* 56,-32*-3 24,-30*2 6,-44*-4 -28,-30*3 -60,-14 -82,18 -91,58 -87,92
      -78,116`,
    back: "-70,90 -80,130 -70,150 -40,150 40,150 66,140 76,110 60,60 -50,60",
    shine: `
      -90,50 -70,12 -34,-8 14,-12 56,2 86,40 74,40* 62,24*2 52,38*-2 40,10*3 26,30*-2 12,4*3 -6,34*2
      -18,6*-2 -34,36*3 -42,14*-2 -58,48*3 -66,28*-2 -80,62*3`,
    gaps: [
      [-59, 72, 5, 0.5],
      [-36, 42, 6, 0.55],
      [20, 36, -3, 0.6],
      [60, 60, 6, 0.5],
    ],
    strands: ["8,-40 -14,-2 -8,50", "-24,-30 -50,8 -61,52", "48,-20 52,10 46,46", "-84,60 -78,84 -72,112"],
  },
  outfit: {
    top: polo,
    lower: { base: "#5A5868", shade: "#444253", line: "#2A2936" },
    front: drawPoloFront(),
    held: drawMug(),
  },
  nearArm: { elbow: [-160, 488], wrist: [-80, 426], hand: { pose: "hold", angle: -112 } },
  farArm: { elbow: [142, 484], wrist: [132, 632], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};
