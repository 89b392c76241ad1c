import { linearGradient } from "../../lib/svg";
import type { Time } from "../times";

/** Size of all backdrops in pixels, equal to the size of the screen. */
export const WIDTH = 1280;
export const HEIGHT = 720;

/** Draws the colours of the sky. `horizon` is a share of the picture's height. */
export function drawSkyGradient({ outside }: Time, horizon: number): string {
  const stops = [
    { at: 0, colour: outside.high },
    { at: 1, colour: outside.low },
  ];
  const { paint, definition } = linearGradient(stops, 0, 0, 0, horizon * HEIGHT);
  return `${definition}<rect width="${WIDTH}" height="${HEIGHT}" fill="${paint}"/>`;
}
