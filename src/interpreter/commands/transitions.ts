import type { AppearAnimation } from "../../animation/AppearAnimation";
import { type EasingDescriptor, Easings } from "../../engine/platform/Easings";
import { AnimationTypes } from "../../engine/platform/enumerations";
import { type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandValues, Value } from "../Component_CommandValues";

export interface EasingParams {
  type: Value<number>;
  inOut: number;
}

/** Animation settings of commands that show, hide or change an object. */
export interface TransitionParams {
  duration?: Value<number>;
  easing?: EasingParams | null;
  animation?: AppearAnimation | null;
  waitForCompletion?: Flag;
  fieldFlags?: FieldFlags;
}

interface TransitionDefaults {
  duration: number;
  easing: EasingParams;
  animation: AppearAnimation;
}

export interface Transition {
  animation: AppearAnimation;
  /** Null means linear. */
  easing: EasingDescriptor | null;
  /** In frames. */
  duration: number;
}

/** Returns the easing of a command, or null (linear) if the command has none. */
export function easingOf(
  interpreter: Component_CommandValues,
  easing?: EasingParams | null,
): EasingDescriptor | null {
  return easing ? Easings.fromValues(interpreter.numberValueOf(easing.type), easing.inOut ?? 0) : null;
}

/** Returns the parameters of a command with `defaults` in place of its locked fields. */
export function withDefaults<Params extends TransitionParams>(
  params: Params,
  defaults: TransitionDefaults,
): Params {
  const isAnimationGiven = params.animation && !isLocked(params, "animation.type");
  return {
    ...params,
    animation: isAnimationGiven ? params.animation : defaults.animation,
    easing: isLocked(params, "easing.type") ? defaults.easing : params.easing,
    duration: isLocked(params, "duration") ? defaults.duration : params.duration,
  };
}

export const FADE: AppearAnimation = { type: AnimationTypes.BLENDING };

/** Evaluates the transition parameters of a command. If `animation` is missing, the object fades. */
export function transitionOf(
  interpreter: Component_CommandValues,
  { animation, easing, duration }: TransitionParams,
): Transition {
  return {
    animation: animation ?? FADE,
    easing: easingOf(interpreter, easing),
    duration: interpreter.durationValueOf(duration),
  };
}

interface AppearDefaults {
  appearDuration: number;
  appearEasing: EasingParams;
  appearAnimation: AppearAnimation;
}

interface DisappearDefaults {
  disappearDuration: number;
  disappearEasing: EasingParams;
  disappearAnimation: AppearAnimation;
}

export function appearDefaults(defaults: AppearDefaults): TransitionDefaults {
  const { appearDuration, appearEasing, appearAnimation } = defaults;
  return { duration: appearDuration, easing: appearEasing, animation: appearAnimation };
}

export function disappearDefaults(defaults: DisappearDefaults): TransitionDefaults {
  const { disappearDuration, disappearEasing, disappearAnimation } = defaults;
  return { duration: disappearDuration, easing: disappearEasing, animation: disappearAnimation };
}

/**
 * Marks an object as disappearing, and returns whether to start its exit animation. If the object is already
 * disappearing, the running animation continues, unless the new duration is 0.
 */
export function tryBeginLeaving(object: { isLeaving: boolean }, durationFrames: number): boolean {
  const canContinue = object.isLeaving && durationFrames > 0;
  object.isLeaving = true;
  return !canContinue;
}
