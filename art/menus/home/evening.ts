import sharp from "sharp";
import { screenSize } from "../../../game/geometry";
import { blur, type ColourStop, radialGradient } from "../../lib/svg";
import { addFigureLight, type FigureLight, stageLight } from "../../people/light";
import { backgroundFile } from "../backdrop";
import { drawArmsOnTable, drawFamily } from "./family";
import { drawTable } from "./table";

const { width, height } = screenSize;

/** Returns the wall behind the table: a blurred and enlarged part of the background "rumah2". */
async function drawWallBehindTable(): Promise<string> {
  const picture = await sharp(backgroundFile("rumah2"))
    .extract({ left: 214, top: 0, width: 853, height: 480 })
    .resize(width, height)
    .blur(2.6)
    .jpeg({ quality: 92 })
    .toBuffer();
  return `<image width="${width}" height="${height}" href="data:image/jpeg;base64,${picture.toString("base64")}"/>`;
}

/** Light of the lamp above the table. */
const lamplight: FigureLight = {
  ...stageLight,
  rim: "#FFE2A6",
  rimOpacity: 0.9,
  rimShift: [0, 2.6],
  warm: "#FFC070",
  warmOpacity: 0.2,
  cool: "#7A3A2A",
  coolOpacity: 0.26,
  tint: [1, 0.95, 0.87],
};

/** Draws a round gradient around the lamp over the whole picture. */
function drawGlow(stops: readonly ColourStop[]): string {
  const glow = radialGradient(stops, 640, 170, 900);
  return `${glow.definition}<rect width="${width}" height="${height}" fill="${glow.paint}"/>`;
}

/**
 * Glow of the lamp on the wall. This glow is drawn behind the people, because it would look like fog on their faces.
 */
const glowOnWall: readonly ColourStop[] = [
  { at: 0, colour: "#FFDC96", opacity: 0.4 },
  { at: 0.3, colour: "#FFB45E", opacity: 0.18 },
  { at: 0.6, colour: "#B0503A", opacity: 0 },
];

const glowOnAll: readonly ColourStop[] = [
  { at: 0, colour: "#FFDC96", opacity: 0.12 },
  { at: 0.3, colour: "#FFB45E", opacity: 0.07 },
  { at: 0.6, colour: "#B0503A", opacity: 0.06 },
  { at: 1, colour: "#2E1230", opacity: 0.62 },
];

/** Draws the family at the dinner table. The empty plate is for the player. */
export async function drawFamilyDinner(): Promise<string> {
  const soft = blur(7);
  const arms = drawArmsOnTable();
  const area = { width, height, top: 90 };
  return [
    await drawWallBehindTable(),
    drawGlow(glowOnWall),
    addFigureLight(drawFamily(), area, lamplight),
    drawTable(),
    `${soft.definition}<clipPath id="tabletop"><rect y="514" width="${width}" height="206"/></clipPath>
     <g clip-path="url(#tabletop)"><g opacity=".3" ${soft.use} transform="translate(4 9)">${shadowOf(arms)}</g></g>`,
    addFigureLight(arms, area, lamplight),
    drawGlow(glowOnAll),
  ].join("");
}

function shadowOf(drawing: string): string {
  return `<filter id="shadow"><feColorMatrix values="0 0 0 0 .22  0 0 0 0 .08  0 0 0 0 .1  0 0 0 1 0"/></filter><g filter="url(#shadow)">${drawing}</g>`;
}
