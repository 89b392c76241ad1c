import type { MaskSettings } from "./Component_MaskAnimation";

/** Animation with which an object appears or disappears. */
export interface AppearAnimation {
  /** Value of `AnimationTypes`. */
  type: number;
  /** Side of the screen for a movement: 0 left, 1 top, 2 right, 3 bottom. */
  movement?: number;
  mask?: MaskSettings;
}
