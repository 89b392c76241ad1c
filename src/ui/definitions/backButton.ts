import type { ScreenSize } from "./ScreenSize";

/** Where every menu has its way back: under the right thumb. */
export function backButtonFrame({ width, height }: ScreenSize): number[] {
  return [width - 170, height - 65, 150, 45];
}
