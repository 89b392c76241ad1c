/*
 * Carries out changes on an object that is already on the stage: parameters of a command are
 * resolved to plain values and handed to the object's animator. Animated changes are built with
 * `animation`, which works out duration and easing, lets a callback start the animator and then
 * passes the same duration to `interpreter.waitForCompletion`. Still masks, crops and motion blur
 * bypass that path: they write to the object directly and hold up no commands. `patiently` wraps a
 * finished operation and adds a wait of its own. Numbers arrive in the units of commands, such as
 * percentages or hundredths, and are scaled just before the animator gets them.
 */
import type { Component_Animator } from "../../animation/Component_Animator";
import { type MaskSettings, maskSource, showInMask } from "../../animation/Component_MaskAnimation";
import type { PathEffect, PathSegment } from "../../animation/Component_PathAnimation";
import { Mask } from "../../engine/graphics/Mask";
import type { MotionBlurRecord } from "../../engine/graphics/MotionBlur";
import { Color, type ColorRecord } from "../../engine/platform/Color";
import type { EasingDescriptor } from "../../engine/platform/Easings";
import { Rect } from "../../engine/platform/Rect";
import { Tone, type ToneRecord } from "../../engine/platform/Tone";
import type { Object_Visual } from "../../objects/Object_Visual";
import type { Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { type PlacementParams, type PositionParams, positionOf } from "./placing";
import { type EasingParams, easingOf } from "./transitions";

// What commands do to an object that is on the stage, whatever its kind.

export type StageObject = Object_Visual & { animator: Component_Animator; mask?: Mask; srcRect?: Rect };

export interface AnimationParams {
  duration?: Value<number>;
  easing?: EasingParams | null;
  waitForCompletion?: Flag;
}

/**
 * Common shape of the changes here, which lets a wrapper such as `patiently` take one operation
 * and return another.
 */
type Operation<Params> = (
  interpreter: Component_CommandInterpreter,
  object: StageObject,
  params: Params,
) => void;

/** What an animation begins with. */
interface Beginning<Params> {
  interpreter: Component_CommandInterpreter;
  object: StageObject;
  animator: Component_Animator;
  params: Params;
  /** Frames. */
  duration: number;
  easing: EasingDescriptor | null;
}

/** Makes an operation that begins an animation, and waits for its end if the command asks for it. */
export function animation<Params>(
  begin: (beginning: Beginning<Params>) => void,
  shortestDuration = 0,
): Operation<AnimationParams & Params> {
  return (interpreter, object, params) => {
    // The lower limit also turns a negative duration into 0 when no shortest duration is given.
    const duration = Math.max(interpreter.durationValueOf(params.duration), shortestDuration);
    const easing = easingOf(interpreter, params.easing);
    begin({ interpreter, object, animator: object.animator, params, duration, easing });
    // Runs after `begin` and gets the raised duration, so the wait matches the animation that was
    // started and not the bare parameter.
    interpreter.waitForCompletion(params, duration);
  };
}

/** The same for a change that holds the commands also while the live preview hurries. */
export function patiently<Params extends AnimationParams>(change: Operation<Params>): Operation<Params> {
  return (interpreter, object, params) => {
    change(interpreter, object, params);
    // The inner change has already called `waitForCompletion`; this further wait goes to
    // `interpreter.wait` directly. The duration is read from the parameters again, so a shortest
    // duration given to `animation` does not count here, and a duration of 0 adds no wait.
    const duration = interpreter.durationValueOf(params.duration);
    if (params.waitForCompletion && duration > 0) interpreter.wait(duration);
  };
}

interface MoveParams extends PlacementParams {
  position?: PositionParams;
}

export const moveObject = animation<MoveParams>((beginning) => {
  const { interpreter, object, animator, params, duration, easing } = beginning;
  const { x, y } = positionOf(interpreter, object, params, params.position);
  animator.moveTo(x, y, duration, easing);
});

/** Pictures, texts and videos keep their position in a record of its own. */
export function moveNumberedObject(
  interpreter: Component_CommandInterpreter,
  object: StageObject,
  params: AnimationParams & PlacementParams & { picture?: { position?: PositionParams } },
): void {
  // `position` stands after the spread, so the nested position replaces a top-level one. Without a
  // `picture` record it is undefined.
  moveObject(interpreter, object, { ...params, position: params.picture?.position });
}

interface PathParams {
  path: { data: PathSegment[]; effects?: { data: PathEffect[] } | null };
  loopType: number;
}

export const moveObjectPath = animation<PathParams>(({ animator, params, duration, easing }) => {
  const { data, effects } = params.path;
  // Missing or null effects both reach the animator as undefined.
  animator.movePath(data, params.loopType, duration, easing, effects?.data);
});

interface ShakeParams {
  range: PositionParams;
  /** Hundredths of a pixel a frame. */
  speed: Value<number>;
}

/**
 * In frames. `animation` raises shorter durations to this value, so a shake with duration 0 still
 * runs for 2 frames, while one of 20 keeps its 20.
 */
const SHORTEST_SHAKE = 2;

export const shakeObject = animation<ShakeParams>((beginning) => {
  const { interpreter, animator, params, duration, easing } = beginning;
  const x = interpreter.numberValueOf(params.range.x);
  const y = interpreter.numberValueOf(params.range.y);
  // A speed of 300 becomes 3 pixels a frame; the range is passed on unscaled.
  animator.shake({ x, y }, interpreter.numberValueOf(params.speed) / 100, duration, easing);
}, SHORTEST_SHAKE);

/** In percentages. */
export const zoomObject = animation<{ zooming: PositionParams }>((beginning) => {
  const { interpreter, animator, params, duration, easing } = beginning;
  // 200 becomes a factor of 2. The axes are read separately, so an object can be stretched in one
  // direction.
  const x = interpreter.numberValueOf(params.zooming.x) / 100;
  const y = interpreter.numberValueOf(params.zooming.y) / 100;
  animator.zoomTo(x, y, duration, easing);
});

interface RotateParams {
  direction: number;
  /** Hundredths of a degree a frame. */
  speed: Value<number>;
}

export const rotateObject = animation<RotateParams>((beginning) => {
  const { interpreter, animator, params, duration, easing } = beginning;
  // A speed of 100 becomes 1 degree a frame, and `direction` goes through unchanged.
  animator.rotate(params.direction, interpreter.numberValueOf(params.speed) / 100, duration, easing);
});

export const blendObject = animation<{ opacity: Value<number> }>((beginning) => {
  const { interpreter, animator, params, duration, easing } = beginning;
  // Opacity is not a percentage, unlike the zoom: 128 arrives as 128.
  animator.blendTo(interpreter.numberValueOf(params.opacity), duration, easing);
});

export const tintObject = animation<{ tone: ToneRecord }>(({ animator, params, duration, easing }) => {
  animator.tintTo(new Tone(params.tone), duration, easing);
});

/**
 * A flash takes no easing. One in the parameters is resolved by `animation` but has no effect.
 */
export const flashObject = animation<{ color: ColorRecord }>(({ animator, params, duration }) => {
  animator.flash(new Color(params.color), duration);
});

/** Mixes a colour into the object. */
export const colorObject = animation<{ color: ColorRecord }>(({ animator, params, duration, easing }) => {
  animator.colorTo(new Color(params.color), duration, easing);
});

interface MaskParams {
  /** `type` 0 is a still mask, which is there at once; any other sweeps to its `value`. */
  mask: MaskSettings & { type: number; ox?: Value<number>; oy?: Value<number> };
}

const sweepMask = animation<MaskParams>(({ animator, params, duration, easing }) => {
  animator.maskTo(params.mask, duration, easing);
});

export function maskObject(
  interpreter: Component_CommandInterpreter,
  object: StageObject,
  params: AnimationParams & MaskParams,
): void {
  const { mask: settings } = params;
  // Only the sweep uses duration, easing and `waitForCompletion`; the still mask below ignores
  // them.
  if (settings.type !== 0) {
    sweepMask(interpreter, object, params);
    return;
  }
  // Must come before the new settings, because a sweep that is still running would go on changing
  // the mask afterwards.
  object.animator.end("mask");
  // An existing mask object is kept and refilled; an object without one gets it here.
  object.mask ??= new Mask();
  const { mask } = object;
  mask.type = 0;
  mask.ox = interpreter.numberValueOf(settings.ox);
  mask.oy = interpreter.numberValueOf(settings.oy);
  showInMask(mask, maskSource(settings));
}

interface CropParams extends PositionParams {
  width: Value<number>;
  height: Value<number>;
}

/** Shows only a part of the object's image, at once. */
export function cropObject(
  interpreter: Component_CommandInterpreter,
  object: StageObject,
  params: CropParams,
): void {
  const width = interpreter.numberValueOf(params.width);
  const height = interpreter.numberValueOf(params.height);
  object.srcRect ??= new Rect();
  object.srcRect.set(interpreter.numberValueOf(params.x), interpreter.numberValueOf(params.y), width, height);
  // The drawn size follows the cut size, so the part is not stretched to the old size. A crop of
  // 40 by 30 at (10, 5) reads that area of the image and sets the object to 40 wide and 30 high,
  // while its own x and y stay as they are.
  object.dstRect.width = width;
  object.dstRect.height = height;
}

export interface MotionBlurParams {
  enabled?: Flag;
  delay?: number;
  opacity?: number;
  dissolveSpeed?: number;
}

export function blurObjectMotion(
  _interpreter: Component_CommandInterpreter,
  object: StageObject,
  params: { motionBlur?: MotionBlurParams | null },
): void {
  object.motionBlur.set(motionBlurOf(params.motionBlur));
}

/** Commands hold switches as numbers. */
export function motionBlurOf(params?: MotionBlurParams | null): MotionBlurRecord {
  // `enabled` comes after the spread, so a boolean replaces the number: 1 gives true, 0 gives
  // false. Null or missing parameters give just `{ enabled: false }`.
  return { ...params, enabled: Boolean(params?.enabled) };
}

interface EffectParams {
  /** 0 wobble, 1 blur, 2 pixelate. */
  type: number;
  /** Power in ten-thousandths, speed in hundredths; `orientation` 0 vertical, 1 horizontal, 2 both. */
  wobble?: { power: number; speed: number; orientation: number };
  /** Power in hundredths. */
  blur?: { power: number };
  pixelate?: { size: { width: number; height: number } };
}

export const distortObject = patiently(
  animation<EffectParams>(({ object: { effects }, animator, params, duration, easing }) => {
    const { type, wobble, blur, pixelate } = params;
    // Each branch needs both the type and its record. If the record is missing, nothing is
    // animated, but the waits around this callback still take place when the command asks for
    // them.
    if (type === 0 && wobble) {
      // A power of 500 becomes 0.05, and a speed of 200 becomes 2.
      animator.wobbleTo(wobble.power / 10000, wobble.speed / 100, duration, easing);
      effects.wobble.enabled = wobble.power > 0;
      // Each test rules out the opposite direction: 0 leaves vertical on alone, 1 leaves
      // horizontal on alone, and 2 passes both tests.
      effects.wobble.vertical = wobble.orientation !== 1;
      effects.wobble.horizontal = wobble.orientation !== 0;
    } else if (type === 1 && blur) {
      animator.blurTo(blur.power / 100, duration, easing);
    } else if (type === 2 && pixelate) {
      // The size is passed on unscaled, unlike the powers above.
      animator.pixelateTo(pixelate.size.width, pixelate.size.height, duration, easing);
      effects.pixelate.enabled = true;
    }
  }),
);
