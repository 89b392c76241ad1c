import type { AppearAnimation } from "../../animation/AppearAnimation";
import { Component_Animator } from "../../animation/Component_Animator";
import { Color } from "../../engine/platform/Color";
import { type EasingDescriptor, Easings } from "../../engine/platform/Easings";
import { Tone } from "../../engine/platform/Tone";
import type { SoundRecord } from "../../runtime/records";
import { AudioManager, RecordManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { Component_BindingHandler } from "./Component_BindingHandler";
import { type HandlerRecord, listensTo } from "./Component_Handler";

/** One step of an animation. A step without a `type` only waits. */
export interface AnimationStep {
  type?: string;
  /** Duration in frames. Only `Component_AnimationExecutor` accepts a formula. */
  duration?: unknown;
  /** Name of the easing, such as "cubic_in". */
  easing?: string;
  /** True: the next step starts when this step has ended. Number: frames to wait, in steps without a `type`. */
  wait?: boolean | number;
  /** False: the step runs only once until the animation is reset. Ignored for steps with `wait`. */
  repeat?: boolean;
  /**
   * Object to animate instead of the control, a list of objects, or a formula that returns either.
   * `Component_AnimationExecutor` ignores this field.
   */
  target?: unknown;
  /** Property path that "changeTo" animates to `value`. Resetting the animation sets the property to `reset`. */
  field?: string;
  value?: number | string;
  reset?: number | string;
  sound?: SoundRecord;
  mask?: string;
  vague?: number;
  images?: string[];
  animationId?: string;
  opacity?: number;
  color?: number[];
  tone?: number[];
  position?: number[];
  angle?: number;
  /** Zoom in percent, as [x, y]. */
  zoom?: number[];
  /** Speed per frame: in degrees for "rotate", otherwise in pixels. */
  speed?: number | number[];
  range?: number[];
  animation?: AppearAnimation;
  /** Whether the step has already run and is now skipped. */
  executed?: boolean;
  /** Total number of starts on all targets since the animation was last reset. */
  startCount?: number;
}

/** Animation of a control, with its steps in `flow`. */
export interface UIAnimationRecord extends HandlerRecord {
  flow?: AnimationStep[];
  /** Whether the animation is reset when its events or conditions no longer apply. Default: true. */
  clear?: boolean;
  pointer?: number;
  waitCounter?: number;
  cleared?: boolean;
}

interface StepRun {
  step: AnimationStep;
  duration: number;
  easing: EasingDescriptor | undefined;
  target: Object_UIElement;
  animator: Component_Animator;
}

const stepStarters: Record<string, ((run: StepRun) => void) | undefined> = {
  sound: ({ step }) => {
    if (step.sound) AudioManager.playSound(step.sound);
  },
  maskTo: ({ step, duration, easing, animator }) => {
    const { value, mask, vague } = step;
    animator.maskTo(
      { value: Number(value), graphic: { name: mask }, vague, sourceType: 0 },
      duration,
      easing,
    );
  },
  changeImages: ({ step, duration, easing, animator }) => {
    animator.changeImages(step.images ?? [], duration, easing);
  },
  playAnimation: ({ step, animator }) => {
    const record = RecordManager.animations[step.animationId ?? ""];
    if (record) animator.playAnimation(record);
  },
  changeTo: ({ step, duration, easing, target, animator }) => {
    const value = Number(Component_BindingHandler.fieldValue(target, step.value));
    if (step.field) animator.change(value, step.field, duration, easing);
  },
  blendTo: ({ step, duration, easing, animator }) => {
    animator.blendTo(step.opacity ?? 255, duration, easing);
  },
  colorTo: ({ step, duration, easing, animator }) => {
    animator.colorTo(Color.fromArray(step.color ?? []), duration, easing);
  },
  tintTo: ({ step, duration, easing, animator }) => {
    animator.tintTo(Tone.fromArray(step.tone ?? []), duration, easing);
  },
  moveTo: ({ step, duration, easing, animator }) => {
    const [x, y] = toPair(step.position);
    animator.moveTo(x, y, duration, easing);
  },
  moveBy: ({ step, duration, easing, target, animator }) => {
    const [dx, dy] = toPair(step.position);
    animator.moveTo(target.dstRect.x + dx, target.dstRect.y + dy, duration, easing);
  },
  rotate: ({ step, duration, easing, animator }) => {
    animator.rotate(0, Number(step.speed), duration, easing);
  },
  rotateTo: ({ step, duration, easing, animator }) => {
    animator.rotateTo(step.angle ?? 0, duration, easing);
  },
  zoomTo: ({ step, duration, easing, animator }) => {
    const [x, y] = toPair(step.zoom);
    animator.zoomTo(x / 100, y / 100, duration, easing);
  },
  // A "scroll" step has no duration: the image scrolls until another "scroll" step starts.
  scroll: ({ step, easing, animator }) => {
    const [x, y] = toPair(step.speed);
    animator.scroll(x, y, 0, easing);
  },
  move: ({ step, duration, easing, animator }) => {
    const [x, y] = toPair(step.speed);
    animator.move(x, y, duration, easing);
  },
  shake: ({ step, duration, easing, animator }) => {
    const [x, y] = toPair(step.range);
    animator.shake({ x, y }, Number(step.speed), duration, easing);
  },
  appear: ({ step, duration, easing, target, animator }) => {
    const { x, y } = target.dstRect;
    if (step.animation) animator.appear(x, y, step.animation, easing, duration);
  },
  disappear: ({ step, duration, easing, animator }) => {
    if (step.animation) animator.disappear(step.animation, easing, duration);
  },
};

/** Starts an animation step on a control. Does nothing if the step's type is missing or unknown. */
export function startStep(step: AnimationStep, duration: number, target: Object_UIElement): void {
  const start = Object.hasOwn(stepStarters, step.type ?? "") ? stepStarters[step.type as string] : undefined;
  if (!start) return;
  const easing = step.easing ? Easings.fromString(step.easing) : undefined;
  start({ step, duration, easing, target, animator: getOrAddAnimator(target) });
  // A change without a duration must be visible in this frame.
  if (duration === 0 && step.type !== "shake") (target.visual ?? target.behavior)?.update();
}

/** Returns the first animation that has this event. */
export function findAnimation(
  animations: UIAnimationRecord[] | null | undefined,
  event: string,
): UIAnimationRecord | undefined {
  return animations?.find((record) => listensTo(record, event));
}

function getOrAddAnimator(control: Object_UIElement): Component_Animator {
  if (!control.animator) {
    control.animator = new Component_Animator();
    control.addComponent(control.animator);
  }
  return control.animator;
}

function toPair(values: number | number[] | undefined): [number, number] {
  return Array.isArray(values) ? [values[0] ?? 0, values[1] ?? 0] : [0, 0];
}
