/** Size of the game's screen in game pixels. Definitions read the size once; later changes have no effect. */
export interface ScreenSize {
  width: number;
  height: number;
}
