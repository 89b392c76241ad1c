import type { Component_Animator } from "../../animation/Component_Animator";
import { type MaskSettings, maskSource } from "../../animation/Component_MaskAnimation";
import type { PathEffect, PathSegment } from "../../animation/Component_PathAnimation";
import { Mask } from "../../engine/graphics/Mask";
import type { MotionBlurRecord } from "../../engine/graphics/MotionBlur";
import { Video } from "../../engine/graphics/Video";
import { Color, type ColorRecord } from "../../engine/platform/Color";
import { Rect } from "../../engine/platform/Rect";
import { Tone, type ToneRecord } from "../../engine/platform/Tone";
import type { Object_Visual } from "../../objects/Object_Visual";
import type { Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { type PlacementParams, type PositionParams, positionOf } from "./placing";
import { type EasingParams, easingOf } from "./transitions";

// What commands do to an object that is on the stage, whatever its kind. Each lets the interpreter wait if the
// command asks for it.

export type StageObject = Object_Visual & { animator: Component_Animator; mask?: Mask; srcRect?: Rect };

export interface AnimationParams {
  duration?: Value<number>;
  easing?: EasingParams | null;
  waitForCompletion?: Flag;
}

type Interpreter = Component_CommandInterpreter;

export interface MoveParams extends AnimationParams, PlacementParams {
  position?: PositionParams;
}

export function moveObject(interpreter: Interpreter, object: StageObject, params: MoveParams): void {
  const { x, y } = positionOf(interpreter, object, params, params.position);
  const { duration, easing } = timingOf(interpreter, params);
  object.animator.moveTo(x, y, duration, easing);
  interpreter.waitForCompletion(params, duration);
}

/** Pictures, texts and videos keep their position in a record of its own. */
export function moveNumberedObject(
  interpreter: Interpreter,
  object: StageObject,
  params: Omit<MoveParams, "position"> & { picture?: { position?: PositionParams } },
): void {
  moveObject(interpreter, object, { ...params, position: params.picture?.position });
}

export interface PathParams extends AnimationParams {
  path: { data: PathSegment[]; effects?: { data: PathEffect[] } | null };
  loopType: number;
}

export function moveObjectPath(interpreter: Interpreter, object: StageObject, params: PathParams): void {
  const { duration, easing } = timingOf(interpreter, params);
  const { data, effects } = params.path;
  object.animator.movePath(data, params.loopType, duration, easing, effects?.data);
  interpreter.waitForCompletion(params, duration);
}

export interface ShakeParams extends AnimationParams {
  range: PositionParams;
  /** Hundredths of a pixel a frame. */
  speed: Value<number>;
}

const SHORTEST_SHAKE = 2;

export function shakeObject(interpreter: Interpreter, object: StageObject, params: ShakeParams): void {
  const { duration, easing } = timingOf(interpreter, params);
  const frames = Math.max(duration, SHORTEST_SHAKE);
  const range = {
    x: interpreter.numberValueOf(params.range.x),
    y: interpreter.numberValueOf(params.range.y),
  };
  object.animator.shake(range, interpreter.numberValueOf(params.speed) / 100, frames, easing);
  interpreter.waitForCompletion(params, frames);
}

export interface ZoomParams extends AnimationParams {
  /** Percentages. */
  zooming: PositionParams;
}

export function zoomObject(interpreter: Interpreter, object: StageObject, params: ZoomParams): void {
  const { duration, easing } = timingOf(interpreter, params);
  const x = interpreter.numberValueOf(params.zooming.x) / 100;
  const y = interpreter.numberValueOf(params.zooming.y) / 100;
  object.animator.zoomTo(x, y, duration, easing);
  interpreter.waitForCompletion(params, duration);
}

export interface RotateParams extends AnimationParams {
  direction: number;
  /** Hundredths of a degree a frame. */
  speed: Value<number>;
}

export function rotateObject(interpreter: Interpreter, object: StageObject, params: RotateParams): void {
  const { duration, easing } = timingOf(interpreter, params);
  const speed = interpreter.numberValueOf(params.speed) / 100;
  object.animator.rotate(params.direction, speed, duration, easing);
  interpreter.waitForCompletion(params, duration);
}

export function blendObject(
  interpreter: Interpreter,
  object: StageObject,
  params: AnimationParams & { opacity: Value<number> },
): void {
  const { duration, easing } = timingOf(interpreter, params);
  object.animator.blendTo(interpreter.numberValueOf(params.opacity), duration, easing);
  interpreter.waitForCompletion(params, duration);
}

export function tintObject(
  interpreter: Interpreter,
  object: StageObject,
  params: AnimationParams & { tone: ToneRecord },
): void {
  const { duration, easing } = timingOf(interpreter, params);
  object.animator.tintTo(new Tone(params.tone), duration, easing);
  interpreter.waitForCompletion(params, duration);
}

export function flashObject(
  interpreter: Interpreter,
  object: StageObject,
  params: AnimationParams & { color: ColorRecord },
): void {
  const { duration } = timingOf(interpreter, params);
  object.animator.flash(new Color(params.color), duration);
  interpreter.waitForCompletion(params, duration);
}

interface MaskParams extends AnimationParams {
  /** `type` 0 is a still mask, which is there at once; any other sweeps to its `value`. */
  mask: MaskSettings & { type: number; ox?: Value<number>; oy?: Value<number> };
}

export function maskObject(interpreter: Interpreter, object: StageObject, params: MaskParams): void {
  const { mask: settings } = params;
  if (settings.type !== 0) {
    const { duration, easing } = timingOf(interpreter, params);
    object.animator.maskTo(settings, duration, easing);
    interpreter.waitForCompletion(params, duration);
    return;
  }
  object.mask ??= new Mask();
  const { mask } = object;
  if (mask.source instanceof Video) mask.source.pause();
  mask.type = 0;
  mask.ox = interpreter.numberValueOf(settings.ox);
  mask.oy = interpreter.numberValueOf(settings.oy);
  mask.source = maskSource(settings);
}

interface CropParams extends PositionParams {
  width: Value<number>;
  height: Value<number>;
}

/** Shows only a part of the object's image, at once. */
export function cropObject(interpreter: Interpreter, object: StageObject, params: CropParams): void {
  const width = interpreter.numberValueOf(params.width);
  const height = interpreter.numberValueOf(params.height);
  object.srcRect ??= new Rect();
  object.srcRect.set(interpreter.numberValueOf(params.x), interpreter.numberValueOf(params.y), width, height);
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
  _interpreter: Interpreter,
  object: StageObject,
  params: { motionBlur?: MotionBlurParams | null },
): void {
  object.motionBlur.set(motionBlurOf(params.motionBlur));
}

/** Commands hold switches as numbers. */
export function motionBlurOf(params?: MotionBlurParams | null): MotionBlurRecord {
  return { ...params, enabled: Boolean(params?.enabled) };
}

interface EffectParams extends AnimationParams {
  /** 0 wobble, 1 blur, 2 pixelate. */
  type: number;
  /** Power in ten-thousandths, speed in hundredths; `orientation` 0 vertical, 1 horizontal, 2 both. */
  wobble?: { power: number; speed: number; orientation: number };
  /** Power in hundredths. */
  blur?: { power: number };
  pixelate?: { size: { width: number; height: number } };
}

export function distortObject(interpreter: Interpreter, object: StageObject, params: EffectParams): void {
  const { animator, effects } = object;
  const { type, wobble, blur, pixelate } = params;
  const { duration, easing } = timingOf(interpreter, params);
  if (type === 0 && wobble) {
    animator.wobbleTo(wobble.power / 10000, wobble.speed / 100, duration, easing);
    effects.wobble.enabled = wobble.power > 0;
    effects.wobble.vertical = wobble.orientation !== 1;
    effects.wobble.horizontal = wobble.orientation !== 0;
  } else if (type === 1 && blur) {
    animator.blurTo(blur.power / 100, duration, easing);
    effects.blur.enabled = true;
  } else if (type === 2 && pixelate) {
    animator.pixelateTo(pixelate.size.width, pixelate.size.height, duration, easing);
    effects.pixelate.enabled = true;
  }
  waitEvenInPreview(interpreter, params);
}

/** Changes of the whole picture hold the commands also while the live preview hurries. */
export function waitEvenInPreview(interpreter: Interpreter, params: AnimationParams): void {
  const duration = interpreter.durationValueOf(params.duration);
  if (params.waitForCompletion && duration > 0) interpreter.wait(duration);
}

function timingOf(interpreter: Interpreter, { duration, easing }: AnimationParams) {
  return { duration: interpreter.durationValueOf(duration), easing: easingOf(interpreter, easing) };
}
