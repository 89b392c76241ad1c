/*
 * Draws the number pad and the letter pad, each as a sheet with a dark display and keys that are
 * painted once per state. Both pads share drawKey, and the letter pad adds a second, smaller sign
 * to its letter keys. The geometry gives just the places, and the position in its lists decides
 * what a key shows, so reordering a list there changes the captions here.
 */
import { letterPad, numberPad, type Rect } from "../../game/geometry";
import { text } from "../lib/lettering";
import type { PictureJob } from "../PictureJob";
import { type MenuPicture, paintStates } from "./MenuPicture";
import { type ButtonState, buttonColours, drawSheet, inset, paper, rectangle } from "./paper";

/** Draws the dark field in which the game shows the entered text in white. */
const drawDisplay = (place: Rect): string =>
  rectangle(place, 14, `fill="${paper.heading}" stroke="${paper.edge}" stroke-width="2.4"`);

/**
 * The text is placed by its baseline, so it goes 0.36 of its size below the middle to look
 * centred: about 15 pixels at size 42. The corner radius is at most a third of the height, which
 * keeps low keys from turning into pills.
 */
function drawKey(place: Rect, caption: string, size: number, state: ButtonState): string {
  const { fill, edge, text: ink } = buttonColours[state];
  const { x, y, width, height } = inset(place, 2.5);
  return [
    rectangle(
      { x, y, width, height },
      Math.min(14, height / 3),
      `fill="${fill}" stroke="${edge}" stroke-width="1.8"`,
    ),
    text(caption, x + width / 2, y + height / 2 + size * 0.36, size, ink, {
      face: "textMedium",
      anchor: 0.5,
    }),
  ].join("");
}

/**
 * Digits, "clear" and "confirm" are joined into one list, so the numbered names can't collide.
 */
const numberPadPicture: MenuPicture = {
  size: numberPad.picture,
  buttons: Object.fromEntries(
    [...numberPad.digits, numberPad.clear, numberPad.confirm].map((place, i) => [`key${i}`, place]),
  ),
  ground:
    drawSheet(
      { x: 22, y: 4, width: 360, height: 484 },
      { radius: 26, pattern: { size: 46, opacity: 0.14 } },
    ) + drawDisplay({ x: 58, y: 16, width: 288, height: 76 }),
  // The index is the caption, so the place for 0 has to come first in the digits.
  drawButtons: (state) =>
    [
      ...numberPad.digits.map((place, digit) => drawKey(place, String(digit), 42, state)),
      drawKey(numberPad.clear, "Hapus", 22, state),
      drawKey(numberPad.confirm, "OK", 30, state),
    ].join(""),
};

const commandCaptions: Record<keyof typeof letterPad.commands, string> = {
  abc: "ABC",
  symbols: "123 &?",
  clear_all: "Hapus",
  finish: "Selesai",
};

/**
 * Draws a key with its letter, and in its corner the symbol that it enters after a tap on "123 &?". The keys after "Z"
 * have only a symbol.
 */
function drawLetterKey(place: Rect, index: number, state: ButtonState): string {
  // Each character key needs a symbol at the same index. The exclamation mark only silences the
  // compiler and checks nothing.
  const symbol = letterPad.symbols[index]!;
  const letter = String.fromCharCode("A".charCodeAt(0) + index);
  // Index 0 gives "A" and 25 gives "Z", so from 26 on there is no letter left and the symbol takes
  // the middle of the key.
  if (index >= 26) return drawKey(place, symbol, 26, state);
  const { x, y, width, height } = inset(place, 2.5);
  const colour = buttonColours[state].text;
  // An empty caption of size 0 makes drawKey draw just the face of the key. The letter then sits
  // left of the middle, to leave the upper right corner to the symbol.
  return [
    drawKey(place, "", 0, state),
    text(letter, x + width * 0.4, y + height - 13, 26, colour, { face: "textMedium", anchor: 0.5 }),
    text(symbol, x + width - 11, y + 17, 13.5, colour, { anchor: 0.5 }),
  ].join("");
}

const letterPadPicture: MenuPicture = {
  size: letterPad.picture,
  buttons: {
    ...letterPad.commands,
    ...Object.fromEntries(letterPad.characters.map((place, i) => [`key${i}`, place])),
  },
  ground:
    drawSheet(
      { x: 340, y: 12, width: 782, height: 446 },
      { radius: 28, pattern: { size: 46, opacity: 0.14 } },
    ) + drawDisplay({ x: 369, y: 25, width: 440, height: 84 }),
  drawButtons: (state) =>
    [
      ...letterPad.characters.map((place, index) => drawLetterKey(place, index, state)),
      ...Object.entries(letterPad.commands).map(([name, place]) =>
        drawKey(place, commandCaptions[name as keyof typeof commandCaptions], 18, state),
      ),
    ].join(""),
};

export const padJobs: readonly PictureJob[] = [
  {
    files: ["Pictures/NE-IDLE-STF.png", "Pictures/NE-ACTIVE-STF.png"],
    painter: "art/menus/pads.ts",
    // This pad has two files and therefore two states; the letter pad has a third one, "on", for
    // its selected picture.
    paint: () => paintStates(numberPadPicture, ["idle", "touched"]),
  },
  {
    files: ["Pictures/letterpad_idle.png", "Pictures/letterpad_hover.png", "Pictures/letterpad_selected.png"],
    painter: "art/menus/pads.ts",
    paint: () => paintStates(letterPadPicture, ["idle", "touched", "on"]),
  },
];
