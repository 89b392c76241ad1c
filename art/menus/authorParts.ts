/*
 * Turns short SVG drawings into picture jobs, one file per job. Drawings that depend on a state
 * take their colours from `buttonColours`, and the sizes of the slot, the slider track and the
 * choice row come from the game's geometry, so the pictures follow changes there. The drawing
 * functions are handed over as callbacks in the list at the end, which pairs each with a file name
 * and a picture size.
 */
import { choiceMenu, type Size, settingsMenu, slotPages } from "../../game/geometry";
import type { PictureJob } from "../PictureJob";
import {
  type ButtonState,
  buttonColours,
  drawSheet,
  drawSliderTrack,
  inset,
  paper,
  rectangle,
} from "./paper";
import { smallPictureJob } from "./smallPictureJob";

// Arrows, cursors, parts of a slider and a slot in the game's style. Authors can also use them in their own screens.

const square = (side: number): Size => ({ width: side, height: side });

/**
 * "disabled" has no colours of its own: it takes those of "idle" and fades the whole group to 40
 * %. The circle reaches 22 pixels from the centre at 24 (radius 21 plus half the contour), which
 * leaves 2 pixels free at each edge of the 48-pixel picture.
 */
function drawArrow(state: ButtonState | "disabled"): string {
  const { fill, edge, text } = buttonColours[state === "disabled" ? "idle" : state];
  const line = `stroke="${text}" stroke-width="4.4" fill="none" stroke-linecap="round" stroke-linejoin="round"`;
  return `<g opacity="${state === "disabled" ? 0.4 : 1}">
    <circle cx="24" cy="24" r="21" fill="${fill}" stroke="${edge}" stroke-width="2"/>
    <path d="M20 14L31 24L20 34" ${line}/></g>`;
}

const cursorLook = `fill="${paper.light}" stroke="${paper.heading}" stroke-width="2" stroke-linejoin="round"`;

/**
 * The keys become the file names, and the coordinates must fit the 32-pixel square that the job
 * list gives to each cursor.
 */
const cursors: Record<string, string> = {
  "cursor-arrow": `<path d="M3 2L25 16L15 18L21 28L16 30L11 20L4 27Z" ${cursorLook}/>`,
  "cursor-hand": `<path d="M11 16V5Q11 2 13.5 2T16 5V13Q25 13 26 16V22Q26 30 18 30H15Q11 30 8 25L4 19Q4 16 7 16T11 20Z" ${cursorLook}/>`,
  "cursor-wait": `<path d="M7 3H25Q25 12 18 16Q25 20 25 29H7Q7 20 14 16Q7 12 7 3Z" ${cursorLook}/>
    <path d="M11 26Q16 20 21 26Z" fill="${paper.coral}"/>`,
};

/**
 * The track's size comes from the `textSpeed` slider, but the size of its picture comes from
 * `settingsMenu.fillPicture`, so the two must fit each other.
 */
function drawTrack(): string {
  const { width, height } = settingsMenu.sliders.textSpeed.track;
  return drawSliderTrack(inset({ x: 0, y: 0, width, height }, 1));
}

/**
 * The thumbnail's area starts at 4,4 with a 3-pixel frame around it. The frame starts at 1 so that
 * the outer half of its contour, 0.8 pixels, is not cut off at the picture's edge.
 */
function drawSlot(state: ButtonState): string {
  const { width, height } = slotPages.thumbnailSize;
  const { fill, edge } = buttonColours[state];
  return (
    rectangle(
      { x: 1, y: 1, width: width + 6, height: height + 6 },
      7,
      `fill="${fill}" stroke="${edge}" stroke-width="1.6"`,
    ) + rectangle({ x: 4, y: 4, width, height }, 4, 'fill="#F0E1C8"')
  );
}

/** Draws a disabled row of a menu of choices. */
const drawDisabledChoiceRow = (): string =>
  `<g opacity=".55">${drawSheet({ x: 8, y: 15, width: 915, height: 86 }, { radius: 43, colours: ["#E8DECF", "#D8CBB8"], shadow: 3.5 })}</g>`;

const { width, height } = slotPages.thumbnailSize;
/**
 * The 8 extra pixels are the 4 on each side of the thumbnail in `drawSlot`; change both together.
 */
const slotSize = { width: width + 8, height: height + 8 };
/**
 * Contains this module's own path, which must be adjusted if the module moves.
 */
const pictureJob = (name: string, size: Size, draw: () => string) =>
  smallPictureJob("art/menus/authorParts.ts", `Pictures/${name}`, size, draw);

/**
 * File names and states use different words: "m-arrow-on" and "Slot_Hover" show "touched", while
 * "Slot_Selected" shows "on". A new entry in `cursors` gets its job without a change here.
 */
export const authorPartJobs: readonly PictureJob[] = [
  pictureJob("m-arrow-off", square(48), () => drawArrow("idle")),
  pictureJob("m-arrow-on", square(48), () => drawArrow("touched")),
  pictureJob("m-arrow-disabled", square(48), () => drawArrow("disabled")),
  ...Object.entries(cursors).map(([name, drawing]) => pictureJob(name, square(32), () => drawing)),
  pictureJob("slider_idle", settingsMenu.fillPicture, drawTrack),
  pictureJob(
    "slider_knob",
    square(28),
    () =>
      `<circle cx="14" cy="14" r="12" fill="${paper.light}" stroke="${paper.edge}" stroke-width="2.4"/><circle cx="14" cy="14" r="5" fill="${paper.coral}"/>`,
  ),
  pictureJob("Slot_Idle", slotSize, () => drawSlot("idle")),
  pictureJob("Slot_Hover", slotSize, () => drawSlot("touched")),
  pictureJob("Slot_Selected", slotSize, () => drawSlot("on")),
  pictureJob("Choice_Disabled", choiceMenu.firstRow, drawDisabledChoiceRow),
];
