import { readFileSync } from "node:fs";
import sharp from "sharp";
import { screenSize, slotPages } from "../../game/geometry";
import { reduceColours, reducePainting } from "../lib/palette";
import { linearGradient, renderPng, svgDocument } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { distantPlace, placeFile } from "./backdrop";
import { drawEvening } from "./home/evening";
import { heading } from "./paper";
import { drawFriends } from "./title";

const painter = "art/menus/fullPictures.ts";
const { width, height } = screenSize;
const wholeScreen = (fill: string): string => `<rect width="${width}" height="${height}" fill="${fill}"/>`;

async function finish(drawing: string): Promise<Uint8Array[]> {
  return [await reducePainting(renderPng(svgDocument(width, height, drawing)), 1)];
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
  job("Home", placeFile("rumah2"), async () => finish(await drawEvening())),
  job("HomeThumb", "public/resources/Graphics/Pictures/Home.png", paintThumbnail),
  job("bg-generic", placeFile("Roofs_Sunset"), paintMenuGround),
  job("web-start-screen", placeFile("Roofs_Sunset"), paintStart),
];
