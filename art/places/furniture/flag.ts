import { area, ink, shape } from "../../lib/svg";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";

const red = "#D8433A";
const white = "#FFFDF8";
const line = "#8A4A4A";

/** Adds the Indonesian flag in a light wind. The origin is the top of the flagpole; `width` is in metres. */
export function addWavingFlag(pole: Model, width: number): void {
  const edge = (y: number) => `0,${y}* 34,${y + 5} 72,${y - 3} 110,${y + 6} 146,${y + 2}*`;
  const back = (y: number) => `146,${y + 2}* 110,${y + 6} 72,${y - 3} 34,${y + 5} 0,${y}*`;
  const folds = [
    ink("52,0 44,50 50,104", 13, "#6A4A78", { start: 0.6, end: 0.6 }, 'opacity=".2"'),
    ink("126,0 120,50 126,110", 12, "#6A4A78", { start: 0.6, end: 0.6 }, 'opacity=".18"'),
    ink("88,0 82,50 88,104", 9, "#FFFFFF", { start: 0.6, end: 0.6 }, 'opacity=".25"'),
  ];
  const cloth = shape(`${edge(6)} ${back(100)}`, {
    fill: white,
    line,
    lineWidth: 1.4,
    inside: area(`${edge(0)} ${back(53)}`, red) + folds.join(""),
  });
  const picture = drawing(150, 112, cloth, 2);
  const height = (width * 112) / 150;
  pole.board([width / 2, -height, 0], [width, height], surface(white, { picture, crisp: true }));
}

/** Adds the Indonesian flag without wind. The origin is the top of the flagpole; `height` is in metres. */
export function addHangingFlag(pole: Model, height: number): void {
  const cloth = shape("4,4* 26,8 42,20 52,40* 50,120 54,168* 44,176 36,166 28,180 18,170 8,178 3,170*", {
    fill: white,
    line,
    lineWidth: 1.6,
    inside: [
      area("0,0 60,0 60,104 44,98 30,104 16,96 0,100", red),
      ink("16,8 20,90 17,180", 8, "#6A4A78", { start: 0.4, end: 0.8 }, 'opacity=".28"'),
      ink("34,16 38,100 36,180", 7, "#6A4A78", { start: 0.4, end: 0.8 }, 'opacity=".24"'),
    ].join(""),
  });
  const picture = drawing(60, 184, cloth, 2);
  const width = (height * 60) / 184;
  pole.board([width / 2, -height, 0], [width, height], surface(white, { picture, crisp: true }));
}
