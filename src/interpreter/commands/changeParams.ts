import type { Component_Animator } from "../../animation/Component_Animator";
import type { MaskSettings } from "../../animation/Component_MaskAnimation";
import type { Mask } from "../../engine/graphics/Mask";
import type { MotionBlurRecord } from "../../engine/graphics/MotionBlur";
import type { Rect } from "../../engine/platform/Rect";
import type { Object_Visual } from "../../objects/Object_Visual";
import type { Flag } from "../Command";
import type { Value } from "../Component_CommandValues";
import type { PositionParams } from "./placing";
import type { EasingParams } from "./transitions";

/** Visible object that commands can animate, such as a picture or a character. */
export type StageObject = Object_Visual & { animator: Component_Animator; mask?: Mask; srcRect?: Rect };

export interface AnimationParams {
  duration?: Value<number>;
  easing?: EasingParams | null;
  waitForCompletion?: Flag;
}

export interface PathParams extends AnimationParams {
  /** A value of `AnimationLoopType`. */
  loopType: number;
}

export interface ShakeParams extends AnimationParams {
  range: PositionParams;
  /** In hundredths of a pixel per frame. */
  speed: Value<number>;
}

export interface RotateParams extends AnimationParams {
  /** 0 increases the angle, 1 decreases it. */
  direction: number;
  /** In hundredths of a degree per frame. */
  speed: Value<number>;
}

export interface MaskParams extends AnimationParams {
  /** `type` 0 shows a static mask immediately; other types animate the mask to `value`. */
  mask: MaskSettings & { type: number; ox?: Value<number>; oy?: Value<number> };
}

export interface CropParams extends PositionParams {
  width: Value<number>;
  height: Value<number>;
}

export interface MotionBlurParams {
  enabled?: Flag;
  delay?: number;
  opacity?: number;
  dissolveSpeed?: number;
}

export interface EffectParams extends AnimationParams {
  /** 0 wobble, 1 blur, 2 pixelate. */
  type: number;
  /**
   * Power in ten-thousandths of the texture's size, speed in hundredths of a radian per frame; `orientation` 0
   * vertical, 1 horizontal, 2 both.
   */
  wobble?: { power: number; speed: number; orientation: number };
  /** `power` is 100 times the `power` of `BlurEffect`. */
  blur?: { power: number };
  pixelate?: { size: { width: number; height: number } };
}

/** Converts a command's motion blur settings: `enabled` becomes a boolean. */
export function toMotionBlur(params?: MotionBlurParams | null): MotionBlurRecord {
  return { ...params, enabled: Boolean(params?.enabled) };
}
