import type { MaskSettings } from "./Component_MaskAnimation";

/** How an object comes into view or leaves it. */
export interface AppearAnimation {
  /** A value of `AnimationTypes`. */
  type: number;
  /** The side for a movement: 0 left, 1 top, 2 right, 3 bottom. */
  movement?: number;
  mask?: MaskSettings;
}
