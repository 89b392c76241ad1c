import type { AppearAnimation } from "../../animation/AppearAnimation";
import { type EasingDescriptor, Easings } from "../../engine/platform/Easings";
import { type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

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

export interface TransitionDefaults {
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
  interpreter: Component_CommandInterpreter,
  easing?: EasingParams | null,
): EasingDescriptor | null {
  return easing ? Easings.fromValues(interpreter.numberValueOf(easing.type), easing.inOut ?? 0) : null;
}

/** What the command says of its transition; locked fields are those of the defaults. */
export function transitionOf(
  interpreter: Component_CommandInterpreter,
  params: TransitionParams,
  defaults: TransitionDefaults,
): Transition {
  const isAnimationGiven = params.animation && !isLocked(params, "animation.type");
  return {
    animation: isAnimationGiven ? (params.animation as AppearAnimation) : defaults.animation,
    easing: easingOf(interpreter, isLocked(params, "easing.type") ? defaults.easing : params.easing),
    duration: isLocked(params, "duration") ? defaults.duration : interpreter.durationValueOf(params.duration),
  };
}

interface Appearing {
  appearDuration: number;
  appearEasing: EasingParams;
  appearAnimation: AppearAnimation;
}

interface Disappearing {
  disappearDuration: number;
  disappearEasing: EasingParams;
  disappearAnimation: AppearAnimation;
}

/** The part of an object kind's defaults that holds for coming in. */
export function appearing(defaults: Appearing): TransitionDefaults {
  const { appearDuration, appearEasing, appearAnimation } = defaults;
  return { duration: appearDuration, easing: appearEasing, animation: appearAnimation };
}

/** The part that holds for leaving. */
export function disappearing(defaults: Disappearing): TransitionDefaults {
  const { disappearDuration, disappearEasing, disappearAnimation } = defaults;
  return { duration: disappearDuration, easing: disappearEasing, animation: disappearAnimation };
}
