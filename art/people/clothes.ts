import { mix } from "../lib/colour";
import { curvePath } from "../lib/curves";
import { area, ink, linearGradient, shape } from "../lib/svg";
import { type Cloth, cloths } from "./materials";

/** Draws the collar of a shirt, seen from the front. */
export function drawCollar(cloth: Cloth = cloths.shirt): string {
  const fill = mix(cloth.base, "#FFFFFF", 0.2);
  const near = shape("-42,228* -54,246 -48,270 -28,310* 5,291* -16,268 -34,238", {
    fill,
    line: cloth.line,
    lineWidth: 1.7,
    inside: ink("-48,260 -32,298 -26,316", 9, cloth.shade, { end: 1, peak: 1 }),
  });
  const far = shape("50,228* 60,246 56,270 40,310* 7,291* 25,268 41,238", {
    fill,
    line: cloth.line,
    lineWidth: 1.7,
    inside: ink("60,260 48,288 38,314", 13, cloth.shade, { end: 1, peak: 1 }),
  });
  return near + far;
}

export function drawTie(cloth: Cloth = cloths.tie): string {
  const blade = shape("4,318* 18,317* 35,466 22,500* 4,470", {
    fill: cloth.base,
    line: cloth.line,
    lineWidth: 1.6,
    inside: area("12,310 20,420 20,540 50,540 36,310", cloth.shade),
  });
  const knot = shape("-5,292* 19,292* 15,321* 1,321*", {
    fill: cloth.base,
    line: cloth.line,
    lineWidth: 1.6,
    inside: area("8,290 8,330 30,330 30,290", cloth.shade),
  });
  return blade + knot;
}

/** Draws the edge of a shirt with its buttons. */
export function drawButtonEdge(cloth: Cloth = cloths.shirt): string {
  const buttons = [340, 398, 456, 522, 574].map(
    (y) => `<circle cx="17" cy="${y}" r="2.4" fill="#E8E4EE" stroke="${cloth.line}" stroke-width="1"/>`,
  );
  return ink("10,300 17,450 12,612", 1.3, cloth.line, { start: 1, end: 1 }) + buttons.join("");
}

/**
 * Draws the breast pocket with the school's badge. The pocket is on the wearer's left side, also if the figure is
 * mirrored.
 */
function drawBadge(mirrored = false): string {
  const { line } = cloths.shirt;
  const pocket = shape("52,374* 88,370* 86,412* 69,421* 53,416*", { fill: "none", line, lineWidth: 1.1 });
  const shield = shape("61,380* 79,378* 78,395* 70,402* 62,397*", {
    fill: "#8C5B3E",
    line: "#5E3826",
    lineWidth: 1.1,
    inside: '<circle cx="70" cy="388" r="4.5" fill="#E9C46A"/>',
  });
  return mirrored ? `<g transform="translate(-6 0) scale(-1 1)">${pocket}${shield}</g>` : pocket + shield;
}

/** Draws the round neck of a T-shirt. */
export function drawRoundNeck(cloth: Cloth): string {
  return [
    area("-46,244* -30,262 4,276 38,262 54,244* 62,262 30,312 4,318 -24,312 -56,262", cloth.base),
    ink("-46,244 -30,262 4,277 38,262 54,244", 2, cloth.line, { start: 1, end: 1 }),
    ink("-51,249 -33,270 4,286 41,270 59,249", 1.1, cloth.line, { start: 1, end: 1 }),
  ].join("");
}

/** Draws the details of the school shirt: collar, buttons, tie and badge. */
export function drawSchoolShirt({ mirrored = false, tieCloth = cloths.tie } = {}): string {
  return drawButtonEdge() + drawBadge(mirrored) + drawTie(tieCloth) + drawCollar();
}

/** Draws the strap of a shoulder bag: from behind the near shoulder, under the collar, to the far hip. */
export function drawBagStrap(cloth: Cloth = cloths.leather): string {
  const strap =
    "-84,258* -58,245.5*1 -45,294 -27,341 -2,391 46,481 108,597* 88,607* 26,491 -22,401 -47,351 -67,302";
  const seam = (way: string) =>
    `<path d="${curvePath(way, false)}" fill="none" stroke="#D9A878" stroke-width="1.2" stroke-dasharray="5 3.4" opacity=".85"/>`;
  const shadow = { start: 1, peak: 0.1 };
  // The strap is lighter where it runs over the shoulder.
  const run = linearGradient(
    [
      { at: 0, colour: mix(cloth.base, "#FFE0B0", 0.45) },
      { at: 1, colour: cloth.base },
    ],
    -70,
    246,
    -56,
    288,
  );
  return [
    // Creases of the shirt under the weight of the bag.
    ink("-52,338 -68,356 -84,362", 8, cloths.shirt.shade, shadow),
    ink("34,470 54,478 76,470", 8, cloths.shirt.shade, shadow),
    ink("54,508 66,520 82,520", 7, cloths.shirt.shade, shadow),
    area(strap, "#4A3A66", 'opacity=".2" transform="translate(7 5)"'),
    run.definition,
    shape(strap, {
      fill: run.paint,
      line: cloth.line,
      lineWidth: 1.7,
      inside: [
        ink("-86,252 -70,300 -50,352 -25,403 23,493 86,610", 9, cloth.shade, { start: 1, end: 1 }),
        seam("-80,254 -64,301 -44,349.5 -19,399.5 29,489.5 91,605.5"),
        seam("-60,243 -48,295 -30,342.5 -5,392.5 43,482.5 105,598.5"),
      ].join(""),
    }),
    drawCollar(),
  ].join("");
}

export function drawBag(cloth: Cloth = cloths.leather): string {
  return shape("78,580* 150,590* 160,720* 74,720*", {
    fill: cloth.base,
    line: cloth.line,
    lineWidth: 1.7,
    inside: [
      area("74,600 150,608 156,660 78,656", mix(cloth.base, "#FFFFFF", 0.12)),
      ink("76,656 116,664 158,660", 3, cloth.line, { start: 1, end: 1 }),
      area("78,580 92,580 90,720 74,720", cloth.shade),
    ].join(""),
  });
}
