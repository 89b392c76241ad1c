import { text } from "../../lib/lettering";
import { area, ink, type ShapeLook, shape } from "../../lib/svg";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { paints, surface } from "../model/materials";

/** A shirt with short sleeves. `front` is the SVG of the details on its front. */
interface Shirt {
  readonly cloth: ShapeLook;
  readonly shade: string;
  readonly front: string;
}

const white = { fill: "#FDFBF7", line: "#7F7D98", lineWidth: 1.4 };
const red = { fill: "#D9573F", line: "#7A2C26", lineWidth: 1.4 };

/** The shirt of the school uniform, with a tie. */
export const schoolShirt: Shirt = {
  cloth: white,
  shade: "#D3D2E2",
  front: [
    area("-4,36* 4,36* 9,94 0,104* -9,94", "#5A6486"),
    shape("14,62* 30,62* 30,80 22,84 14,80", white),
    shape("-14,20* -20,34 -9,46* 0,34* 9,46* 20,34 14,20* 0,28", white),
  ].join(""),
};

/** A football shirt. */
export const jersey: Shirt = {
  cloth: red,
  shade: "#B43F30",
  front:
    text("7", 0, 112, 62, "#FFF6E2", { face: "textBold", anchor: 0.5 }) +
    ink("-15,21 -8,33 0,36 8,33 15,21", 5, "#FFF6E2", { start: 1, end: 1 }),
};

/** Adds a shirt on a hanger. The origin is the hook on which the hanger hangs. */
export function addShirtOnHook(hook: Model, { cloth, shade, front }: Shirt): void {
  const folds = [
    ink("-26,148 -22,110 -26,70", 7, shade, { start: 1, end: 0, peak: 0.1 }),
    ink("20,148 16,112 22,64", 7, shade, { start: 1, end: 0, peak: 0.1 }),
    area("30,40 26,90 30,160 50,160 50,40", shade),
  ];
  const content = [
    `<path d="M0 4q7 3 3 9q-3 3 -3 7M-42 36L0 19L42 36" fill="none" stroke="#A26C42" stroke-width="4" stroke-linecap="round"/>`,
    shape("-36,30 -58,44 -76,78* -56,90* -34,58", {
      ...cloth,
      inside: ink("-60,84 -52,64 -40,50", 6, shade),
    }),
    shape("36,30 58,44 76,78* 56,90* 34,58", {
      ...cloth,
      inside: area("40,40 60,50 80,80 56,94 44,70", shade),
    }),
    shape("-14,22* -38,30 -42,60 -40,148* 0,152 40,148* 42,60 38,30 14,22* 0,34", {
      ...cloth,
      inside: folds.join(""),
    }),
    front,
  ].join("");
  const picture = drawing(160, 160, `<g transform="translate(80 0)">${content}</g>`, 3);
  hook.ball([0, 0, 0.01], 0.014, paints.brass);
  hook.board([0, -0.7, -0.03], [0.72, 0.72], surface(cloth.fill, { picture, crisp: true }));
}
