/*
 * Paints the title screen and the language menu, each as an idle and a touched picture. Both put
 * their own heading and entries on the ground from `drawGround`, which layers a blurred
 * background, a haze and the group of friends. `paintStates` receives that ground and a function
 * that draws the entries for a state, so what doesn't react to the mouse belongs in the ground and
 * the rest in `drawMenuEntry`.
 */
import { languageMenu, screenSize, titleScreen } from "../../game/geometry";
import { text, textWidth } from "../lib/lettering";
import { radialGradient } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { cast } from "../people/cast";
import { drawFigure, placeFigure } from "../people/figure";
import { addFigureLight, duskLight } from "../people/light";
import type { Person } from "../people/Person";
import { backgroundFile, blurredBackground } from "./backdrop";
import { paintStates } from "./MenuPicture";
import { type ButtonState, drawHeading, paper } from "./paper";

const place = "Roofs_Sunset";

/** Julius with his hand down, because his raised finger would cover other characters. */
const julius = { ...cast.julius, nearArm: { elbow: [-126, 482], wrist: [-112, 640] } } satisfies Person;

/** Draws Steven in front of his friends, in the light of a low sun. */
export function drawFriends(): string {
  // SVG paints later elements over earlier ones, so the order of this list decides who covers
  // whom. Steven comes last and therefore stands in front.
  const friends = [
    placeFigure(drawFigure(cast.arvan), cast.arvan, 604, 214, 0.86),
    placeFigure(drawFigure(julius), julius, 118, 206, 0.86),
    placeFigure(drawFigure(cast.aliyah), cast.aliyah, 442, 236, 0.93),
    placeFigure(drawFigure(cast.stevenWithBag), cast.stevenWithBag, 282, 178, 1),
  ];
  // The figures are joined first, so the light is applied to the group as a whole and not to one
  // person at a time.
  return addFigureLight(friends.join(""), { ...screenSize, top: 140 }, duskLight);
}

/** Draws a bright haze that makes text on a picture readable. */
function drawHaze(x: number, y: number, radius: number): string {
  // The opacity falls to 0 exactly at the radius, so the circle has no visible rim. With a radius
  // of 430, the middle stop lies 236.5 from the centre.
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
  /** Baseline of the text. The baselines are evenly spaced, unlike the areas of the buttons. */
  readonly baseLine: number;
  /** Whether the entry starts the story and is therefore larger than the others. */
  readonly isFirst?: boolean;
}

const { buttons } = titleScreen;
const titleEntries: readonly Entry[] = [
  { words: "Mulai", baseLine: 236, isFirst: true },
  { words: "Muat", baseLine: 306 },
  { words: "Pengaturan", baseLine: 376 },
  { words: "Galeri", baseLine: 446 },
  { words: "Keluar", baseLine: 516 },
];

/**
 * These baselines equal those of the second and third title entries.
 */
const languageEntries: readonly Entry[] = [
  { words: "English", baseLine: 306 },
  { words: "Japanese", baseLine: 376 },
];

/**
 * Shared by the text and its underline, so that both move together.
 */
const entryX = 842;

/** Draws an entry of the menu. A touched entry is coral and underlined. */
function drawMenuEntry({ words, baseLine, isFirst }: Entry, state: ButtonState): string {
  const size = isFirst ? 52 : 42;
  const isTouched = state !== "idle";
  // Measured with the face that `drawHeading` uses by default. With another face or size here, the
  // underline would no longer fit the words.
  const width = textWidth(words, size, { face: "title" });
  // The line is 1 shorter than the text at both ends: a width of 200 gives x 843 to 1041. The
  // round caps then add 1.7 on each side.
  const underline = `M${entryX + 1} ${baseLine + 7.5}h${width - 2}`;
  const line = isTouched
    ? `<path d="${underline}" stroke="${paper.sun}" stroke-width="3.4" stroke-linecap="round"/>`
    : "";
  return drawHeading(words, entryX, baseLine, size, isTouched ? { colour: "#CF4327" } : {}) + line;
}

async function drawGround(): Promise<string> {
  // The haze reaches from x 555 to 1415 and lies under the friends, so it brightens the background
  // without veiling them.
  return [await blurredBackground(place, 0.6), drawHaze(985, 320, 430), drawFriends()].join("");
}

async function paintTitle(): Promise<Uint8Array[]> {
  const name = [
    drawHeading("Veyla", 826, 116, 122),
    text("Antara rumah, sekolah, dan warnet", 843, 166, 21, paper.heading, { face: "textMedium" }),
  ];
  const drawButtons = (state: ButtonState) =>
    titleEntries.map((entry) => drawMenuEntry(entry, state)).join("");
  const ground = (await drawGround()) + name.join("");
  // Two states for the two files that `menuJob` names, in the same order. Adding "on" here would
  // need a third file name there.
  return paintStates({ size: screenSize, buttons, ground, drawButtons }, ["idle", "touched"]);
}

async function paintLanguages(): Promise<Uint8Array[]> {
  const ground = (await drawGround()) + drawHeading("Bahasa", 832, 206, 84, { face: "title" });
  const drawButtons = (state: ButtonState) =>
    languageEntries.map((entry) => drawMenuEntry(entry, state)).join("");
  const menu = { size: screenSize, buttons: languageMenu.buttons, ground, drawButtons };
  return paintStates(menu, ["idle", "touched"]);
}

const menuJob = (name: string, paint: () => Promise<Uint8Array[]>): PictureJob => ({
  files: [`Pictures/${name}_idle.png`, `Pictures/${name}_hover.png`],
  painter: "art/menus/title.ts",
  inputs: [backgroundFile(place)],
  paint,
});

export const titleJobs: readonly PictureJob[] = [
  menuJob("titlescreen", paintTitle),
  menuJob("languagescreen", paintLanguages),
];
