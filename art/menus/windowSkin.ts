import type { Size } from "../../game/geometry";
import { blur, linearGradient } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { inset, kawung, paper, rectangle } from "./paper";
import { smallPictureJob } from "./smallPictureJob";

// Parts of the windows that are built into the engine. The windows are dark, because their texts are white. The engine
// draws a window in three layers: a repeated tile, a stretched gradient, and a frame with square corners.
const plum = { light: "#6B3F55", middle: paper.heading, dark: "#4A283B" };
const gold = "#E5B97C";

/** Area that the window covers in the pictures of its shadow and its glow. */
const field = { x: 16, y: 16, width: 32, height: 32 };

function drawOuterGlow(colour: string, opacity: number, spread: number): string {
  const soft = blur(spread);
  const reach = { ...inset(field, -5), y: field.y - 4 };
  return `${soft.definition}
    <mask id="around"><rect width="64" height="64" fill="#FFFFFF"/>${rectangle(field, 0, 'fill="#000000"')}</mask>
    <g mask="url(#around)">${rectangle(reach, 9, `fill="${colour}" opacity="${opacity}" ${soft.use}`)}</g>`;
}

/** Draws the warm glow around and inside a touched window. The engine draws the window's text over the glow. */
function drawSelectionGlow(): string {
  const soft = blur(3);
  const edges = rectangle(
    inset(field, 1),
    0,
    `fill="none" stroke="${paper.sun}" stroke-width="12" ${soft.use}`,
  );
  return `${drawOuterGlow(paper.sun, 1, 4)}${soft.definition}
    <clipPath id="field">${rectangle(field, 0, "")}</clipPath><g clip-path="url(#field)">${edges}</g>`;
}

function drawWindowTile(): string {
  const petals = kawung(64, paper.low, 0.07);
  return `${petals.definition}<rect width="64" height="64" fill="${plum.middle}"/><rect width="64" height="64" fill="${petals.paint}"/>`;
}

function drawWindowGradient(): string {
  const run = linearGradient(
    [
      { at: 0, colour: plum.light, opacity: 0.75 },
      { at: 0.5, colour: plum.middle, opacity: 0.25 },
      { at: 1, colour: plum.dark, opacity: 0.8 },
    ],
    0,
    0,
    0,
    128,
  );
  return `${run.definition}<rect width="256" height="128" fill="${run.paint}"/>`;
}

/** Draws a narrow frame of paper. Its inner corners are only slightly round, because its outer corners are square. */
function drawWindowFrame(): string {
  const whole = { x: 0, y: 0, width: 48, height: 48 };
  const run = linearGradient(
    [
      { at: 0.42, colour: paper.light },
      { at: 0.58, colour: paper.low },
    ],
    0,
    0,
    0,
    48,
  );
  const hole = `<mask id="hole">${rectangle(whole, 0, 'fill="#FFFFFF"')}${rectangle(inset(whole, 6), 2, 'fill="#000000"')}</mask>`;
  return [
    run.definition,
    hole,
    rectangle(whole, 0, `fill="${run.paint}" mask="url(#hole)"`),
    rectangle(inset(whole, 0.6), 0, `fill="none" stroke="${paper.edge}" stroke-width="1.2"`),
    rectangle(inset(whole, 5.6), 2.4, `fill="none" stroke="${paper.edge}" stroke-width="1.2"`),
  ].join("");
}

/** Draws a diamond with round corners in the centre of a square picture. */
function drawDiamond(canvas: number, width: number, isOn: boolean): string {
  const middle = canvas / 2;
  const side = width / Math.SQRT2;
  const place = { x: middle - side / 2, y: middle - side / 2, width: side, height: side };
  const turned = `transform="rotate(45 ${middle} ${middle})"`;
  const [fill, edge] = isOn ? ["#2E8F8A", "#FFFFFF"] : [paper.light, paper.edge];
  const heart = rectangle(
    { x: middle - side * 0.18, y: middle - side * 0.18, width: side * 0.36, height: side * 0.36 },
    side * 0.06,
    `fill="#FFFFFF" ${turned}`,
  );
  return (
    rectangle(place, side * 0.16, `fill="${fill}" stroke="${edge}" stroke-width="${side * 0.07}" ${turned}`) +
    (isOn ? heart : "")
  );
}

function drawEntryBox(): string {
  const run = linearGradient(
    [
      { at: 0, colour: paper.white },
      { at: 1, colour: paper.low },
    ],
    0,
    0,
    0,
    110,
  );
  const place = { x: 2, y: 2, width: 96, height: 106 };
  return `${run.definition}${rectangle(place, 12, `fill="${run.paint}" stroke="${paper.edge}" stroke-width="3"`)}`;
}

function drawScrollThumb(): string {
  return rectangle(
    { x: 1, y: 1, width: 13, height: 13 },
    6.5,
    `fill="${gold}" stroke="#8A5E34" stroke-width="1.4"`,
  );
}

/** Draws the placeholder of a locked gallery picture. */
function drawLockedPicture(): string {
  const petals = kawung(41, paper.edge, 0.22);
  const padlock = "M-15 -3H15V19H-15ZM-9 -4V-12A9 9 0 0 1 9 -12V-4M0 5V11";
  const line = `fill="none" stroke="${paper.text}" stroke-width="4.4" stroke-linecap="round" stroke-linejoin="round"`;
  return `${petals.definition}<rect width="165" height="124" fill="#EFE0C6"/><rect width="165" height="124" fill="${petals.paint}"/>
    <circle cx="82.5" cy="62" r="35" fill="${paper.light}"/><path d="${padlock}" transform="translate(82.5 60)" ${line}/>`;
}

/** Draws the 30 frames of the message caret, which moves up and down once. */
function drawCaret(): string {
  const cells = Array.from({ length: 30 }, (_, i) => {
    const x = i * 32 + 16;
    const y = 20 + 3 * Math.sin((i / 30) * 2 * Math.PI);
    return `<path d="M${x - 6} ${y - 6}Q${x} ${y - 9} ${x + 6} ${y - 6}L${x} ${y + 8}Z" fill="${paper.coral}" stroke="#B5432A" stroke-width="1.2" stroke-linejoin="round"/>`;
  });
  return cells.join("");
}

const square = (side: number): Size => ({ width: side, height: side });
const pictureJob = (name: string, size: Size, draw: () => string) =>
  smallPictureJob("art/menus/windowSkin.ts", `Pictures/${name}`, size, draw);

export const windowSkinJobs: readonly PictureJob[] = [
  pictureJob("skin-frame", square(48), drawWindowFrame),
  pictureJob("skin-tile", square(64), drawWindowTile),
  pictureJob("skin-stretch", { width: 256, height: 128 }, drawWindowGradient),
  pictureJob("dropshadow", square(64), () => drawOuterGlow(paper.shadow, 0.5, 4)),
  pictureJob("selection", square(64), drawSelectionGlow),
  pictureJob("scrollbar", square(15), drawScrollThumb),
  pictureJob("m-diamond-large-off", square(78), () => drawDiamond(78, 54, false)),
  pictureJob("m-diamond-large-on", square(78), () => drawDiamond(78, 54, true)),
  pictureJob("m-diamond-small-off", square(78), () => drawDiamond(78, 22, false)),
  pictureJob("m-diamond-small-on", square(78), () => drawDiamond(78, 22, true)),
  pictureJob("msg-diamond-small-off", square(39), () => drawDiamond(39, 30, false)),
  pictureJob("msg-diamond-small-on", square(39), () => drawDiamond(39, 30, true)),
  pictureJob("entrybox", { width: 100, height: 110 }, drawEntryBox),
  pictureJob("locked", { width: 165, height: 124 }, drawLockedPicture),
  pictureJob("message_caret", { width: 960, height: 40 }, drawCaret),
];
