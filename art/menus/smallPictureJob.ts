import type { Size } from "../../game/geometry";
import { reduceColours } from "../lib/palette";
import { renderPng, svgDocument } from "../lib/svg";
import type { PictureJob } from "../PictureJob";

/** A job for a picture of the interface that has no states. `painter` is the file that calls. */
export function smallPictureJob(painter: string, file: string, size: Size, draw: () => string): PictureJob {
  return {
    files: [`${file}.png`],
    painter,
    paint: async () => [await reduceColours(renderPng(svgDocument(size.width, size.height, draw())))],
  };
}
