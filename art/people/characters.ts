import { reduceColours } from "../lib/palette";
import { renderPng, svgDocument } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { cast } from "./cast";
import { drawFigure, placeFigure } from "./figure";
import { addFigureLight } from "./light";
import type { Person } from "./Person";

/**
 * A character's picture. The story sets the position of the picture's top left corner, so the figure must stay in its
 * place inside the picture.
 */
interface Canvas {
  readonly person: Person;
  readonly width: number;
  readonly height: number;
  /** Centre of the neck (x) and top of the hair (y), in pixels. */
  readonly axis: number;
  readonly top: number;
}

const canvases: Record<string, Canvas> = {
  "Steven Tavrune": { person: cast.steven, width: 1080, height: 800, axis: 540, top: 100 },
  Julius: { person: cast.julius, width: 1080, height: 720, axis: 540, top: 50 },
  Arvan: { person: cast.arvan, width: 1080, height: 1320, axis: 540, top: 620 },
  Aliyah: { person: cast.aliyah, width: 1080, height: 960, axis: 440, top: 290 },
  "Shinta Morvane": { person: cast.shinta, width: 1080, height: 820, axis: 540, top: 160 },
  "Alvin Tavrune": { person: cast.alvin, width: 1080, height: 840, axis: 540, top: 230 },
  "Boss Warnet": { person: cast.sebastian, width: 484, height: 1000, axis: 242, top: 310 },
  Keira: { person: cast.keira, width: 1080, height: 800, axis: 540, top: 100 },
  Samuel: { person: cast.samuel, width: 1080, height: 800, axis: 540, top: 100 },
};

const pixelsPerUnit = 0.9;
/** Distance from the top of the hair to the top of the skull, in units. */
const hairHeight = 27;

async function paintCharacter({ person, width, height, axis, top }: Canvas): Promise<Uint8Array[]> {
  const scale = pixelsPerUnit * (person.size ?? 1);
  const figure = placeFigure(drawFigure(person), person, axis, top + hairHeight * scale, scale);
  return [
    await reduceColours(
      renderPng(svgDocument(width, height, addFigureLight(figure, { width, height, top }))),
      0.3,
    ),
  ];
}

export const characterJobs: readonly PictureJob[] = Object.entries(canvases).map(([name, canvas]) => ({
  files: [`Characters/${name}.png`],
  painter: "art/people/characters.ts",
  paint: () => paintCharacter(canvas),
}));
