/*
 * Draws the message box as one ground with a row of six small buttons, and paints it once per
 * button state. The ground is the same in each state, so it is drawn a single time when the module
 * loads, while drawButtons runs for the state it is given. Places come from the game's geometry;
 * captions and icons are kept here and are joined to them by the button's name.
 */
import { messageBox, type Rect } from "../../game/geometry";
import { text } from "../lib/lettering";
import { linearGradient } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { type MenuPicture, paintStates } from "./MenuPicture";
import { type ButtonState, buttonColours, drawPillButton, drawSheet, paper, rectangle } from "./paper";

type ButtonName = keyof typeof messageBox.buttons;

interface Caption {
  readonly words: string;
  /** SVG path data of an icon around 0,0, 13 pixels wide. */
  readonly sign: string;
  /**
   * For icons that are a closed area. Without it, the icon consists of lines alone.
   */
  readonly isFilled?: boolean;
}

/**
 * The Record type demands a caption for each button in the geometry, so a new button without one
 * fails the type check.
 */
const captions: Record<ButtonName, Caption> = {
  log: { words: "Log", sign: "M-6 -5H6M-6 0H6M-6 5H2" },
  save: { words: "Simpan", sign: "M0 -6.5V2M-4 -2L0 2L4 -2M-6.5 3V6.5H6.5V3" },
  load: { words: "Muat", sign: "M0 2.5V-6M-4 -2L0 -6L4 -2M-6.5 3V6.5H6.5V3" },
  settings: { words: "Atur", sign: "M-6.5 -3.5H6.5M2.5 -6.5V-.5M-6.5 3.5H6.5M-2.5 .5V6.5" },
  skip: { words: "Lewati", sign: "M-6 -5L-1 0L-6 5M1 -5L6 0L1 5" },
  auto: { words: "Auto", sign: "M-4.5 -5.5L5.5 0L-4.5 5.5Z", isFilled: true },
};

/**
 * Draws a button. The icon and the text are as large as possible, because a phone shows the button at half its size.
 */
function drawButton(name: ButtonName, { x, y }: Rect, state: ButtonState): string {
  // Only x and y of the place are used; the pill is 100 by 32 whatever the place says. Its middle
  // lies at y + 1.5 + 16 = y + 17.5, which is where the icon is centred.
  const { words, sign, isFilled } = captions[name];
  const colour = buttonColours[state].text;
  // The stroke shrinks with the icon's scale of 0.86, from 2.2 to about 1.9 pixels.
  const line = `fill="${isFilled ? colour : "none"}" stroke="${colour}" stroke-width="2.2" stroke-linecap="round" stroke-linejoin="round"`;
  return [
    drawPillButton({ x: x + 1.5, y: y + 1.5, width: 100, height: 32 }, state, 1.6),
    `<path d="${sign}" transform="translate(${x + 14} ${y + 17.5}) scale(.86)" ${line}/>`,
    text(words, x + 24, y + 24.5, 19.8, colour, { face: "textMedium" }),
  ].join("");
}

/** Returns a mask that fades out the sheet's pattern behind the text. */
function patternMask(width: number, height: number): string {
  const white = (at: number, opacity: number) => ({ at, colour: "#FFFFFF", opacity });
  // The pattern is strong at the left, gone between 24 % and 74 % of the width, and returns
  // towards the right end.
  const run = linearGradient(
    [white(0, 0.9), white(0.14, 0.35), white(0.24, 0), white(0.74, 0), white(1, 1)],
    0,
    0,
    width,
    0,
  );
  return `${run.definition}<rect width="${width}" height="${height}" fill="${run.paint}"/>`;
}

/** Draws a vertical line between the buttons and the text, as high as the speaker's name and the message together. */
function drawDivider(): string {
  const place = { x: 153, y: 38, width: 3, height: 200 };
  // The gradient takes its start and end from the place, so the line still fades out exactly at
  // its lower end if the place changes.
  const run = linearGradient(
    [
      { at: 0, colour: paper.coral },
      { at: 0.6, colour: paper.sun, opacity: 0.75 },
      { at: 1, colour: paper.sun, opacity: 0 },
    ],
    0,
    place.y,
    0,
    place.y + place.height,
  );
  return run.definition + rectangle(place, 1.5, `fill="${run.paint}"`);
}

function drawMessageBox(): string {
  const { width, height } = messageBox.picture;
  return [
    drawSheet(
      { x: 10, y: 18, width: 1216, height: 229 },
      {
        radius: 24,
        opacity: 0.955,
        shadow: 5,
        pattern: { size: 46, opacity: 0.16 },
        patternMask: patternMask(width, height),
      },
    ),
    `<path d="M1084 150V226" stroke="${paper.edge}" stroke-width="1.3" opacity=".55"/>`,
    drawDivider(),
  ].join("");
}

const picture: MenuPicture = {
  size: messageBox.picture,
  buttons: messageBox.buttons,
  ground: drawMessageBox(),
  // Object.keys returns plain strings, so the cast restores the button names that captions and
  // places are looked up by.
  drawButtons: (state) =>
    (Object.keys(messageBox.buttons) as ButtonName[])
      .map((name) => drawButton(name, messageBox.buttons[name], state))
      .join(""),
};

export const messageBoxJobs: readonly PictureJob[] = [
  {
    files: ["Pictures/msgbox_ground.png", "Pictures/msgbox_hover.png", "Pictures/msgbox_selected.png"],
    painter: "art/menus/messageBox.ts",
    // The states stand in the order of the files: "idle" for the ground, "touched" for hover, "on"
    // for selected. Keep both lists in step.
    paint: () => paintStates(picture, ["idle", "touched", "on"]),
  },
];
