import type { AppearAnimation } from "../../animation/AppearAnimation";
import { type EasingDescriptor, Easings } from "../../engine/platform/Easings";
import { AnimationTypes } from "../../engine/platform/enumerations";
import { type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandValues, Value } from "../Component_CommandValues";

export interface EasingParams {
  type: Value<number>;
  inOut: number;
}

/** How something comes, goes or changes, as commands say it. */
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
  /** None is linear. */
  easing: EasingDescriptor | null;
  /** In frames. */
  duration: number;
}

/** The easing that a command names; one that does not exist is linear. */
export function easingOf(
  interpreter: Component_CommandValues,
  easing?: EasingParams | null,
): EasingDescriptor | null {
  return easing ? Easings.fromValues(interpreter.numberValueOf(easing.type), easing.inOut ?? 0) : null;
}

/** What a command says of its transition; locked fields are those of the defaults. */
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

/** The same as animations take it. */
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

/** The part of an object kind's defaults that holds for coming in. */
export function appearDefaults(defaults: AppearDefaults): TransitionDefaults {
  const { appearDuration, appearEasing, appearAnimation } = defaults;
  return { duration: appearDuration, easing: appearEasing, animation: appearAnimation };
}

/** The part that holds for leaving. */
export function disappearDefaults(defaults: DisappearDefaults): TransitionDefaults {
  const { disappearDuration, disappearEasing, disappearAnimation } = defaults;
  return { duration: disappearDuration, easing: disappearEasing, animation: disappearAnimation };
}

/**
 * Marks an object as leaving, and tells whether it has to begin that: one that is leaving already goes on as it does,
 * unless it is to be gone at once.
 */
export function tryBeginLeaving(object: { isLeaving: boolean }, durationFrames: number): boolean {
  const isOnItsWay = object.isLeaving && durationFrames > 0;
  object.isLeaving = true;
  return !isOnItsWay;
}
