/*
 * Paints the pictures that come from whole scenes: the family dinner, its thumbnail, the menu
 * background and the start screen. Three of them are put together as one SVG string and go through
 * renderPicture, which turns it into a PNG of screen size with fewer colours. The thumbnail
 * instead starts from Home.png on disk, so that file has to exist and be up to date before the
 * thumbnail is painted.
 */
import { readFileSync } from "node:fs";
import sharp from "sharp";
import { screenSize, slotPages } from "../../game/geometry";
import { reduceColours, reducePainting } from "../lib/palette";
import { linearGradient, renderPng, svgDocument } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { backgroundFile, blurredBackground } from "./backdrop";
import { drawFamilyDinner } from "./home/evening";
import { drawHeading } from "./paper";
import { drawFriends } from "./title";

const painter = "art/menus/fullPictures.ts";
const { width, height } = screenSize;
const wholeScreen = (fill: string): string => `<rect width="${width}" height="${height}" fill="${fill}"/>`;

async function renderPicture(drawing: string): Promise<Uint8Array[]> {
  // The list has one entry, because each job here names one file.
  return [await reducePainting(renderPng(svgDocument(width, height, drawing)), 1)];
}

async function paintThumbnail(): Promise<Uint8Array[]> {
  const { width: thumbWidth, height: thumbHeight } = slotPages.thumbnailSize;
  // With "cover", sharp keeps the proportions, fills the whole thumbnail and crops what sticks
  // out.
  const picture = sharp(readFileSync("public/resources/Graphics/Pictures/Home.png"));
  return [
    await reduceColours(await picture.resize(thumbWidth, thumbHeight, { fit: "cover" }).png().toBuffer()),
  ];
}

/**
 * Paints the background of the menus that are built into the engine. The background is dark, because the texts of these
 * menus are white.
 */
async function paintMenuBackground(): Promise<Uint8Array[]> {
  // The veil has one colour and gets denser from top to bottom: 0.55 at the top, 0.685 at half
  // height, 0.82 at the bottom.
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
  // The veil comes after the background, because SVG paints later elements on top.
  return renderPicture(
    (await blurredBackground("Roofs_Sunset", 5)) + veil.definition + wholeScreen(veil.paint),
  );
}

/** Paints the start screen, which asks for a tap. Browsers do not allow sound before the first tap. */
async function paintStartScreen(): Promise<Uint8Array[]> {
  return renderPicture(
    [
      await blurredBackground("Roofs_Sunset", 0.6),
      drawFriends(),
      drawHeading("Veyla", 1000, 330, 150, { anchor: 0.5 }),
      drawHeading("Ketuk untuk mulai", 1000, 420, 32, { face: "textMedium", anchor: 0.5 }),
    ].join(""),
  );
}

const pictureJob = (name: string, place: string, paint: () => Promise<Uint8Array[]>): PictureJob => ({
  files: [`Pictures/${name}.png`],
  painter,
  inputs: [place],
  paint,
});

/**
 * The input of each job must name the file that its paint function really uses. If a function
 * changes to another background, change the input with it.
 */
export const fullPictureJobs: readonly PictureJob[] = [
  pictureJob("Home", backgroundFile("rumah2"), async () => renderPicture(await drawFamilyDinner())),
  pictureJob("HomeThumb", "public/resources/Graphics/Pictures/Home.png", paintThumbnail),
  pictureJob("bg-generic", backgroundFile("Roofs_Sunset"), paintMenuBackground),
  pictureJob("web-start-screen", backgroundFile("Roofs_Sunset"), paintStartScreen),
];
