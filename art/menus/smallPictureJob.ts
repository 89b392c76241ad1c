import type { Size } from "../../game/geometry";
import { reduceColours } from "../lib/palette";
import { renderPng, svgDocument } from "../lib/svg";
import type { PictureJob } from "../PictureJob";

/** Creates the job for a picture of the user interface. `painter` is the path of the calling module. */
export function smallPictureJob(painter: string, file: string, size: Size, draw: () => string): PictureJob {
  return {
    files: [`${file}.png`],
    painter,
    paint: async () => [await reduceColours(renderPng(svgDocument(size.width, size.height, draw())))],
  };
}
