import { messageBox, type Rect } from "../../game/geometry";
import { text } from "../lib/lettering";
import { linearGradient } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { type MenuPicture, paintStates } from "./MenuPicture";
import { type ButtonState, buttonColours, paper, pill, sheet } from "./paper";

type ButtonName = keyof typeof messageBox.buttons;

const captions: Record<ButtonName, string> = {
  log: "Log",
  save: "Simpan",
  load: "Muat",
  settings: "Opsi",
  skip: "Lewati",
  auto: "Auto",
};

/** Signs of 14 × 14 around 0,0. */
const signs: Record<ButtonName, string> = {
  log: "M-6 -5H6M-6 0H6M-6 5H2",
  save: "M0 -7V3M-4.5 -1L0 3.5L4.5 -1M-7 3V7H7V3",
  load: "M0 4V-6M-4.5 -2L0 -6.5L4.5 -2M-7 3V7H7V3",
  settings: "M-7 -4H7M-7 4H7M-2 -6.6V-1.4M3 1.4V6.6",
  skip: "M-6 -5L0 0L-6 5M1 -5L7 0L1 5",
  auto: "M-4 -6L6 0L-4 6Z",
};

function drawButton(name: ButtonName, { x, y }: Rect, state: ButtonState): string {
  const colour = buttonColours[state].text;
  const sign = `fill="${name === "auto" ? colour : "none"}" stroke="${colour}" stroke-width="2.2" stroke-linecap="round" stroke-linejoin="round"`;
  return [
    pill({ x: x + 1.5, y: y + 1.5, width: 100, height: 32 }, state, 1.6),
    `<path d="${signs[name]}" transform="translate(${x + 18} ${y + 17.5})" ${sign}/>`,
    text(captions[name], x + 31, y + 23.5, 17, colour, { face: "textMedium" }),
  ].join("");
}

/** The pattern fades out behind the words. */
function patternMask(width: number, height: number): string {
  const white = (at: number, opacity: number) => ({ at, colour: "#FFFFFF", opacity });
  const run = linearGradient(
    [white(0, 0.9), white(0.14, 0.35), white(0.24, 0), white(0.74, 0), white(1, 1)],
    0,
    0,
    width,
    0,
  );
  return `${run.definition}<rect width="${width}" height="${height}" fill="${run.paint}"/>`;
}

function drawBox(): string {
  const { width, height } = messageBox.picture;
  const underName = linearGradient(
    [
      { at: 0, colour: paper.coral },
      { at: 1, colour: paper.sun, opacity: 0 },
    ],
    178,
    0,
    598,
    0,
  );
  return [
    sheet(
      { x: 10, y: 18, width: 1216, height: 229 },
      {
        radius: 24,
        opacity: 0.955,
        shadow: 5,
        pattern: { size: 46, opacity: 0.16 },
        patternMask: patternMask(width, height),
      },
    ),
    `<path d="M152 44V222M1084 150V226" stroke="${paper.edge}" stroke-width="1.3" opacity=".55"/>`,
    `${underName.definition}<rect x="178" y="83" width="420" height="2.6" rx="1.3" fill="${underName.paint}"/>`,
  ].join("");
}

const picture: MenuPicture = {
  size: messageBox.picture,
  buttons: messageBox.buttons,
  ground: drawBox(),
  drawButtons: (state) =>
    (Object.keys(messageBox.buttons) as ButtonName[])
      .map((name) => drawButton(name, messageBox.buttons[name], state))
      .join(""),
};

export const messageBoxJobs: readonly PictureJob[] = [
  {
    files: ["Pictures/msgbox_ground.png", "Pictures/msgbox_hover.png", "Pictures/msgbox_selected.png"],
    painter: "art/menus/messageBox.ts",
    paint: () => paintStates(picture, ["idle", "touched", "on"]),
  },
];
