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

/** One step of a flow. Without a `type` it only waits. */
export interface AnimationStep {
  type?: string;
  /** Frames. A formula is read only in flows that play once. */
  duration?: unknown;
  /** A name such as "cubic_in". */
  easing?: string;
  /** The next step follows when this one has ended; without a type, after so many updates. */
  wait?: boolean | number;
  /** False runs the step once until its record is reset. */
  repeat?: boolean;
  /** What the step animates instead of the control: an object, a list of them, or a formula that gives either. */
  target?: unknown;
  /** For "changeTo", with the value that a reset of the record brings back. */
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
  /** Per cent. */
  zoom?: number[];
  /** Degrees or pixels a frame. */
  speed?: number | number[];
  range?: number[];
  animation?: AppearAnimation;
  /** The step has run and is passed over. */
  executed?: boolean;
  /** How often it was started since its record was reset. */
  startCount?: number;
}

/** Steps that a control goes through when one of the record's events fires. */
export interface UIAnimationRecord extends HandlerRecord {
  flow?: AnimationStep[];
  /** Starts over when its events or conditions stop holding; true unless said otherwise. */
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
  // Scrolls until something else moves the control.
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

/** Starts a step on a control. An unknown type, or none, starts nothing. */
export function startStep(step: AnimationStep, duration: number, target: Object_UIElement): void {
  const start = Object.hasOwn(stepStarters, step.type ?? "") ? stepStarters[step.type as string] : undefined;
  if (!start) return;
  const easing = step.easing ? Easings.fromString(step.easing) : undefined;
  start({ step, duration, easing, target, animator: getOrAddAnimator(target) });
  // A change without duration must show in this frame.
  if (duration === 0 && step.type !== "shake") (target.visual ?? target.behavior)?.update();
}

/** The first record that answers to an event name. */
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
