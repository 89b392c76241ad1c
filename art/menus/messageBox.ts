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

const captionSize = 23;

/** A word as large as the button allows: on a phone it is all that tells what the button does. */
function drawButton(name: ButtonName, { x, y }: Rect, state: ButtonState): string {
  const place = { x: x + 1.5, y: y + 1.5, width: 100, height: 32 };
  const options = { face: "textMedium", anchor: 0.5 } as const;
  return (
    pill(place, state, 1.6) +
    text(captions[name], x + 51.5, y + 25.5, captionSize, buttonColours[state].text, options)
  );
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
