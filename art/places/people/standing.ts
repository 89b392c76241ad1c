import { area, ink } from "../../lib/svg";
import { drawBentArm } from "./arms";
import { drawChest, drawShirtBack } from "./body";
import { drawFaceHead } from "./faceHead";
import { drawHeadFromBehind } from "./headFromBehind";
import { clothInks, drawInked } from "./inks";
import { isGirl, type Pupil } from "./Pupil";
import { drawSideHead } from "./sideHead";

/** Distance from the top of the head to the soles, in units of the drawing. */
export const SOLES = 1290;

/** Draws a walking person: from the front, from behind, or from the side, walking to the right. */
export function drawStanding(pupil: Pupil, seen: "front" | "behind" | "side"): string {
  if (seen === "side") return drawStandingFromSide(pupil);
  const lower = drawLegs(pupil, { spread: 22, lifted: 56 });
  const left = drawBentArm(pupil, -106, [-140, 420], [-122, 528]);
  const right = drawBentArm(pupil, 102, [128, 424], [128, 546]);
  if (seen === "behind") {
    const { front } = drawHeadFromBehind(pupil);
    return [lower, left.lower, left.upper, right.lower, right.upper, drawShirtBack(pupil), front].join("");
  }
  const { fall, front } = drawFaceHead(pupil);
  const arms = left.upper + right.upper + left.lower + right.lower;
  return [fall, lower, arms, drawChest(pupil, "belt"), front].join("");
}

/** Draws a walking person from the side: narrower, leaning forward, with one arm in front of the body. */
function drawStandingFromSide(pupil: Pupil): string {
  const { fall, front } = drawSideHead(pupil);
  const back = drawBentArm(pupil, -10, [-62, 410], [-70, 520]);
  const swinging = drawBentArm(pupil, 4, [-14, 420], [56, 510]);
  const narrow = (drawing: string) => `<g transform="translate(-6 0) scale(.78 1)">${drawing}</g>`;
  const lower = drawLegs(pupil, { spread: 150, lifted: 0 });
  const body = [fall, back.upper, back.lower, narrow(lower + drawChest(pupil, "belt"))].join("");
  return `<g transform="rotate(2 0 1290)">${body}${swinging.lower}${swinging.upper}${front}</g>`;
}

/** How far each foot is moved outward, and height of the lifted foot. */
interface Step {
  readonly spread: number;
  readonly lifted: number;
}

/** Draws legs with trousers or a long skirt, and shoes. */
export function drawLegs(pupil: Pupil, { spread, lifted }: Step): string {
  const cloth = clothInks[pupil.lower ?? "grey"];
  const shoe = (x: number, up: number) =>
    `<g transform="translate(${x} ${-up})">${area("-34,1258 -6,1230 26,1250 56,1274 50,1290* -36,1290*", "#3A3547")}</g>`;
  if (isGirl(pupil)) {
    const hem = 88 + spread * 0.4;
    const folds = [-50, 0, 46].map((x) => ink(`${x * 1.5},1230 ${x},900 ${x * 0.7},640`, 9, cloth.shade));
    const skirt = `-92,590 -112,700 ${-hem - 16},1222* 0,1250 ${hem + 16},1236* 112,700 92,590`;
    return (
      shoe(-spread * 0.6 - 16, lifted * 0.4) +
      shoe(spread * 0.6 + 10, 0) +
      drawInked(skirt, cloth, folds.join(""))
    );
  }
  const leg = (side: -1 | 1, up: number, inside = "") => {
    const [hip, foot] = [side * 40, side * (24 + spread)];
    const outline = `${hip - 56},590* ${hip + 56},590* ${hip + 52},800 ${foot + 38},${1256 - up}* ${foot - 36},${1256 - up}*
      ${hip - 44},800`;
    return drawInked(outline, cloth, inside);
  };
  const shadow = area("-220,590 160,590 160,1290 -220,1290", cloth.shade, 'opacity=".7"');
  return shoe(-24 - spread, lifted) + shoe(24 + spread, 0) + leg(-1, lifted, shadow) + leg(1, 0);
}
