import { Component } from "../components/Component";
import type { Coordinates, DisplayObject } from "../components/DisplayObject";
import { Video } from "../engine/graphics/Video";
import { CallBack } from "../engine/platform/CallBack";
import { Color } from "../engine/platform/Color";
import type { EasingDescriptor } from "../engine/platform/Easings";
import { AnimationTypes } from "../engine/platform/enumerations";
import type { Tone } from "../engine/platform/Tone";
import type { AnimationRecord } from "../runtime/records";
import type { AppearAnimation } from "./AppearAnimation";
import type { AnimationCallback, Component_Animation } from "./Component_Animation";
import { Component_BlendAnimation } from "./Component_BlendAnimation";
import { Component_BlurAnimation } from "./Component_BlurAnimation";
import { Component_ColorAnimation } from "./Component_ColorAnimation";
import { Component_FieldAnimation } from "./Component_FieldAnimation";
import { Component_FrameAnimation } from "./Component_FrameAnimation";
import { Component_ImageAnimation } from "./Component_ImageAnimation";
import { Component_Live2DAnimation } from "./Component_Live2DAnimation";
import { Component_MaskAnimation, type MaskSettings } from "./Component_MaskAnimation";
import { Component_MoveAnimation } from "./Component_MoveAnimation";
import { Component_PathAnimation, type PathEffect, type PathSegment } from "./Component_PathAnimation";
import { Component_PixelateAnimation } from "./Component_PixelateAnimation";
import { Component_RotateAnimation } from "./Component_RotateAnimation";
import { Component_ShakeAnimation } from "./Component_ShakeAnimation";
import { Component_TintAnimation } from "./Component_TintAnimation";
import { Component_WobbleAnimation } from "./Component_WobbleAnimation";
import { Component_ZoomAnimation } from "./Component_ZoomAnimation";

type Ease = EasingDescriptor | null;
type Callback = AnimationCallback | null;

/**
 * Starts every animation of its object. Durations are frames, easings pairs (none is linear). One component of each
 * kind is made when it is first needed, sits on the object while it runs, and is used again; so a second animation
 * of a kind replaces the first. Each operation returns the component that it started.
 */
export class Component_Animator extends Component<DisplayObject> {
  /** The components made so far, by kind: most objects use one or two, which keeps saved games small. */
  animations: Record<string, Component_Animation> = {};
  /** The background that this one replaces, while it comes in. */
  otherObject: DisplayObject | null = null;

  /** A background that is still being replaced is in no list, so it goes with the one that replaces it. */
  override dispose(): void {
    super.dispose();
    this.otherObject?.dispose();
    this.maskVideo?.pause();
  }

  /** Keeps a video running that serves as the object's mask. */
  override update(): void {
    this.maskVideo?.update();
  }

  private get maskVideo(): Video | null {
    const source = this.object.mask?.source;
    return source instanceof Video ? source : null;
  }

  move(speedX: number, speedY: number, durationFrames: number, easing?: Ease): Component_MoveAnimation {
    const animation = this.attach("move", Component_MoveAnimation);
    animation.move(speedX, speedY, durationFrames, easing, this.detaching());
    return animation;
  }

  moveTo(x: number, y: number, durationFrames: number, easing?: Ease): Component_MoveAnimation {
    const animation = this.attach("move", Component_MoveAnimation);
    animation.moveTo(x, y, durationFrames, easing, this.detaching());
    return animation;
  }

  /** While a path runs, only its loop type changes; NONE lets it end with the pass under way. */
  movePath(
    path: PathSegment[],
    loopType: number,
    durationFrames: number,
    easing?: Ease,
    effects?: PathEffect[] | null,
  ): Component_PathAnimation {
    const running = this.object.components.find((component) => component instanceof Component_PathAnimation);
    if (running) {
      running.loopType = loopType;
      return running;
    }
    const animation = this.attach("path", Component_PathAnimation);
    animation.start(path, loopType, durationFrames, easing, effects, this.detaching());
    return animation;
  }

  scroll(speedX: number, speedY: number, durationFrames: number, easing?: Ease): Component_MoveAnimation {
    const animation = this.attach("move", Component_MoveAnimation);
    animation.scroll(speedX, speedY, durationFrames, easing, this.detaching());
    return animation;
  }

  scrollTo(x: number, y: number, durationFrames: number, easing?: Ease): Component_MoveAnimation {
    const animation = this.attach("move", Component_MoveAnimation);
    animation.scrollTo(x, y, durationFrames, easing, this.detaching());
    return animation;
  }

  scrollPath(
    path: PathSegment[],
    loopType: number,
    durationFrames: number,
    easing?: Ease,
  ): Component_PathAnimation {
    const animation = this.attach("path", Component_PathAnimation);
    animation.scroll(path, loopType, durationFrames, easing, null, this.detaching());
    return animation;
  }

  zoomTo(x: number, y: number, durationFrames: number, easing?: Ease): Component_ZoomAnimation {
    const animation = this.attach("zoom", Component_ZoomAnimation);
    animation.start(x, y, durationFrames, easing, this.detaching());
    return animation;
  }

  blendTo(
    opacity: number,
    durationFrames: number,
    easing?: Ease,
    callback?: Callback,
  ): Component_BlendAnimation {
    const animation = this.attach("blend", Component_BlendAnimation);
    animation.start(opacity, durationFrames, easing, this.detaching(callback));
    return animation;
  }

  l2dParameterTo(
    param: string,
    value: number,
    durationFrames: number,
    easing?: Ease,
    callback?: Callback,
  ): Component_Live2DAnimation {
    const animation = this.attach("l2d", Component_Live2DAnimation);
    animation.start(param, value, durationFrames, easing, this.detaching(callback));
    return animation;
  }

  blurTo(power: number, durationFrames: number, easing?: Ease): Component_BlurAnimation {
    const animation = this.attach("blur", Component_BlurAnimation);
    animation.start(power, durationFrames, easing, this.detaching());
    return animation;
  }

  pixelateTo(
    width: number,
    height: number,
    durationFrames: number,
    easing?: Ease,
  ): Component_PixelateAnimation {
    const animation = this.attach("pixelate", Component_PixelateAnimation);
    animation.start(width, height, durationFrames, easing, this.detaching());
    return animation;
  }

  wobbleTo(power: number, speed: number, durationFrames: number, easing?: Ease): Component_WobbleAnimation {
    const animation = this.attach("wobble", Component_WobbleAnimation);
    animation.start(power, speed, durationFrames, easing, this.detaching());
    return animation;
  }

  colorTo(color: Color, durationFrames: number, easing?: Ease): Component_ColorAnimation {
    const animation = this.attach("color", Component_ColorAnimation);
    animation.start(color, durationFrames, easing, this.detaching());
    return animation;
  }

  changeImages(images: string[], durationFrames: number, easing?: Ease): Component_ImageAnimation {
    const animation = this.attach("image", Component_ImageAnimation);
    animation.start(images, durationFrames, easing, this.detaching());
    return animation;
  }

  playAnimation(record: AnimationRecord): Component_FrameAnimation {
    const animation = this.attach("frame", Component_FrameAnimation);
    animation.refresh(record);
    animation.start(this.detaching());
    return animation;
  }

  /** Changes the number that a property path names. */
  change(value: number, field: string, durationFrames: number, easing?: Ease): Component_FieldAnimation {
    const animation = this.attach("field", Component_FieldAnimation);
    animation.start(value, field, durationFrames, easing, this.detaching());
    return animation;
  }

  shake(range: Coordinates, speed: number, durationFrames: number, easing?: Ease): Component_ShakeAnimation {
    const animation = this.attach("shake", Component_ShakeAnimation);
    animation.start(range, speed, durationFrames, easing, this.detaching());
    return animation;
  }

  tintTo(tone: Tone, durationFrames: number, easing?: Ease): Component_TintAnimation {
    const animation = this.attach("tint", Component_TintAnimation);
    animation.start(tone, durationFrames, easing, this.detaching());
    return animation;
  }

  rotate(direction: number, speed: number, durationFrames: number, easing?: Ease): Component_RotateAnimation {
    const animation = this.attach("rotate", Component_RotateAnimation);
    animation.rotate(direction, speed, durationFrames, easing, this.detaching());
    return animation;
  }

  rotateTo(angle: number, durationFrames: number, easing?: Ease): Component_RotateAnimation {
    const animation = this.attach("rotate", Component_RotateAnimation);
    animation.rotateTo(angle, durationFrames, easing, this.detaching());
    return animation;
  }

  maskIn(
    mask: MaskSettings,
    durationFrames: number,
    easing?: Ease,
    callback?: Callback,
  ): Component_MaskAnimation {
    const animation = this.attach("mask", Component_MaskAnimation);
    animation.maskIn(mask, durationFrames, easing, this.detaching(callback));
    return animation;
  }

  maskTo(
    mask: MaskSettings,
    durationFrames: number,
    easing?: Ease,
    callback?: Callback,
  ): Component_MaskAnimation {
    const animation = this.attach("mask", Component_MaskAnimation);
    animation.maskTo(mask, durationFrames, easing, this.detaching(callback));
    return animation;
  }

  maskOut(
    mask: MaskSettings,
    durationFrames: number,
    easing?: Ease,
    callback?: Callback,
  ): Component_MaskAnimation {
    const animation = this.attach("mask", Component_MaskAnimation);
    animation.maskOut(mask, durationFrames, easing, this.detaching(callback));
    return animation;
  }

  moveIn(
    x: number,
    y: number,
    side: number,
    durationFrames: number,
    easing?: Ease,
    callback?: Callback,
  ): Component_MoveAnimation {
    const animation = this.attach("move", Component_MoveAnimation);
    animation.moveIn(x, y, side, durationFrames, easing, this.detaching(callback));
    return animation;
  }

  moveOut(side: number, durationFrames: number, easing?: Ease, callback?: Callback): Component_MoveAnimation {
    const animation = this.attach("move", Component_MoveAnimation);
    animation.moveOut(side, durationFrames, easing, this.detaching(callback));
    return animation;
  }

  /** Fades in from nothing, whatever the opacity was. */
  show(durationFrames: number, easing?: Ease, callback?: Callback): Component_BlendAnimation {
    this.object.opacity = 0;
    // The next frame must not be drawn with the old opacity.
    this.object.visual?.update();
    return this.blendTo(255, durationFrames, easing, callback);
  }

  hide(durationFrames: number, easing?: Ease, callback?: Callback): Component_BlendAnimation {
    return this.blendTo(0, durationFrames, easing, callback);
  }

  /** Colours the object at once and lets the colour fade. */
  flash(color: Color, durationFrames: number): Component_ColorAnimation {
    this.object.color ??= new Color();
    this.object.color.setFromObject(color);
    return this.colorTo(new Color(color.red, color.green, color.blue, 0), durationFrames);
  }

  /** The easing comes before the duration here and in `disappear`. */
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

  /** The object is not hidden or disposed at the end; callers do that in their callback. */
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

  /** Takes a finished animation off its object, then tells whoever asked for it. Saved games call it by name. */
  onBlendFinish(object: DisplayObject, animation: Component_Animation, callback?: Callback): void {
    object.removeComponent(animation);
    callback?.(object);
  }

  private detaching(callback?: Callback): AnimationCallback {
    return CallBack("onBlendFinish", this, callback ?? undefined);
  }

  private attach<Kind extends Component_Animation>(kind: string, type: new () => Kind): Kind {
    this.animations[kind] ??= new type();
    const animation = this.animations[kind] as Kind;
    this.object.addComponent(animation);
    return animation;
  }
}
