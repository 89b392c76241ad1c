import { linearGradient } from "../../lib/svg";
import type { Time } from "../times";

/** Backdrops are drawn in the size of the screen. */
export const WIDTH = 1280;
export const HEIGHT = 720;

/** Sky from the top of the picture down to the horizon, a share of its height. */
export function drawSkyGradient({ outside }: Time, horizon: number): string {
  const stops = [
    { at: 0, colour: outside.high },
    { at: 1, colour: outside.low },
  ];
  const { paint, definition } = linearGradient(stops, 0, 0, 0, horizon * HEIGHT);
  return `${definition}<rect width="${WIDTH}" height="${HEIGHT}" fill="${paint}"/>`;
}
