import { Rect } from "../../platform/Rect";

const FRAME_X = 64;

/** Where the pieces of a window lie on its skin, in pixels. */
export const windowSkin = {
  /** Stretched over the inside, then this pattern laid over it. */
  background: new Rect(0, 0, 64, 64),
  pattern: new Rect(0, 64, 64, 64),
  /** Corners in the corners, edges between them. */
  frame: new Rect(FRAME_X, 0, 64, 64),
  cornerSize: 16,
  edgeThickness: 16,
  /** How far the background stays inside the border. */
  framePadding: 2,
  leftArrow: new Rect(FRAME_X + 16, 24, 16, 16),
  topArrow: new Rect(FRAME_X + 24, 16, 16, 16),
  rightArrow: new Rect(FRAME_X + 40, 24, 16, 16),
  bottomArrow: new Rect(FRAME_X + 24, 40, 16, 16),
  cursor: new Rect(FRAME_X, 64, 32, 32),
  cursorBorder: 2,
  /** Four pictures of the pause sign, two by two. */
  pause: new Rect(96, 64, 32, 32),
  pauseSize: 16,
};

export type WindowSkin = typeof windowSkin;
