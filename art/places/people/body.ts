import { area, ink, shape } from "../../lib/svg";
import { drawBentArm } from "./arms";
import { poses } from "./hands";
import { clothInks, drawInked, type Ink, skins } from "./inks";
import type { Pupil } from "./Pupil";

/**
 * Draws the upper body of a person behind a table. The forearms are returned separately as `arms`, because they cover
 * the head and the chest.
 */
export function drawSittingBody(pupil: Pupil): { body: string; arms: string } {
  const { arms, front } = poses[pupil.hands ?? "folded"](pupil);
  return { body: arms.map(({ upper }) => upper).join("") + drawChest(pupil, "table"), arms: front };
}

/** Lower edges of a shirt: straight at the edge of a table, or with folds above a belt. */
const hems = {
  table: "-108,470* 110,470*",
  belt: "-104,540 -112,606* -56,616 0,610 58,617 110,606* 102,540",
};

/** Draws neck, shirt and collar from the front. */
export function drawChest(pupil: Pupil, hem: keyof typeof hems): string {
  const { shirt } = clothInks;
  const skin = skins[pupil.skin ?? "tan"];
  const chest = `-44,230* -80,246 -112,262 -124,300 -112,380 ${hems[hem]} 112,380 116,300 102,262 82,246 52,230* 4,286*`;
  const folds = [
    area("120,290 84,330 74,400 72,480 130,480", shirt.shade, 'opacity=".8"'),
    ink("-80,614 -60,574 -66,530", 10, shirt.shade),
    ink("60,614 44,570 56,520", 10, shirt.shade),
    ink("-112,330 -84,350 -60,352", 9, shirt.shade, { start: 1, end: 0, peak: 0.1 }),
  ];
  const chinShadow = area("-40,150 -34,206 0,224 38,204 40,150", skin.shade);
  return [
    drawInked("-33,150 -32,206 -44,240* 4,286* 52,240* 34,206 32,170", skin, chinShadow),
    drawInked(chest, shirt, folds.join("")),
    pupil.apron ? "" : tieAndPocket,
    pupil.jacket ? drawOpenJacket(clothInks[pupil.jacket]) : "",
    drawInked("-42,214* -56,236 -48,262 -26,300* 4,284* -20,258 -34,226", shirt),
    drawInked("48,214* 62,236 58,262 38,300* 6,284* 28,258 40,226", shirt),
    pupil.apron ? drawApron(clothInks[pupil.apron]) : "",
  ].join("");
}

/** Draws the upper part of an apron: two straps and a pocket. */
const drawApron = (cloth: Ink): string =>
  [
    ink("-72,248 -64,290 -56,346", 13, cloth.shade, { start: 1, end: 1 }),
    ink("72,248 66,290 60,346", 13, cloth.shade, { start: 1, end: 1 }),
    drawInked("-64,336* 68,336* 78,420 112,470 108,606* -108,606* -106,470 -74,420", cloth),
    drawInked("-48,470* 52,470* 50,540 -46,540", { ...cloth, base: cloth.shade }),
  ].join("");

const tieAndPocket =
  area("-5,284* 17,284* 14,306* 26,430 14,472* -2,430 0,306*", clothInks.grey.shade) +
  shape("52,352* 88,350* 88,392 70,404 52,392*", {
    fill: clothInks.shirt.base,
    line: clothInks.shirt.line,
    lineWidth: 2.2,
    inside: area("62,362 78,362 78,380 70,386 62,380", "#8A5A3C"),
  });

/** Draws the two sides of an open jacket. */
const drawOpenJacket = (jacket: Ink): string =>
  drawInked("-50,228* -86,246 -116,262 -130,300 -114,380 -112,604* -44,604* -34,330 -46,262", jacket) +
  drawInked("58,228* 88,246 106,262 120,300 114,380 112,604* 60,604* 52,330 60,262", jacket);

/** Draws the back and the seat of a person who sits with the elbows on a table. */
export function drawSittingBack(pupil: Pupil): string {
  const { grey } = clothInks;
  const elbows = [-1, 1].map((side) => {
    const { upper, lower } = drawBentArm(pupil, side * 106, [side * 148, 410], [side * 90, 432]);
    return lower + upper;
  });
  const shadow = area("-130,596 130,596 120,634 0,644 -120,634", grey.shade);
  const seat = drawInked("-96,596 -120,640 -126,690 -112,716* 112,716* 126,690 120,640 96,596", grey, shadow);
  return elbows.join("") + seat + drawShirtBack(pupil);
}

/** Draws neck and shirt from behind. */
export function drawShirtBack(pupil: Pupil): string {
  const skin = skins[pupil.skin ?? "tan"];
  const top = clothInks[pupil.jacket ?? "shirt"];
  const back = `-42,224* -82,244 -114,264 -124,304 -110,380 -100,460 -106,540 -114,586 -104,606* -56,616 0,610 58,617
    104,606* 114,586 106,540 100,460 110,380 124,304 114,264 82,244 42,224* 0,232`;
  const folds = [
    "-104,604 -70,570 -66,520",
    "-60,612 -40,576 -48,540",
    "20,612 14,574 30,540",
    "84,610 70,572 78,520",
    "-104,360 -80,392 -50,404",
  ].map((fold) => ink(fold, 10, top.shade, { start: 1, end: 0, peak: 0.15 }));
  const inside = [
    area("124,290 92,340 80,440 84,540 92,620 140,620 140,290", top.shade, 'opacity=".75"'),
    ink("-122,318 -60,302 0,300 60,302 122,318", 3, top.line, { start: 0.6, end: 0.6 }),
    ...folds,
  ];
  return [
    drawInked("-34,140 -32,206 -46,236* 0,244 46,236* 32,206 34,140", { ...skin, base: skin.shade }),
    drawInked(back, top, inside.join("")),
    drawInked("-44,216* -22,232 0,236 22,232 44,216* 50,240* 24,256 0,260 -24,256 -50,240*", top),
  ].join("");
}
