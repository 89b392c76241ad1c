import { languageMenu, type Rect, screenSize, titleScreen } from "../../game/geometry";
import { text, textWidth } from "../lib/lettering";
import { radialGradient } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { cast } from "../people/cast";
import { drawFigure, placeFigure } from "../people/figure";
import { duskLight, light } from "../people/light";
import type { Person } from "../people/Person";
import { distantPlace, placeFile } from "./backdrop";
import { paintStates } from "./MenuPicture";
import { type ButtonState, heading, paper, rectangle } from "./paper";

const place = "Roofs_Sunset";

/** On the crowded picture Julius keeps his hand down. */
const julius = { ...cast.julius, nearArm: { elbow: [-126, 482], wrist: [-112, 640] } } satisfies Person;

/** Steven with his friends behind him, in the last sun. */
export function drawFriends(): string {
  const friends = [
    placeFigure(drawFigure(cast.arvan), cast.arvan, 604, 214, 0.86),
    placeFigure(drawFigure(julius), julius, 118, 206, 0.86),
    placeFigure(drawFigure(cast.aliyah), cast.aliyah, 442, 236, 0.93),
    placeFigure(drawFigure(cast.stevenWithBag), cast.stevenWithBag, 282, 178, 1),
  ];
  return light(friends.join(""), { ...screenSize, top: 140 }, duskLight);
}

/** A light haze behind words that stand on a picture. */
function haze(x: number, y: number, radius: number): string {
  const run = radialGradient(
    [
      { at: 0, colour: "#FFF6E2", opacity: 0.8 },
      { at: 0.55, colour: "#FFF3DC", opacity: 0.5 },
      { at: 1, colour: "#FFF3DC", opacity: 0 },
    ],
    x,
    y,
    radius,
  );
  return `${run.definition}<circle cx="${x}" cy="${y}" r="${radius}" fill="${run.paint}"/>`;
}

interface Entry {
  readonly words: string;
  readonly button: Rect;
  /** The rectangles stand unevenly; the words do not. */
  readonly baseLine: number;
}

const { buttons } = titleScreen;
const titleEntries: readonly Entry[] = [
  { words: "Muat", button: buttons.load, baseLine: 305 },
  { words: "Pengaturan", button: buttons.options, baseLine: 376 },
  { words: "Galeri", button: buttons.cg, baseLine: 445 },
  { words: "Keluar", button: buttons.quit, baseLine: 518 },
];

const languageEntries: readonly Entry[] = [
  { words: "English", button: languageMenu.buttons.english, baseLine: 306 },
  { words: "Japanese", button: languageMenu.buttons.japanese, baseLine: 376 },
];

const entryX = 842;

/** The way into the story stands out from the other entries. */
function drawStart(state: ButtonState): string {
  const { x, y, width, height } = buttons.start;
  const place = { x: x + 2, y: y + 2, width: width - 4, height: height - 4 };
  const [fill, edge] = state === "idle" ? [paper.coral, "#B5432A"] : [paper.sun, "#C9741F"];
  return [
    rectangle(place, place.height / 2, `fill="${fill}" stroke="${edge}" stroke-width="2"`),
    text("Mulai", x + width / 2, y + 37, 34, state === "idle" ? "#FFFFFF" : "#4A2410", {
      face: "title",
      anchor: 0.5,
    }),
  ].join("");
}

/** A word that turns coral and is underlined under a finger. */
function drawEntry({ words, baseLine }: Entry, state: ButtonState): string {
  const size = 42;
  if (state === "idle") return heading(words, entryX, baseLine, size);
  const width = textWidth(words, size, { face: "title" });
  const underline = `M${entryX + 1} ${baseLine + 7.5}h${width - 2}`;
  return `${heading(words, entryX, baseLine, size, { colour: "#CF4327" })}
    <path d="${underline}" stroke="${paper.sun}" stroke-width="3.4" stroke-linecap="round"/>`;
}

async function drawGround(): Promise<string> {
  return [await distantPlace(place, 0.6), haze(985, 320, 430), drawFriends()].join("");
}

async function paintTitle(): Promise<Uint8Array[]> {
  const name = [
    heading("Veyla", 826, 126, 122),
    text("Antara rumah, sekolah, dan warnet", 843, 178, 21, paper.heading, { face: "textMedium" }),
  ];
  const drawButtons = (state: ButtonState) =>
    drawStart(state) + titleEntries.map((entry) => drawEntry(entry, state)).join("");
  const ground = (await drawGround()) + name.join("");
  return paintStates({ size: screenSize, buttons, ground, drawButtons }, ["idle", "touched"]);
}

async function paintLanguages(): Promise<Uint8Array[]> {
  const ground = (await drawGround()) + heading("Bahasa", 832, 206, 84, { face: "title" });
  const drawButtons = (state: ButtonState) =>
    languageEntries.map((entry) => drawEntry(entry, state)).join("");
  const menu = { size: screenSize, buttons: languageMenu.buttons, ground, drawButtons };
  return paintStates(menu, ["idle", "touched"]);
}

const job = (name: string, paint: () => Promise<Uint8Array[]>): PictureJob => ({
  files: [`Pictures/${name}_idle.png`, `Pictures/${name}_hover.png`],
  painter: "art/menus/title.ts",
  inputs: [placeFile(place)],
  paint,
});

export const titleJobs: readonly PictureJob[] = [
  job("titlescreen", paintTitle),
  job("languagescreen", paintLanguages),
];
