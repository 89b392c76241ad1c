/** The game's own pixels. Frames that are numbers are worked out from it once, when definitions register. */
export interface ScreenSize {
  width: number;
  height: number;
}
