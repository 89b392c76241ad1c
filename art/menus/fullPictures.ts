import { readFileSync } from "node:fs";
import sharp from "sharp";
import { screenSize, slotPages } from "../../game/geometry";
import { reduceColours } from "../lib/palette";
import { linearGradient, radialGradient, renderPng, svgDocument } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { cast } from "../people/cast";
import { drawFigure, placeFigure } from "../people/figure";
import { light, stageLight } from "../people/light";
import type { Person } from "../people/Person";
import { distantPlace, placeFile } from "./backdrop";
import { heading } from "./paper";
import { drawFriends } from "./title";

const painter = "art/menus/fullPictures.ts";
const { width, height } = screenSize;
const wholeScreen = (fill: string): string => `<rect width="${width}" height="${height}" fill="${fill}"/>`;

async function finish(drawing: string): Promise<Uint8Array[]> {
  return [await reduceColours(renderPng(svgDocument(width, height, drawing)))];
}

/** The evening at which everybody is at the table. */
async function paintHome(): Promise<Uint8Array[]> {
  const happy = (person: Person, mouth: Person["face"]["mouth"]): Person => ({
    ...person,
    face: { ...person.face, mouth, tired: false, brows: { ...person.face.brows, inner: 0 } },
  });
  const [mother, son, brother] = [
    happy(cast.shinta, "soft"),
    happy(cast.steven, "soft"),
    happy(cast.alvin, "grin"),
  ];
  const family = [
    placeFigure(drawFigure(mother), mother, 838, 224, 1.02),
    placeFigure(drawFigure(son), son, 420, 206, 1.06),
    placeFigure(drawFigure(brother), brother, 630, 330, 1),
  ];
  const lamp = radialGradient(
    [
      { at: 0, colour: "#FFD08A", opacity: 0.3 },
      { at: 0.6, colour: "#F59A4C", opacity: 0.14 },
      { at: 1, colour: "#2A1640", opacity: 0.4 },
    ],
    630,
    260,
    760,
  );
  const warm = { ...stageLight, rim: "#FFD9A0", rimOpacity: 0.85, tint: [1, 0.96, 0.89] as const };
  return finish(
    (await distantPlace("rumah2", 2.2)) +
      light(family.join(""), { width, height, top: 200 }, warm) +
      lamp.definition +
      wholeScreen(lamp.paint),
  );
}

async function paintThumbnail(): Promise<Uint8Array[]> {
  const { width: thumbWidth, height: thumbHeight } = slotPages.thumbnailSize;
  const picture = sharp(readFileSync("public/resources/Graphics/Pictures/Home.png"));
  return [
    await reduceColours(await picture.resize(thumbWidth, thumbHeight, { fit: "cover" }).png().toBuffer()),
  ];
}

/** Stands behind the engine's own menus, whose texts are white. */
async function paintMenuGround(): Promise<Uint8Array[]> {
  const veil = linearGradient(
    [
      { at: 0, colour: "#3B2036", opacity: 0.55 },
      { at: 1, colour: "#3B2036", opacity: 0.82 },
    ],
    0,
    0,
    0,
    height,
  );
  return finish((await distantPlace("Roofs_Sunset", 5)) + veil.definition + wholeScreen(veil.paint));
}

/** Where a browser asks for a first tap before it lets the game sound. */
async function paintStart(): Promise<Uint8Array[]> {
  return finish(
    [
      await distantPlace("Roofs_Sunset", 0.6),
      drawFriends(),
      heading("Veyla", 1000, 330, 150, { anchor: 0.5 }),
      heading("Ketuk untuk mulai", 1000, 420, 32, { face: "textMedium", anchor: 0.5 }),
    ].join(""),
  );
}

const job = (name: string, place: string, paint: () => Promise<Uint8Array[]>): PictureJob => ({
  files: [`Pictures/${name}.png`],
  painter,
  inputs: [place],
  paint,
});

export const fullPictureJobs: readonly PictureJob[] = [
  job("Home", placeFile("rumah2"), paintHome),
  job("HomeThumb", "public/resources/Graphics/Pictures/Home.png", paintThumbnail),
  job("bg-generic", placeFile("Roofs_Sunset"), paintMenuGround),
  job("web-start-screen", placeFile("Roofs_Sunset"), paintStart),
];
