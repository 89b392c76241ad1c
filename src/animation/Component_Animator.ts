import type { Coordinates, DisplayObject } from "../components/DisplayObject";
import { Video } from "../engine/graphics/Video";
import { CallBack } from "../engine/platform/CallBack";
import { Color } from "../engine/platform/Color";
import type { EasingDescriptor } from "../engine/platform/Easings";
import { AnimationTypes } from "../engine/platform/enumerations";
import type { Tone } from "../engine/platform/Tone";
import type { Object_Background } from "../objects/Object_Background";
import type { AnimationRecord } from "../runtime/records";
import type { AppearAnimation } from "./AppearAnimation";
import type { AnimationCallback, Component_Animation, Timing } from "./Component_Animation";
import { Component_AnimationKinds } from "./Component_AnimationKinds";
import type { Component_BlendAnimation } from "./Component_BlendAnimation";
import type { Component_BlurAnimation } from "./Component_BlurAnimation";
import type { Component_ColorAnimation } from "./Component_ColorAnimation";
import type { Component_FieldAnimation } from "./Component_FieldAnimation";
import type { Component_FrameAnimation } from "./Component_FrameAnimation";
import type { Component_ImageAnimation } from "./Component_ImageAnimation";
import type { Component_Live2DAnimation } from "./Component_Live2DAnimation";
import type { Component_MaskAnimation, MaskSettings } from "./Component_MaskAnimation";
import type { Component_MoveAnimation } from "./Component_MoveAnimation";
import type { Component_PathAnimation, PathEffect, PathSegment } from "./Component_PathAnimation";
import type { Component_PixelateAnimation } from "./Component_PixelateAnimation";
import type { Component_RotateAnimation } from "./Component_RotateAnimation";
import type { Component_ShakeAnimation } from "./Component_ShakeAnimation";
import type { Component_TintAnimation } from "./Component_TintAnimation";
import type { Component_WobbleAnimation } from "./Component_WobbleAnimation";
import type { Component_ZoomAnimation } from "./Component_ZoomAnimation";

type Ease = EasingDescriptor | null;
type Callback = AnimationCallback | null;

/**
 * Starts the animations of its object. Durations are in frames; the default easing is linear. A new animation usually
 * replaces a running one of the same kind. Most methods return the animation component.
 */
export class Component_Animator extends Component_AnimationKinds {
  /** Previous background, visible under the object until the object has appeared. Otherwise null. */
  otherObject: Object_Background | null = null;

  /** Also disposes the old background in `otherObject`, because no other object refers to it. */
  override dispose(): void {
    super.dispose();
    this.otherObject?.dispose();
    this.maskVideo?.removeViewer(this.object.mask!);
  }

  /** Updates the video of the object's mask and, during a background change, the previous background. */
  override update(): void {
    this.maskVideo?.update();
    this.otherObject?.update();
  }

  private get maskVideo(): Video | null {
    const source = this.object.mask?.source;
    return source instanceof Video ? source : null;
  }

  move(speedX: number, speedY: number, ...timing: Timing): Component_MoveAnimation {
    return this.moveAnimation.move(speedX, speedY, ...this.withDetachingCallback(timing));
  }

  moveTo(x: number, y: number, ...timing: Timing): Component_MoveAnimation {
    return this.moveAnimation.moveTo(x, y, ...this.withDetachingCallback(timing));
  }

  /**
   * Moves the object along a path. If the object is already following a path, only changes `loopType`: the value NONE
   * ends the repetitions.
   */
  movePath(
    path: PathSegment[],
    loopType: number,
    durationFrames: number,
    easing?: Ease,
    effects?: PathEffect[] | null,
  ): Component_PathAnimation {
    const animation = this.pathAnimation;
    if (animation.easing.isRunning) animation.loopType = loopType;
    else animation.start(path, loopType, durationFrames, easing, effects, this.detachingCallback());
    return animation;
  }

  scroll(speedX: number, speedY: number, ...timing: Timing): Component_MoveAnimation {
    return this.scrollAnimation.scroll(speedX, speedY, ...this.withDetachingCallback(timing));
  }

  scrollTo(x: number, y: number, ...timing: Timing): Component_MoveAnimation {
    return this.scrollAnimation.scrollTo(x, y, ...this.withDetachingCallback(timing));
  }

  scrollPath(path: PathSegment[], loopType: number, ...timing: Timing): Component_PathAnimation {
    const [durationFrames, easing, callback] = this.withDetachingCallback(timing);
    return this.scrollPathAnimation.scroll(path, loopType, durationFrames, easing, null, callback);
  }

  zoomTo(x: number, y: number, ...timing: Timing): Component_ZoomAnimation {
    return this.zoomAnimation.start(x, y, ...this.withDetachingCallback(timing));
  }

  blendTo(opacity: number, ...timing: Timing): Component_BlendAnimation {
    return this.blendAnimation.start(opacity, ...this.withDetachingCallback(timing));
  }

  l2dParameterTo(param: string, value: number, ...timing: Timing): Component_Live2DAnimation {
    return this.l2dAnimation.start(param, value, ...this.withDetachingCallback(timing));
  }

  blurTo(power: number, ...timing: Timing): Component_BlurAnimation {
    return this.blurAnimation.start(power, ...this.withDetachingCallback(timing));
  }

  pixelateTo(width: number, height: number, ...timing: Timing): Component_PixelateAnimation {
    return this.pixelateAnimation.start(width, height, ...this.withDetachingCallback(timing));
  }

  wobbleTo(power: number, speed: number, ...timing: Timing): Component_WobbleAnimation {
    return this.wobbleAnimation.start(power, speed, ...this.withDetachingCallback(timing));
  }

  colorTo(color: Color, ...timing: Timing): Component_ColorAnimation {
    return this.colorAnimation.start(color, ...this.withDetachingCallback(timing));
  }

  changeImages(images: string[], ...timing: Timing): Component_ImageAnimation {
    return this.imageAnimation.start(images, ...this.withDetachingCallback(timing));
  }

  playAnimation(record: AnimationRecord): Component_FrameAnimation {
    this.frameAnimation.refresh(record);
    return this.frameAnimation.start(this.detachingCallback());
  }

  /** Animates the numeric property with the path `field`, such as "o.opacity". "o" is the animated object. */
  change(value: number, field: string, ...timing: Timing): Component_FieldAnimation {
    return this.fieldAnimation.start(value, field, ...this.withDetachingCallback(timing));
  }

  shake(range: Coordinates, speed: number, ...timing: Timing): Component_ShakeAnimation {
    return this.shakeAnimation.start(range, speed, ...this.withDetachingCallback(timing));
  }

  tintTo(tone: Tone, ...timing: Timing): Component_TintAnimation {
    return this.tintAnimation.start(tone, ...this.withDetachingCallback(timing));
  }

  rotate(direction: number, speed: number, ...timing: Timing): Component_RotateAnimation {
    return this.rotateAnimation.rotate(direction, speed, ...this.withDetachingCallback(timing));
  }

  rotateTo(angle: number, ...timing: Timing): Component_RotateAnimation {
    return this.rotateAnimation.rotateTo(angle, ...this.withDetachingCallback(timing));
  }

  maskIn(mask: MaskSettings, ...timing: Timing): Component_MaskAnimation {
    return this.maskAnimation.maskIn(mask, ...this.withDetachingCallback(timing));
  }

  maskTo(mask: MaskSettings, ...timing: Timing): Component_MaskAnimation {
    return this.maskAnimation.maskTo(mask, ...this.withDetachingCallback(timing));
  }

  maskOut(mask: MaskSettings, ...timing: Timing): Component_MaskAnimation {
    return this.maskAnimation.maskOut(mask, ...this.withDetachingCallback(timing));
  }

  moveIn(x: number, y: number, side: number, ...timing: Timing): Component_MoveAnimation {
    return this.slideAnimation.moveIn(x, y, side, ...this.withDetachingCallback(timing));
  }

  moveOut(side: number, ...timing: Timing): Component_MoveAnimation {
    return this.slideAnimation.moveOut(side, ...this.withDetachingCallback(timing));
  }

  /** Fades in the object from an opacity of 0. */
  show(...timing: Timing): Component_BlendAnimation {
    this.object.opacity = 0;
    // Update the drawable now. Otherwise, the next frame would still show the old opacity.
    if (!this.object.disposed) this.object.visual?.update();
    return this.blendTo(255, ...timing);
  }

  hide(...timing: Timing): Component_BlendAnimation {
    return this.blendTo(0, ...timing);
  }

  /** Gives the object a colour immediately, and then fades the colour out. */
  flash(color: Color, durationFrames: number): Component_ColorAnimation {
    this.object.color ??= new Color();
    this.object.color.setFromObject(color);
    return this.colorTo(new Color(color.red, color.green, color.blue, 0), durationFrames);
  }

  /** Shows the object with an animation. Unlike in most other methods, the easing comes before the duration. */
  appear(
    x: number,
    y: number,
    animation: AppearAnimation,
    easing: Ease | undefined,
    durationFrames: number,
    callback?: Callback,
  ): Component_Animation {
    this.object.visible = true;
    switch (animation.type) {
      case AnimationTypes.MOVEMENT:
        return this.moveIn(x, y, animation.movement ?? 0, durationFrames, easing, callback);
      case AnimationTypes.MASKING:
        return this.maskIn(animation.mask ?? {}, durationFrames, easing, callback);
      default:
        return this.show(durationFrames, easing, callback);
    }
  }

  /** Starts the animation of an object that disappears. The callback has to hide or dispose the object. */
  disappear(
    animation: AppearAnimation,
    easing: Ease | undefined,
    durationFrames: number,
    callback?: Callback,
  ): Component_Animation {
    this.object.visible = true;
    switch (animation.type) {
      case AnimationTypes.MOVEMENT:
        return this.moveOut(animation.movement ?? 0, durationFrames, easing, callback);
      case AnimationTypes.MASKING:
        return this.maskOut(animation.mask ?? {}, durationFrames, easing, callback);
      default:
        return this.hide(durationFrames, easing, callback);
    }
  }

  /** Makes the object visible, like setting `visible`. Kept for older callers. */
  open(): void {
    this.object.visible = true;
  }

  close(): void {
    this.object.visible = false;
  }

  /** Removes a finished animation from its object. Animations of host pages use this method as their callback. */
  callback(object: DisplayObject, animation: Component_Animation): void {
    object.removeComponent(animation);
  }

  /**
   * Removes a finished animation from its object, and then runs the caller's callback. Saved games refer to this method
   * by name.
   */
  onBlendFinish(object: DisplayObject, animation: Component_Animation, callback?: Callback): void {
    object.removeComponent(animation);
    callback?.(object);
  }

  /** Returns the timing with a callback that also removes the animation from the object at the end. */
  private withDetachingCallback([durationFrames, easing, callback]: Timing): Timing {
    return [durationFrames, easing, this.detachingCallback(callback)];
  }

  private detachingCallback(callback?: Callback): AnimationCallback {
    return CallBack("onBlendFinish", this, callback);
  }
}
