import type { ScreenSize } from "./ScreenSize";

/** Returns the frame of a menu's back button, at the bottom right within reach of the thumb. */
export function backButtonFrame({ width, height }: ScreenSize): number[] {
  return [width - 170, height - 65, 150, 45];
}
