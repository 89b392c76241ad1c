import sharp from "sharp";
import { type Rect, screenSize, settingsMenu } from "../../game/geometry";
import { optionAreas, optionList } from "../../game/screens/settingsOptions";
import { text, textWidth } from "../lib/lettering";
import { reduceColours } from "../lib/palette";
import { linearGradient, renderPng, svgDocument } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { cast } from "../people/cast";
import { backgroundFile, drawMenuBackdrop } from "./backdrop";
import { paintStates } from "./MenuPicture";
import {
  type ButtonState,
  buttonColours,
  drawPillButton,
  drawSliderTrack,
  inset,
  paper,
  rectangle,
} from "./paper";
import { drawBackButton } from "./slotMenus";
import { smallPictureJob } from "./smallPictureJob";

const { buttons, sliders, fillPicture } = settingsMenu;
const place = "Classroom1_Morning2";
const captions: Rect = { x: 600, y: 124, width: 590, height: 480 };
const captionX = 622;

type SliderName = keyof typeof sliders;
type Option = (typeof optionList)[number];

/** Left edges of the options' texts. The ring or switch of an option is painted to the left of its text. */
const optionTextX: Record<Option["column"], number> = { left: 854, right: 995 };
const optionTextSize = 21;
/** Height of a capital letter in the options' texts. */
const capitalHeight = 15;
const linePitch = 18.5;

const sliderCaptions: Record<SliderName, string> = {
  textSpeed: "Kecepatan teks",
  autoMessageTime: "Jeda otomatis",
  musicVolume: "Musik",
  soundVolume: "Efek",
  voiceVolume: "Suara tokoh",
};

const drawCaption = (words: string, baseLine: number): string =>
  text(words, captionX, baseLine, 25, paper.text);

function drawSection(words: string, baseLine: number): string {
  const line = `M${captionX} ${baseLine + 9}H1170`;
  return (
    text(words, captionX, baseLine, 27, paper.heading, { face: "title" }) +
    `<path d="${line}" stroke="${paper.edge}" stroke-width="1.4" opacity=".6"/>`
  );
}

/** Returns the baseline of the texts in a row. */
const baseLineOf = ({ y }: Option["row"]): number => y + 7;

/** Draws the text of an option, to the right of its ring or switch. */
function drawOptionText({ words, row, column, area }: Option): string {
  const lines = words.split("\n");
  const x = optionTextX[column];
  const style = { face: "textMedium" } as const;
  const width = Math.max(...lines.map((line) => textWidth(line, optionTextSize, style)));
  const firstToLast = (lines.length - 1) * linePitch;
  if (x + width > area.x + area.width || firstToLast + capitalHeight > area.height)
    throw new Error(`settingsOptions: "${words}" is too long for its area; write a shorter text`);
  // Two lines need the whole height of the area.
  const top = lines.length === 1 ? baseLineOf(row) : area.y + capitalHeight;
  return lines
    .map((line, index) => text(line, x, top + index * linePitch, optionTextSize, paper.text, style))
    .join("");
}

function drawCaptionsAndTracks(): string {
  const tracks = (Object.keys(sliders) as SliderName[]).map((name) => {
    const { track } = sliders[name];
    return drawSliderTrack(inset(track, 0.8)) + drawCaption(sliderCaptions[name], track.y + 15);
  });
  return [
    drawSection("Tampilan", 157),
    ...[...new Set(optionList.map(({ row }) => row))].map((row) => drawCaption(row.caption, baseLineOf(row))),
    drawSection("Teks", 344),
    drawSection("Bunyi", 471),
    ...tracks,
    ...optionList.map(drawOptionText),
  ].join("");
}

/**
 * Returns the SVG attributes for the edge of an option. Only the edge shows a touch, because the fill shows whether the
 * option is on.
 */
const edgeAttributes = (state: ButtonState): string =>
  `stroke="${buttonColours[state].edge}" stroke-width="${state === "touched" ? 2.6 : 1.7}"`;

/** Draws a radio button, which is filled if its option is on. `x` is its right edge. */
function drawRadioButton(x: number, y: number, state: ButtonState): string {
  const ring = (radius: number, look: string) => `<circle cx="${x - 9}" cy="${y}" r="${radius}" ${look}/>`;
  return state === "on"
    ? ring(9, `fill="${buttonColours.on.fill}" ${edgeAttributes(state)}`) + ring(4, 'fill="#FFFFFF"')
    : ring(9, `fill="${paper.white}" ${edgeAttributes(state)}`);
}

/** Draws a switch. `x` is its right edge. */
function drawSwitch(x: number, y: number, state: ButtonState): string {
  const track = { x: x - 36, y: y - 10, width: 36, height: 20 };
  const [fill, knobX] = state === "on" ? [buttonColours.on.fill, x - 10] : [paper.groove, x - 26];
  const knob = `<circle cx="${knobX}" cy="${y}" r="7.4" fill="#FFFFFF" ${edgeAttributes(state)}/>`;
  return rectangle(track, 10, `fill="${fill}" ${edgeAttributes(state)}`) + knob;
}

function drawWideButton(words: string, x: number, width: number, state: ButtonState): string {
  const caption = text(words, x + width / 2, 669, 24, buttonColours[state].text, {
    face: "textMedium",
    anchor: 0.5,
  });
  return drawPillButton({ x, y: 632, width, height: 56 }, state) + caption;
}

function drawButtons(state: ButtonState): string {
  // Only options can be on. In the picture for "on", all other buttons look touched.
  const buttonState = state === "on" ? "touched" : state;
  return [
    drawBackButton(buttonState),
    ...optionList.map(({ value, column, row: { y } }) =>
      (value === undefined ? drawSwitch : drawRadioButton)(optionTextX[column] - 8, y, state),
    ),
    drawWideButton("Menu utama", 610, 172, buttonState),
    drawWideButton("Hapus riwayat", 936, 228, buttonState),
  ].join("");
}

/** Paints the menu in its three states, and a piece of empty paper that hides the button "back to title". */
async function paintSettings(): Promise<Uint8Array[]> {
  const ground =
    (await drawMenuBackdrop({ title: "Pengaturan", calm: captions, place, person: cast.julius })) +
    drawCaptionsAndTracks();
  const areas = { ...buttons, ...optionAreas };
  const { x, y, width, height } = buttons.title;
  const bare = sharp(renderPng(svgDocument(screenSize.width, screenSize.height, ground)));
  return [
    ...(await paintStates({ size: screenSize, buttons: areas, ground, drawButtons }, [
      "idle",
      "touched",
      "on",
    ])),
    await reduceColours(await bare.extract({ left: x, top: y, width, height }).png().toBuffer()),
  ];
}

/** Draws the fill of a slider at 100 percent. The game crops it to the current value. */
function drawSliderFill(): string {
  const { width, height } = sliders.textSpeed.track;
  const run = linearGradient(
    [
      { at: 0, colour: "#F7BE62" },
      { at: 1, colour: paper.sun },
    ],
    0,
    0,
    0,
    height,
  );
  const bar = { x: 1.6, y: 1.6, width: width - 3.2, height: height - 3.2 };
  return `${run.definition}${rectangle(bar, 6.4, `fill="${run.paint}" stroke="#C9741F" stroke-width="1.2"`)}`;
}

export const settingsJobs: readonly PictureJob[] = [
  {
    files: ["Settings_Idle", "Settings_Hover", "Settings_Selected", "Settings_NoTitle"].map(
      (name) => `Pictures/${name}.png`,
    ),
    painter: "art/menus/settings.ts",
    inputs: [backgroundFile(place)],
    paint: paintSettings,
  },
  smallPictureJob("art/menus/settings.ts", "Pictures/slider_hover", fillPicture, drawSliderFill),
];
