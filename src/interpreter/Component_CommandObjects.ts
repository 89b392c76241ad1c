import type { Component_Animator } from "../animation/Component_Animator";
import { getMaskSource, setMaskSource } from "../animation/Component_MaskAnimation";
import type { PathEffect, PathSegment } from "../animation/Component_PathAnimation";
import { Mask } from "../engine/graphics/Mask";
import { CallBack } from "../engine/platform/CallBack";
import { Color, type ColorRecord } from "../engine/platform/Color";
import type { EasingDescriptor } from "../engine/platform/Easings";
import type { Point } from "../engine/platform/Point";
import { Rect } from "../engine/platform/Rect";
import { Tone, type ToneRecord } from "../engine/platform/Tone";
import { Object_ImageMap } from "../objects/Object_ImageMap";
import type { Object_Picture } from "../objects/Object_Picture";
import type { Object_Visual } from "../objects/Object_Visual";
import { anchorPoints } from "../runtime/objectPositions";
import { RecordManager } from "../services";
import { Component_CommandFlow } from "./Component_CommandFlow";
import type { Value } from "./Component_CommandValues";
import {
  type AnimationParams,
  type CropParams,
  type EffectParams,
  type MaskParams,
  type MotionBlurParams,
  type PathParams,
  type RotateParams,
  type ShakeParams,
  type StageObject,
  toMotionBlur,
} from "./commands/changeParams";
import { createOrChangePicture, type PictureParams } from "./commands/createPicture";
import type { GraphicParam } from "./commands/graphicName";
import {
  hasNamedPosition,
  type PlacementParams,
  type PositionParams,
  type ResolvedPosition,
} from "./commands/placing";
import { easingOf, type TransitionParams, transitionOf, tryBeginLeaving } from "./commands/transitions";

const MIN_SHAKE_FRAMES = 2;

/**
 * Changes objects of any kind on the stage. The parameters of a command set the duration and easing, and whether the
 * interpreter waits for the end.
 */
export abstract class Component_CommandObjects extends Component_CommandFlow {
  /** Starts an animation with the duration and easing of a command. */
  animate<Animated extends { animator: Component_Animator }>(
    object: Animated,
    params: AnimationParams,
    begin: (animator: Component_Animator, duration: number, easing: EasingDescriptor | null) => void,
  ): void {
    begin(object.animator, this.durationValueOf(params.duration), easingOf(this, params.easing));
    this.waitForCompletion(object, params);
  }

  /** Creates or changes the picture with the number `params.number`. Returns `null` while the image is loading. */
  createPicture(graphic: GraphicParam | undefined, params: PictureParams): Object_Picture | null {
    return createOrChangePicture(this, graphic, params);
  }

  showObject(object: StageObject, position: PositionParams, params: TransitionParams): void {
    const { animation, easing, duration } = transitionOf(this, params);
    const [x, y] = [this.numberValueOf(position.x), this.numberValueOf(position.y)];
    object.animator.appear(x, y, animation, easing, duration);
    this.waitForCompletion(object, params);
  }

  /**
   * Plays an object's exit animation and then disposes the object. Saved games keep `callback` only if it is a
   * `NamedHandler`.
   */
  eraseObject(
    object: StageObject,
    params: TransitionParams,
    callback?: ((object: StageObject) => void) | null,
  ): void {
    const { animation, easing, duration } = transitionOf(this, params);
    if (object instanceof Object_ImageMap) object.finish();
    if (tryBeginLeaving(object, duration) || callback) {
      const onEnd = CallBack("onNumberedObjectDisappear", this.scene.behavior, callback);
      object.animator.disappear(animation, easing, duration, onEnd);
    }
    this.waitForCompletion(object, params);
  }

  /** Anchor points by their number, for commands of host pages. */
  get graphicAnchorPointsByConstant(): readonly Point[] {
    return anchorPoints;
  }

  /** Returns the predefined position at `index` for an object, or (0, 0) if there is none. */
  predefinedObjectPosition(
    index: number,
    object: Pick<Object_Visual, "dstRect" | "zoom">,
    params?: PlacementParams,
  ): { x: number; y: number } {
    return RecordManager.system.objectPositions[index]?.func?.(object, params) ?? { x: 0, y: 0 };
  }

  /**
   * Returns the position that a command gives an object: a predefined position if `params` select one, else `position`.
   */
  positionOf(
    object: Pick<Object_Visual, "dstRect" | "zoom">,
    position: PositionParams | undefined,
    params: PlacementParams,
  ): { x: number; y: number } {
    if (hasNamedPosition(params)) {
      return this.predefinedObjectPosition(params.predefinedPositionId ?? 0, object, params);
    }
    return { x: this.numberValueOf(position?.x), y: this.numberValueOf(position?.y) };
  }

  /**
   * Recalculates the position of an object after its image has loaded, because the position depends on the object's
   * size. Does nothing if the object has moved in the meantime.
   */
  onObjectSized(object: StageObject, position: ResolvedPosition): void {
    const { dstRect } = object;
    // Compare whole pixels: an animation rounds the object's position at its end.
    const isThere = (["x", "y"] as const).every(
      (axis) => Math.round(dstRect[axis]) === Math.round(position[axis]),
    );
    if (isThere) Object.assign(dstRect, this.positionOf(object, position, position));
  }

  moveObject(
    object: StageObject,
    position: PositionParams | undefined,
    params: AnimationParams & PlacementParams,
  ): void {
    const { x, y } = this.positionOf(object, position, params);
    this.animate(object, params, (animator, ...timing) => animator.moveTo(x, y, ...timing));
  }

  moveObjectPath(
    object: StageObject,
    path: { data: PathSegment[]; effects?: { data: PathEffect[] } | null },
    params: PathParams,
  ): void {
    this.animate(object, params, (animator, ...timing) =>
      animator.movePath(path.data, params.loopType, ...timing, path.effects?.data),
    );
  }

  /** Scrolls an object's image along a path. The object itself does not move. */
  scrollObjectPath(object: StageObject, path: PathSegment[], params: PathParams): void {
    this.animate(object, params, (animator, ...timing) =>
      animator.scrollPath(path, params.loopType, ...timing),
    );
  }

  shakeObject(object: StageObject, params: ShakeParams): void {
    const range = { x: this.numberValueOf(params.range.x), y: this.numberValueOf(params.range.y) };
    const speed = this.numberValueOf(params.speed) / 100;
    const duration = Math.max(this.durationValueOf(params.duration), MIN_SHAKE_FRAMES);
    this.animate(object, { ...params, duration }, (animator, ...timing) =>
      animator.shake(range, speed, ...timing),
    );
  }

  /** Zooms an object to `params.zooming`, in percent. */
  zoomObject(object: StageObject, params: AnimationParams & { zooming: PositionParams }): void {
    const x = this.numberValueOf(params.zooming.x) / 100;
    const y = this.numberValueOf(params.zooming.y) / 100;
    this.animate(object, params, (animator, ...timing) => animator.zoomTo(x, y, ...timing));
  }

  rotateObject(object: StageObject, params: RotateParams): void {
    const speed = this.numberValueOf(params.speed) / 100;
    this.animate(object, params, (animator, ...timing) =>
      animator.rotate(params.direction, speed, ...timing),
    );
  }

  blendObject(object: StageObject, params: AnimationParams & { opacity: Value<number> }): void {
    const opacity = this.numberValueOf(params.opacity);
    this.animate(object, params, (animator, ...timing) => animator.blendTo(opacity, ...timing));
  }

  tintObject(object: StageObject, params: AnimationParams & { tone: ToneRecord }): void {
    const tone = new Tone(params.tone);
    this.animate(object, params, (animator, ...timing) => animator.tintTo(tone, ...timing));
  }

  flashObject(object: StageObject, params: AnimationParams & { color: ColorRecord }): void {
    const color = new Color(params.color);
    this.animate(object, params, (animator, duration) => animator.flash(color, duration));
  }

  maskObject(object: StageObject, params: MaskParams): void {
    const settings = params.mask;
    if (settings.type !== 0) {
      this.animate(object, params, (animator, ...timing) => animator.maskTo(settings, ...timing));
      return;
    }
    object.animator.end("mask");
    object.mask ??= new Mask();
    const { mask } = object;
    mask.type = 0;
    mask.ox = this.numberValueOf(settings.ox);
    mask.oy = this.numberValueOf(settings.oy);
    setMaskSource(mask, getMaskSource(settings));
  }

  /** Shows only a part of the object's image, without an animation. */
  cropObject(object: StageObject, params: CropParams): void {
    const width = this.numberValueOf(params.width);
    const height = this.numberValueOf(params.height);
    object.srcRect ??= new Rect();
    object.srcRect.set(this.numberValueOf(params.x), this.numberValueOf(params.y), width, height);
    object.dstRect.width = width;
    object.dstRect.height = height;
  }

  objectMotionBlur(object: StageObject, params: { motionBlur?: MotionBlurParams | null }): void {
    object.motionBlur.set(toMotionBlur(params.motionBlur));
  }

  /**
   * Starts a wobble, blur or pixelate effect. With `waitForCompletion`, the commands pause even while the live preview
   * skips ahead.
   */
  objectEffect(object: StageObject, params: EffectParams): void {
    const { type, wobble, blur, pixelate } = params;
    const { effects } = object;
    this.animate(object, params, (animator, ...timing) => {
      if (type === 0 && wobble) {
        animator.wobbleTo(wobble.power / 10000, wobble.speed / 100, ...timing);
        effects.wobble.enabled = wobble.power > 0;
        effects.wobble.vertical = wobble.orientation !== 1;
        effects.wobble.horizontal = wobble.orientation !== 0;
      } else if (type === 1 && blur) {
        animator.blurTo(blur.power / 100, ...timing);
      } else if (type === 2 && pixelate) {
        animator.pixelateTo(pixelate.size.width, pixelate.size.height, ...timing);
      }
    });
    this.waitEvenWhenSkipping(params);
  }
}
