import { existsSync } from "node:fs";
import sharp from "sharp";
import { type Rect, screenSize } from "../../game/geometry";
import { blur, linearGradient } from "../lib/svg";
import { drawFigure, placeFigure } from "../people/figure";
import { addFigureLight, stageLight } from "../people/light";
import type { Person } from "../people/Person";
import { drawHeading, drawSheet, inset, rectangle } from "./paper";

/** Returns the path of a painted background. */
export const backgroundFile = (name: string): string => `public/resources/Graphics/Backgrounds/${name}.png`;

/** Returns a blurred background as SVG. Uses a plain sky if the background is not painted yet. */
export async function blurredBackground(name: string, blurRadius: number, brightness = 1): Promise<string> {
  const { width, height } = screenSize;
  if (!existsSync(backgroundFile(name))) {
    const sky = linearGradient(
      [
        { at: 0, colour: "#9CC4D8" },
        { at: 0.6, colour: "#F6E3C4" },
        { at: 1, colour: "#C9A27E" },
      ],
      0,
      0,
      0,
      height,
    );
    return `${sky.definition}<rect width="${width}" height="${height}" fill="${sky.paint}"/>`;
  }
  const picture = await sharp(backgroundFile(name))
    .blur(blurRadius)
    .modulate({ brightness })
    .jpeg({ quality: 92 })
    .toBuffer();
  return `<image width="${width}" height="${height}" href="data:image/jpeg;base64,${picture.toString("base64")}"/>`;
}

/** Area of the paper sheet behind a menu's controls, on the right half of the screen. */
const menuSheet: Rect = { x: 588, y: 34, width: 668, height: 664 };

interface MenuBackdrop {
  readonly title: string;
  /** Area of the sheet without a pattern, for text. */
  readonly calm: Rect;
  readonly place: string;
  readonly person: Person;
}

/**
 * Draws the common parts of the slot menus and the settings: a blurred background, a character, the title, and the
 * sheet for the controls.
 */
export async function drawMenuBackdrop({ title, calm, place, person }: MenuBackdrop): Promise<string> {
  const { width, height } = screenSize;
  const veil = linearGradient(
    [
      { at: 0, colour: "#FFF6E4", opacity: 0.15 },
      { at: 0.5, colour: "#FFF6E4", opacity: 0.6 },
    ],
    0,
    0,
    width,
    0,
  );
  const soft = blur(14);
  const figure = placeFigure(drawFigure(person), person, 322, 252, 1.04);
  return [
    await blurredBackground(place, 7, 1.06),
    `${veil.definition}<rect width="${width}" height="${height}" fill="${veil.paint}"/>`,
    addFigureLight(figure, { width, height, top: 220 }, { ...stageLight, coolOpacity: 0.14 }),
    drawSheet(menuSheet, {
      radius: 30,
      shadow: 9,
      pattern: { size: 54, opacity: 0.15 },
      patternMask: `${soft.definition}${rectangle(menuSheet, 0, 'fill="#FFFFFF"')}${rectangle(inset(calm, 14), 20, `fill="#000000" ${soft.use}`)}`,
    }),
    drawHeading(title, 60, 132, title.length > 8 ? 78 : 92, { spacing: 1 }),
  ].join("");
}
